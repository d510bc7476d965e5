#pragma once
// Writes down what the player can see and tap, so that two moments can be compared: texts, buttons and their states,
// bars and pictures of the lobby or the slot, and of what opens from there: the store, the inbox and the events hall,
// where each running activity has its page. Running clocks, jackpots and balances are left
// out.

#include <set>
#include <string>

namespace ravo {

class Journey;

/// Lines like "lobby.card_store_coupon.label: REDEEM".
using ScreenRecord = std::set<std::string>;

/// Plays the seconds that the screens need to open, and to show what takes turns. Nothing else may be open.
ScreenRecord recordScreens();
/// The lines that only one of them has; empty when there are none.
std::string compareScreens(const ScreenRecord& before, const ScreenRecord& after);

/// Records, logs in again by a restart, goes back to the slot if the player was in one, and compares.
std::string compareWithLogin(Journey& journey);

}
