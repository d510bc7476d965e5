#pragma once
#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace ravo {

/// A notice below the header: who has won a jackpot, how much, and in which slot. In the lobby a tap leads to the slot.
Own<Node> jackpotTip(const Value& show);

}
