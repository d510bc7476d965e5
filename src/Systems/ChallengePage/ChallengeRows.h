#pragma once
// The challenge's plain popups: the lucky-loot store, the dash, and the list of a round's prizes.

namespace ravo {

void addChallengeRows();
void showChallengePrizeInfo();  ///< of the open game

}
