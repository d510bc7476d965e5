/*
 * Remembers each node that shows the player's picture, with its size and ring, and redraws them
 * all when one is added or the chosen id changes.
 */
#include "src/UI/UIComponent/OwnHead.h"

#include "src/Common/PlayerHook.h"

namespace ravo {

void OwnHead::show(Node& node, float head_size, bool is_frame) {
    // A node shown again replaces its old entry.
    std::erase_if(_places, [&node](const Place& place) { return place.node.get() == &node; });
    _places.push_back({&node, {.head_size = head_size, .is_frame = is_frame}});
    redraw();
}

void OwnHead::setUserIconId(int64_t id) {
    _chosen = id;
    redraw();
}

int64_t OwnHead::getUserIconId() const {
    // Until he chooses, his id picks one of the plain pictures.
    return _chosen != 0 ? _chosen : playerHook().getUserId() % 120;
}

void OwnHead::redraw() {
    // Must come first: for a null node ctorUIComponent would draw on the spare one.
    std::erase_if(_places, [](const Place& place) { return !place.node; });
    for (auto& [node, head] : _places) {
        head.user_icon_id = getUserIconId();
        ctorUIComponent<CommonHead>(node.get()).updateHead(head);
    }
}

}
