#pragma once
// The three mini-games of the reward track. A game's record holds its whole outcome.

#include "engine/base/Value.h"

namespace ravo {
class Random;
}

namespace ravo::server::flameGames {

enum Type { kPick, kGiftBox, kReachTheTop };

/// `count`: picks, removal chances or rolls.
Value deal(int type, int count, int64_t baseCoins, Random& random);
bool hasFallen(const Value& game);
int64_t win(const Value& game, int64_t picks);  ///< -1: the game can't end that way
int64_t bestWin(const Value& game);             ///< of all ends that it can have

}
