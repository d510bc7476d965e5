#pragma once
// The base of the bubbles that the portrait sidebar hangs beside its entries and its ball. One points away from the
// edge at which the sidebar stands, shows at most once in a visit to a slot, and takes its turn with the slot's other
// bubbles.

#include "engine/base/SharedCallback.h"
#include "engine/scene/Node.h"

#include <functional>
#include <string>

namespace ravo {

class ActivityThemeBaseListTip : public Node {
public:
    static constexpr std::string_view kListTag = "activity_theme_list", kIconTag = "activity_theme_icon";

    /// The layout's top has "left_tip" and "right_tip", the bubble drawn towards either side.
    ActivityThemeBaseListTip(std::string_view id, std::string_view tag, std::string_view layout);

    /// Animated, it hides again after its hold; quiet, it stays. Refused when it counts as shown.
    void updateTipShow(bool show, bool quiet);
    void forceUpdateShowTip(bool show, bool quiet);  ///< without the limits
    void onChangeSide(bool isLeft);
    void onActivityThemeBListScroll(bool show, bool quiet);
    virtual void onEnterTheme() {}  ///< called on the ball's bubble
    void setTipCountDisable() { _hasShowed = true; }
    bool isNeedCheckTip() const { return !_hasShowed || _isShowing; }  ///< it still wants to hear of scrolling
    bool isShowing() const { return _isShowing; }
    void cancelEvent();

protected:
    /// An animated show of a bubble with that id has finished. A bubble of the same id counts as shown from then on.
    virtual void onTipShowed(std::string_view id) { _hasShowed |= id == _id; }
    virtual void onForceUpdateShowTip() {}
    virtual void onForceUpdateShowTipEnd() {}  ///< an animated forced hide has finished
    const std::string& id() const { return _id; }
    /// Shows it once no other bubble does. `mayShow` is asked then.
    void showInTurn(std::function<bool()> mayShow);

    bool needShow = false;  ///< show the next time that the entry scrolls into view of the open list

private:
    struct Request {
        bool show, quiet;
    };
    void listenEvent(bool inList);
    bool isRepeat(Request request) const;
    void move(Request request, std::function<void()> onEnd);

    std::string _id;
    NodeHandle _left, _right;
    Request _last{false, true};
    bool _hasShowed = false, _isShowing = false, _readyShow = false, _isInView = false;
    SharedCallback _endTurn;
};

}
