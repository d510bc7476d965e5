/*
 * Checks how gains are cut into pages and how one page's pictures are laid out in centred rows.
 */
#include "src/Systems/AroundTheWorld/Bags/BagPrizeItem.h"

#include <gtest/gtest.h>

namespace ravo {

TEST(AtwGains, AnEntryWithoutPointsUsesUpAPlaceOfItsPage) {
    Value triples = Value::list();
    // The second triple has no points but keeps its place, so page 0 gives seven gains from eight
    // places and the ninth triple falls on page 1.
    for (int i = 1; i <= 9; ++i) triples.push(Value::list({1, i, i == 2 ? 0 : 5}));
    EXPECT_EQ(atwGainPageCount(triples), 2);
    EXPECT_EQ(atwGainsOfPage(triples, 0).size(), 7u);
    const std::vector<AtwGain> last = atwGainsOfPage(triples, 1);
    ASSERT_EQ(last.size(), 1u);
    EXPECT_EQ(last[0].goods.index, 9);
}

TEST(AtwGains, RowsAreCentredAndTheLowerOneIsTheLonger) {
    const struct {
        int i, count;
        float x, y;
    } cases[] = {{0, 1, 0, 0}, {1, 2, 97.5, 0}, {0, 3, 0, 92.5}, {1, 3, -97.5, -92.5}, {7, 8, 292.5, -92.5}};
    // With a step of 195 by 185, eight pictures make two rows of four; the last one lies 1.5 * 195
    // = 292.5 to the right and 92.5 down.
    for (const auto& [i, count, x, y] : cases) {
        const Vec2 place = atwGainPlace(i, count, {195, 185});
        EXPECT_FLOAT_EQ(place.x, x) << i << " of " << count;
        EXPECT_FLOAT_EQ(place.y, y) << i << " of " << count;
    }
}

}
