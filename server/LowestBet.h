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

/// Prizes that are written down as coins are those of a player who bets so much.
constexpr int64_t kBetOfTables = 5'000;

/// Such a prize for this player: as many of his usual bets.
inline int64_t atHisBets(Request& request, int64_t coins) { return coins * usualBet(request) / kBetOfTables; }

/// Turns the row's `bets` into `coins`; its other kinds stay.
inline Value prizeInBets(Value row, int64_t bet) {
    if (row.has("bets")) row.set("coins", row["bets"].asInt() * bet);
    row.erase("bets");
    return row;
}

}
