#pragma once
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

/// A notice below the header: {theme_list_tip: the slots that have just opened}. It shows the best one; a tap leads to
/// it.
Own<Node> newSlotTip(const Value& show);

}
