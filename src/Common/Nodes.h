#pragma once
// The chores of a scene graph. A layout may lack any node: what is given as a pointer may be nullptr, and then nothing
// happens.

#include "engine/scene/Node.h"

namespace ravo {

/// Whether colour and opacity reach what is below, for the whole tree.
void setEnableRecursiveCascading(Node* node, bool enable);

}
