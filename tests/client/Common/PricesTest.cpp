/*
 * Checks how bonuses and prices are written, and which room numbers belong to one game.
 */
#include "src/Common/Prices.h"

#include "src/Common/Rooms.h"

#include <gtest/gtest.h>

namespace ravo {

TEST(PricesTest, ABonusNeverReadsAsMoreThanItIs) {
    EXPECT_EQ(getMulByPercent(150), "2.5X");
    // 125 percent more is 2.25 times, cut to 2.2 and not rounded up to 2.3.
    EXPECT_EQ(getMulByPercent(125), "2.2X");
    EXPECT_EQ(getMulByPercent(100), "2X");
    EXPECT_EQ(getMulByPercent(150, false), "150%");
    EXPECT_EQ(getMulByPercent(0), "");
    EXPECT_EQ(convertPrice(4.99), "$4.99");
}

TEST(RoomsTest, EveryRoomOfAGameLeadsToItsNormalOne) {
    // The rooms of this game lie 500 apart.
    for (const int room : {325, 825, 1325}) EXPECT_EQ(getNormalThemeId(room), 325);
    EXPECT_EQ(getLoungeThemeId(825), 825);
    EXPECT_TRUE(isNormalThemeId(325));
    EXPECT_FALSE(isNormalThemeId(825));
    EXPECT_FALSE(isNormalThemeId(0));
}

}
