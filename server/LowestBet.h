#pragma once
// Prizes that grow with the player: their tables count coins in his lowest bets.

#include "server/GameServer.h"
#include "server/Request.h"

namespace ravo::server {

inline int levelOfPlayer(Request& request) {
    return request.server.tables().levelAt(request.player()["experience"].asNumber());
}

inline int64_t lowestBet(Request& request) {
    constexpr int kFirstSlot = 101;
    return request.server.tables().bets(kFirstSlot, levelOfPlayer(request)).all.front();
}

/// Turns the row's `bets` into `coins`; its other kinds stay.
inline Value prizeInBets(Value row, int64_t bet) {
    if (row.has("bets")) row.set("coins", row["bets"].asInt() * bet);
    row.erase("bets");
    return row;
}

}
