/*
 * Turns a prize into child nodes and works out where each one stands. Callers fill a holder, use
 * the returned count to get places for a box, bubble or popup, and hand these to arrange. Places
 * are in the holder's own space, so its scale has to be allowed for.
 */
#include "src/Systems/Badge/BadgePrizeGrid.h"

#include "src/Controllers/Reward/CommonReward.h"

#include <algorithm>

namespace ravo::BadgePrizeGrid {

namespace {

/// By the number of items: how many stand in each row, from the top.
using RowTable = std::array<std::array<int, 4>, 15>;
// clang-format off
constexpr RowTable kBoxRows = {{{1}, {2}, {3}, {2, 2}, {3, 2}, {3, 3}, {3, 4}, {4, 4}, {3, 3, 3}, {3, 3, 4},
                                {3, 4, 4}, {4, 4, 4}, {3, 3, 3, 4}, {3, 3, 4, 4}, {3, 4, 4, 4}}};
// The entry at index n - 1 adds up to n items. Unused rows are zero, which is how centred() finds
// the number of rows.
constexpr RowTable kPopupRows = {{{1}, {2}, {3}, {4}, {5}, {6}, {3, 4}, {4, 4}, {4, 5}, {5, 5},
                                  {5, 6}, {6, 6}, {4, 4, 5}, {4, 5, 5}, {5, 5, 5}}};
// clang-format on
constexpr Vec2 kSmallCell{80, 73};
constexpr Vec2 kPopupCell{200, 165};
constexpr int kBubbleColumns = 5;

// Centres each row, and the block as a whole, on the origin, with the first row on top. Five box
// items at scale 1 give x = -80, 0, 80 at y = 36.5 and x = -40, 40 at y = -36.5. Counts above 15
// use the last entry.
std::vector<Vec2> centred(const RowTable& table, int count, Vec2 cell) {
    std::vector<Vec2> places;
    // Without this a count of 0 would wrap around in the unsigned index below.
    if (count < 1) return places;
    const auto& rows = table[std::min<size_t>(count, table.size()) - 1];
    const auto rowCount = std::ranges::count_if(rows, [](int items) { return items > 0; });
    for (int row = 0; row < rowCount; ++row)
        for (int item = 0; item < rows[row]; ++item)
            places.push_back({(item - (rows[row] - 1) / 2.f) * cell.x, ((rowCount - 1) / 2.f - row) * cell.y});
    return places;
}

// Rounds up: 5 items take one row, 6 take two and 0 take none.
int bubbleRows(int count) { return (count + kBubbleColumns - 1) / kBubbleColumns; }

}

int fill(Node& holder, const Value& prize) {
    holder.removeAllChildren();
    updateCommonReward(&holder, prize, {.order = {"coin"}, .scale = holder.scale().x, .can_show_info = false});
    return static_cast<int>(holder.children().size());
}

void arrange(Node& holder, const std::vector<Vec2>& places) {
    size_t index = 0;
    for (const auto& item : holder.children()) {
        item->setVisible(index < places.size());
        if (item->visible()) item->setPosition(places[index]);
        ++index;
    }
}

std::vector<Vec2> inBox(int count, float holderScale) {
    return centred(kBoxRows, count, kSmallCell * (1 / holderScale));
}

/// The lowest row holds the remainder, and full rows stand above it.
std::vector<Vec2> inBubble(int count, float holderScale) {
    // Unlike the centred grids, this one grows right and up from the holder's origin. Seven items
    // put two in the lowest row and five above.
    const Vec2 cell = kSmallCell * (1 / holderScale);
    const int rows = bubbleRows(count);
    std::vector<Vec2> places;
    for (int row = 0; row < rows; ++row) {
        const int items = row == 0 ? count - kBubbleColumns * (rows - 1) : kBubbleColumns;
        for (int item = 0; item < items; ++item) places.push_back({(item + 0.5f) * cell.x, (row + 0.5f) * cell.y});
    }
    return places;
}

std::vector<Vec2> inPopup(int count, float spacingScale) {
    return centred(kPopupRows, count, kPopupCell * spacingScale);
}

Size bubbleSize(int count) { return {std::min(count, kBubbleColumns) * 75.f + 68, bubbleRows(count) * 64.f + 77}; }

// Keeps rows of similar width: at the win popup's item scale of 1.4, four, five and six items span
// 1120, 1120 and 1176.
float popupScale(int count) {
    if (count <= 4) return 1;
    return count == 5 ? 0.8f : 0.7f;
}

}
