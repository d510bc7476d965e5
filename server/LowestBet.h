#pragma once
// Prizes that grow with the player: their tables count coins in his lowest bets.

#include "server/GameServer.h"
#include "server/Request.h"

#include <algorithm>

namespace ravo::server {

inline int64_t lowestBet(Request& request) {
    constexpr int kFirstSlot = 101;
    const int level = std::max(1, static_cast<int>(request.player()["level"].asInt()));
    return request.server.tables().bets(kFirstSlot, level).all.front();
}

/// Turns the row's `bets` into `coins`; its other kinds stay.
inline Value prizeInBets(Value row, int64_t bet) {
    if (row.has("bets")) row.set("coins", row["bets"].asInt() * bet);
    row.erase("bets");
    return row;
}

}
