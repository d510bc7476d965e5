/*
 * Keeps the win of a round and how much of it the user already has, so parts can be paid early.
 */
#include "src/Hosts/Theme/SlotRound.h"

#include "src/Event/EventCenter.h"
#include "src/Model/User.h"

namespace ravo {

void SlotRound::changeSpinOrFeatureState(bool played) {
    _isPlayed = played;
    EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::SPIN_OR_FEATURE, Value::map({{"spin_or_feature", played}}));
}

void SlotRound::setTotalWin(double coins, bool isAdd) {
    _totalWin = isAdd ? _totalWin + coins : coins;
    if (!isAdd) _paid = 0;
}

void SlotRound::pay(double coins) {
    _paid += coins;
    User::getInstance().addCoins(coins);
}

void SlotRound::payDue() {
    const double rest = due();
    // With 500 won and 200 paid, 300 is added now and nothing by a second call.
    _paid = _totalWin;
    if (rest > 0) User::getInstance().addCoins(rest);
}

}
