#pragma once
// A mini-game covers the header, so its win flies into a balance of its own, in the window's upper left corner.

#include "src/Controllers/Lobby/View/Balance.h"

namespace ravo {

class BCCoinPlate : public Node {
public:
    BCCoinPlate();

    /// Flies the coins in from the button and credits them. Returns the seconds until they are counted.
    float collect(const Node& button, double coins);

private:
    Balance _balance;
};

}
