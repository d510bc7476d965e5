#pragma once
// The challenge's plain popups: the store's question and notices, the dash, the boosters and the cooking rebates.

#include <string>
#include <string_view>

namespace ravo {

void addChallengeRows();

std::string tokenDealOf(std::string_view bTag);  ///< the activity's name; empty when the game has none

}
