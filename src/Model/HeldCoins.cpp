#include "src/Model/HeldCoins.h"

#include "src/Common/Flights.h"
#include "src/Model/User.h"

#include <utility>

namespace ravo {

HeldCoins::HeldCoins(double won) {
    if (won > 0) _hold = std::make_shared<Hold>(won, User::getInstance().balance());
}

HeldCoins::Hold::~Hold() { release(true); }

void HeldCoins::Hold::release(bool headerRolls) {
    const double won = std::exchange(coins, 0);
    if (won > 0 && balance) User::getInstance().addCoins(won, headerRolls ? 0 : 1);
}

double HeldCoins::due() const { return _hold ? _hold->due() : 0; }

void HeldCoins::release(bool headerRolls) const {
    if (_hold) _hold->release(headerRolls);
}

float HeldCoins::flyFrom(const Node* node, Node* layer) const {
    const double coins = due();
    const float seconds = coins > 0 ? flyCoinsOnButton(node, coins, false, layer) : 0;
    release(!User::getInstance().header);
    return seconds;
}

}
