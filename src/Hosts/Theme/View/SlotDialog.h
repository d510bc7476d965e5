#pragma once
// What a slot announces in the middle of a game. Unlike a popup it is part of the game: the slot goes on below it.
//
//   void NightCircus::playStartFreeSpinDialog(FreeSpinDialog dialog) { startFreeGames(std::move(dialog)); }
//
// A slot with a layout of its own names it; the nodes are those of "slot/ui/dialog", and it may lack any.

#include "src/Hosts/Theme/Theme.h"

#include <string_view>

namespace ravo {

void startFreeGames(Theme::FreeSpinDialog dialog, std::string_view layout = "slot/ui/dialog");
void moreFreeGames(Theme::FreeSpinDialog dialog, std::string_view layout = "slot/ui/dialog");
void collectFreeGames(Theme::CollectDialog dialog, std::string_view layout = "slot/ui/dialog");

/// `level`: grand, major, minor or mini.
void showJackpotWin(std::string_view level, double coins, Once<> onEnd, std::string_view layout = "slot/ui/dialog");
/// Coins for the player whose old bet the new level no longer has.
void showBetReward(double coins, Once<> onEnd);
void showBonusWin(double coins, Once<> onEnd, std::string_view layout = "slot/ui/dialog");

}
