#pragma once
// A spin's outcome as the client reads it: columns and rows count from 1.

#include "engine/base/Value.h"
#include "server/slots/Machine.h"

namespace ravo::server {

Value spinRecord(const Machine& machine, const Outcome& outcome);
Value itemList(const Machine& machine, const Board& board);
Value reelStrips(const std::vector<Strip>& strips);

}
