#pragma once
// What the records of the blast wheels say. `win_idx` counts from 1, and so does `win_idx_list` once it is kept.

#include "engine/base/Value.h"

#include <optional>

namespace ravo::blast {

inline constexpr int kBarStars = 10;
inline constexpr int kMultiStarTargets[] = {1, 5, 10};

int64_t nextResult(const Value& record);  ///< the segment of the wheel that waits; 0 when none does
int64_t starsOfResult(const Value& record);
bool isBarPrizeDue(const Value& record);
bool willFillBar(const Value& record);  ///< with the stars of the wheel that waits

std::optional<int> nextStarTarget(const Value& multi);  ///< nothing when all three prizes are taken
bool isStarPrizeDue(const Value& multi);

bool isBigPrizeDue(const Value& pickGame);

Value withResultsFromOne(Value multi);
/// For a record that the collect's reply does not replace: the wheel is played, and its stars are on the bar.
void settleResult(Value& record);

}
