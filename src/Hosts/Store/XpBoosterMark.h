#pragma once
#include "engine/scene/Node.h"

namespace ravo {

/// On the header's level bar, while spins earn twice the experience: how long they still do.
void addXpBoosterMark(Node* level);

}
