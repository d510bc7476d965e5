#pragma once
// Two small buttons that a page places where it likes: into the lucky-loot store, and into the challenge zone.

#include "engine/scene/Node.h"

#include <map>

namespace ravo {

class BStoreEntranceBtn : public Node {
public:
    /// `callback` runs each time the store closes, and at the tap when it can't open.
    explicit BStoreEntranceBtn(bool need_guide = false, std::function<void()> callback = {});
    void setTouchEnabled(bool enabled);

    // The look while it is pressed.
    NodeHandle click_effect_node;       ///< gives way too
    float zoom_multiple = 1;            ///< that node's normal scale
    bool ignoreNodeClickEffec = false;  ///< the entrance itself stays as it is

private:
    void listenToTouches();
    void ClickEffect(float scale) const;
    void showPressed(bool pressed) const;
    void updateEntranceAnimation() const;
    void updateLanguage();

    std::string _rootPath;
    NodeHandle _layout;
    NodeHandle _animatedIcon;                            // of the older seasons
    std::map<std::string, NodeHandle> _iconsByLanguage;  // of the newer ones
};

class CommonBEntranceNode : public Node {
public:
    /// `callback` runs before the zone opens. The images take the place of the ground and of the moving emblem.
    explicit CommonBEntranceNode(std::function<void()> callback = {}, std::string_view bg_path = {},
                                 std::string_view entrance_img = {});
    void setTouchEnabled(bool enabled);
};

}
