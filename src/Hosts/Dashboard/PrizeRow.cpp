/*
 * Places prize items in centred rows and shrinks them as their number grows.
 */
#include "src/Hosts/Dashboard/PrizeRow.h"

#include <algorithm>

namespace ravo {

namespace {
int prizesPerRow(bool isPortrait) { return isPortrait ? 3 : 5; }
}

float getPrizeScale(int count, bool isPortrait) {
    if (count <= 2) return 1.5f;
    // Five in one landscape row still get 0.9, as do four in portrait, which need two rows.
    return count <= prizesPerRow(isPortrait) && count <= 4 ? 1.2f : 0.9f;
}

Vec2 getPrizePos(int number, int count, bool isPortrait) {
    constexpr float kRoom = 150;
    const int perRow = prizesPerRow(isPortrait);
    const int rows = (count + perRow - 1) / perRow;
    const int row = (number - 1) / perRow;
    const int column = (number - 1) % perRow;
    // The last row may be shorter and is centred by itself: of 7 in landscape, number 6 stands at
    // (-67.5, -67.5).
    const int inRow = std::min(perRow, count - row * perRow);
    const float halfStep = kRoom * getPrizeScale(count, isPortrait) / 2;
    return {static_cast<float>(2 * column + 1 - inRow) * halfStep, static_cast<float>(rows - 1 - 2 * row) * halfStep};
}

}
