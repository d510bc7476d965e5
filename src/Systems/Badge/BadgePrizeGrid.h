#pragma once
// How the pick game's screens lay out a prize of several items.

#include "engine/scene/Node.h"

#include <vector>

namespace ravo::BadgePrizeGrid {

/// Draws the prize anew as children of the holder, coins first, and returns their number.
int fill(Node& holder, const Value& prize);
void arrange(Node& holder, const std::vector<Vec2>& places);  ///< children without a place are hidden

// The places of so many items, each in its holder's space. Beyond the largest grid some get none.
std::vector<Vec2> inBox(int count, float holderScale);
std::vector<Vec2> inBubble(int count, float holderScale);
std::vector<Vec2> inPopup(int count, float spacingScale);
Size bubbleSize(int count);
float popupScale(int count);

}
