#pragma once
// A prize as a page of the plain popup draws it.

#include "engine/scene/Label.h"
#include "src/Controllers/Reward/CommonReward.h"

namespace ravo::plainPrize {

std::vector<RewardItem> items(const Value& prize);

// Both replace what `holder` has, and return false for an empty prize.

/// Each amount below its icon, in the middle of `holder`; `row.diffX` is the room of an item.
bool drawIcons(Node& holder, const Value& prize, float maxWidth, float maxScale, const RewardRow& row);

struct AmountRow {
    float maxWidth;
    float icon;  ///< its side
    Align align = Align::Left;
    bool isStacked = false;    ///< one item under another, in short numbers
    bool isShort = isStacked;  ///< "1.65M"
};
/// Each amount beside its icon and nearly as high: what can be won is the largest text around.
bool drawAmounts(Node& holder, const Value& prize, const AmountRow& row);

}
