#pragma once
// The plate above a slot's bet that tells whether the bet is high enough for the multiplier's boost.

#include "engine/scene/Node.h"

namespace ravo {

class SpinMultiplierBoostBetNode : public Node {
public:
    SpinMultiplierBoostBetNode();
    void updateBet(double bet);
};

}
