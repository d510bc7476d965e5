/*
 * Turns a place into a count of unlocked columns, and reports the player's picks for them.
 */
#include "src/Systems/ChallengeZone/PrizeLadder.h"

#include <algorithm>

namespace ravo {

// Must keep falling, since the constructor stops at the first limit the place misses.
constexpr std::array<int, PrizeLadder::kColumns> kLastPlaceOfColumn{50, 40, 30, 20, 10, 3, 2, 1};

PrizeLadder::PrizeLadder(int place) : _place(place) {
    while (place > 0 && _unlocked < kColumns && place <= kLastPlaceOfColumn[_unlocked]) ++_unlocked;
}

float PrizeLadder::percent() const {
    if (_unlocked == 0) return 0;
    if (_unlocked == kColumns) return 100;
    const int met = kLastPlaceOfColumn[_unlocked - 1], missed = kLastPlaceOfColumn[_unlocked];
    // Place 25 meets 30 but not 20: (2 + 0.5) * 100 / 7, about 36.
    const float beyond = static_cast<float>(met - _place) / static_cast<float>(met - missed);
    return (static_cast<float>(_unlocked - 1) + beyond) * 100 / (kColumns - 1);
}

// Locked columns are not asked for, so a ladder with none unlocked is complete.
bool PrizeLadder::isComplete() const { return std::count(_picks.begin(), _picks.begin() + _unlocked, 0) == 0; }

Value PrizeLadder::picksByTier() const {
    Value picks = Value::list();
    for (int column = kColumns; column >= 1; --column) picks.push(_picks[column - 1]);
    return picks;
}

}
