#pragma once
#include "engine/base/Once.h"
#include "engine/scene/Node.h"

namespace ravo {

/// Tells the player that he has reached a level, and what it brings. It hangs below the header and goes by itself.
NodeHandle showLevelUp(int level, Once<int> onEnd);

}
