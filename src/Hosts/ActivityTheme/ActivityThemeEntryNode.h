#pragma once
// The base of everything that stands in a slot's sidebar: a row of the list, an item, an icon of the side strip.
// Its origin is its middle. The list draws a round background, 104 across, behind each row.
//
//   class RocketIcon : public ActivityThemeEntryNode {
//   public:
//       RocketIcon() : ActivityThemeEntryNode("rocket_up", "rocket_up/ui/theme_icon") {
//           addTouch();
//           addTimeNode().updateTime(leftTime);
//           updateOn(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_ROCKET_UP);
//       }
//       void onTouchIcon() override { ... }
//       void updateNode() override { ... }
//   };

#include "src/Hosts/ActivityTheme/ActivityThemeWidgets.h"
#include "src/UI/CreatorUI/NodeAt.h"

namespace ravo {

class ActivityThemeEntryNode : public Node {
public:
    /// `id` is the registry id under which the entry is added. The layout may be left out.
    explicit ActivityThemeEntryNode(std::string_view id, std::string_view layout = {});
    const std::string& id() const { return _id; }

    virtual void onTouchIcon() {}  ///< a click on the entry, or on the ball that stands for it
    virtual void updateNode() {}   ///< redraws from the current data
    virtual void onShow() {}       ///< an item becomes the one shown; the side strip was refreshed
    virtual void onHide() {}       ///< another item takes its place
    virtual void cancelEvent();    ///< ends its observers; they end with the node anyway

    // The landscape list: the entry's row comes into view, or leaves it. A refresh of the list calls both.
    virtual void onThemeListShow() {}
    virtual void onThemeListHide() {}
    /// The portrait list scrolls. `show`: the entry is in view. `quiet`: change at once, without a motion.
    virtual void onActivityThemeBListScroll(bool /*show*/, bool /*quiet*/) {}
    /// The side strip asks for the entry's own bubble. Without `show` it toggles.
    virtual void updateTipShow(std::optional<bool> /*show*/, bool /*quiet*/) {}

protected:
    /// A node that the layout must have.
    template <class T = Node>
    T& at(std::string_view path) const {
        return nodeAt<T>(*this, path, _id);
    }
    /// Makes a click in a list play the click sound and call onTouchIcon. A drag is no click.
    void addTouch();
    void updateOn(std::string_view eventName);  ///< calls updateNode at each such event
    ActivityThemeCommonCountNode& addCountNode();
    ActivityThemeCommonTimeNode& addTimeNode();  ///< along the entry's lower edge

private:
    std::string _id;
};

}
