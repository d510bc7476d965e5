#pragma once
#include "engine/base/Once.h"
#include "engine/scene/Node.h"

namespace ravo {

/// Tells the player which level he has reached, and what he got for all of them. It hangs below the header and goes by
/// itself.
NodeHandle showLevelUp(const Value& levels, Once<int> onEnd);

}
