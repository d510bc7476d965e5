#pragma once
// How the sidebar's nodes listen. An observer ends with its node.

#include "src/Event/EventCenter.h"

#include <functional>

namespace ravo {

class Node;

void observeEvent(Node& node, std::string_view event, EventCall call);

/// Calls `slide` whenever the whole sidebar is sent away or called back.
void followSidebarSlides(Node& node, const std::function<void(bool away, bool quiet)>& slide);

}
