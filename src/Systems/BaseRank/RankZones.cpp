/*
 * Cuts a sorted board into a rising and a falling zone by percentage, then moves each edge so that
 * ties stay together.
 */
#include "src/Systems/BaseRank/RankZones.h"

#include <algorithm>

namespace ravo {

namespace {

struct ZoneShares {
    int upPercent, downPercent, upCap;
};

ZoneShares zoneShares(int level) {
    if (level == 1) return {10, 0, 16};  // nobody falls from the lowest league
    if (level == 2) return {20, 50, 33};
    return {30, 30, 50};
}

}

RankZones rankZones(const Value& board, int level) {
    const int rows = static_cast<int>(board.size());
    const auto hasPoints = [&](int row) { return board[row - 1]["score"].asNumber() > 0; };
    const auto areTied = [&](int one, int other) { return board[one - 1]["placing"] == board[other - 1]["placing"]; };
    const ZoneShares shares = zoneShares(level);

    // At level 3, 60 rows give 18 and 200 rows give 60, capped to 50.
    int up = std::min(rows * shares.upPercent / 100, shares.upCap);
    if (up > 0 && hasPoints(up)) {
        while (up < rows && areTied(up, up + 1)) ++up;
    } else {
        while (up > 0 && !hasPoints(up)) --up;
    }

    const int downCount = rows * shares.downPercent / 100;
    if (downCount == 0) return {up, rows + 1};
    // Starting below the rising zone keeps the two apart; ties then widen the falling zone upward,
    // but never into the rising one.
    int down = std::max(rows - downCount + 1, up + 1);
    while (down > up + 1 && areTied(down, down - 1)) --down;
    return {up, down};
}

}
