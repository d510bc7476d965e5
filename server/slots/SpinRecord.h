#pragma once
// A spin's outcome as the client reads it: columns and rows count from 1, coins are those of the player's bet.

#include "engine/base/Value.h"
#include "server/slots/Machine.h"

namespace ravo::server {

/// `times` the lowest bet was played.
Value spinRecord(const Machine& machine, const Outcome& outcome, int64_t times);
Value itemList(const Machine& machine, const Board& board);
Value reelStrips(const std::vector<Strip>& strips);

}
