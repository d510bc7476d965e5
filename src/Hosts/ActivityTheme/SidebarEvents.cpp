/*
 * Ties event callbacks to a node, and turns four sidebar events into one slide callback with two
 * flags.
 */
#include "src/Hosts/ActivityTheme/SidebarEvents.h"

#include "engine/scene/Node.h"

namespace ravo {

void observeEvent(Node& node, std::string_view event, EventCall call) {
    EventCenter::getInstance().registerObjectEvent(event, std::move(call), &node);
}

// Each observer captures its own copy of slide, so the caller's function object need not outlive
// this call.
void followSidebarSlides(Node& node, const std::function<void(bool away, bool quiet)>& slide) {
    namespace events = EVENTNAMES::ACTIVITY_THEME;
    observeEvent(node, events::ALL_SHOW_QUIET, [slide] { slide(false, true); });
    observeEvent(node, events::ALL_HIDE_QUIET, [slide] { slide(true, true); });
    observeEvent(node, events::ALL_SHOW_ACTION, [slide] { slide(false, false); });
    observeEvent(node, events::ALL_HIDE_ACTION, [slide] { slide(true, false); });
}

}
