#pragma once
// The challenge's plain popups: the store's question and notices, the dash, the boosters and the cooking rebates.

namespace ravo {

void addChallengeRows();

}
