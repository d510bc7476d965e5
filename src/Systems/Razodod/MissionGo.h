#pragma once
// Where the GO button of a mission leads, unless it is played in a slot.

#include <string_view>

namespace ravo::missionGo {

void coinStore(std::string_view from);
void stampAlbum();
void infinityMachine();
void scratchCards();
void mansion();
void video();  ///< without a video to show it offers another mission
void videoFromMissionPass();
void vault();
void seasonalGame(std::string_view tag, int missionType);
void unlockPremium();  ///< to the hot deal, or without one to the coin store
void preSale();        ///< the mission's slot is not open to the player yet

void leaveMissions();
bool isPlaying(int themeId);  ///< the player is in that slot already, and its spins count

}
