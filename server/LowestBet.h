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

/// What a slot proposes to him.
inline int64_t usualBet(Request& request) {
    constexpr int kFirstSlot = 101;
    return request.server.tables().bets(kFirstSlot, levelOfPlayer(request)).normal;
}

/// A prize that is written down for a player with bets of 5,000: everybody gets as many of his usual bets.
inline int64_t atHisBets(Request& request, int64_t coins) {
    constexpr int64_t kWrittenFor = 5'000;
    return coins * usualBet(request) / kWrittenFor;
}

/// Turns the row's `bets` into `coins`; its other kinds stay.
inline Value prizeInBets(Value row, int64_t bet) {
    if (row.has("bets")) row.set("coins", row["bets"].asInt() * bet);
    row.erase("bets");
    return row;
}

}
