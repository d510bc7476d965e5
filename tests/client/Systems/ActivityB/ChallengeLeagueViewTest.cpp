/*
 * Checks the arithmetic behind two league views without a client: which prize columns a place
 * unlocks and how picks are sent, and where the ranking table pins the player's row or jumps next.
 */
#include "src/Systems/ChallengeZone/LeagueScroll.h"
#include "src/Systems/ChallengeZone/PrizeLadder.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

TEST(ChallengePrizeLadder, ThePlaceUnlocksColumnsAndFillsTheBar) {
    const struct {
        int place, columns;
        float percent;
    } cases[] = {{1, 8, 100},     {2, 7, 85.714f}, {5, 5, 67.347f}, {25, 3, 35.714f},
                 {45, 1, 7.143f}, {50, 1, 0},      {51, 0, 0},      {0, 0, 0}};
    // Eight columns leave seven gaps in the bar. Place 25 has three columns, two full gaps and
    // half of the next: 2.5 / 7 = 35.714 percent. Places 0 and 51 unlock nothing and so count as
    // complete.
    for (const auto& [place, columns, percent] : cases) {
        const PrizeLadder ladder(place);
        EXPECT_TRUE(ladder.isUnlocked(columns) && !ladder.isUnlocked(columns + 1)) << place;
        EXPECT_NEAR(ladder.percent(), percent, 0.01) << place;
        EXPECT_EQ(ladder.isComplete(), columns == 0) << place;
    }
}

TEST(ChallengePrizeLadder, PicksGoOutWithTheBestTierFirst) {
    PrizeLadder ladder(3);
    int column = 0;
    for (const int kind : {3, 1, 2, 1, 1, 2}) {
        EXPECT_FALSE(ladder.isComplete());
        ladder.pick(++column, kind);
    }
    EXPECT_TRUE(ladder.isComplete());
    // Columns go out from the eighth down to the first. Third place unlocks six, so two zeros
    // lead.
    EXPECT_EQ(ladder.picksByTier(), Value::list({0, 0, 2, 1, 1, 2, 1, 3}));
}

TEST(ChallengeLeagueScroll, PinsTheOwnRowAndFindsTheNextLandmark) {
    using Landmark = LeagueScroll::Landmark;
    LeagueScroll table{.height = 445, .count = 60, .self = 25, .roomLevel = 3, .markers = {11, 50}};
    const float own = table.ownOffset();
    EXPECT_EQ(own, -(34 * 90 + 130));
    EXPECT_EQ(table.pinnedEdge(own), LeagueScroll::Edge::None);
    EXPECT_EQ(table.pinnedEdge(own - 1), LeagueScroll::Edge::Lower);
    // A row is 90 high, so it fits up to 445 - 90 = 355 above its own offset.
    EXPECT_EQ(table.pinnedEdge(own + 356), LeagueScroll::Edge::Upper);

    EXPECT_EQ(table.nextLandmark(0, true), Landmark::Demotion);
    EXPECT_EQ(table.nextLandmark(own, true), Landmark::Promotion);
    EXPECT_EQ(table.nextLandmark(own, false), Landmark::Demotion);
    EXPECT_EQ(table.nextLandmark(table.offsetOf(Landmark::Promotion), true), Landmark::Top);
    EXPECT_EQ(table.nextLandmark(table.offsetOf(Landmark::Top), true), Landmark::None);
    // The markers stay as they are: the level alone rules out promotion from 5 and demotion from
    // 1.
    table.roomLevel = 5;
    EXPECT_EQ(table.nextLandmark(own, true), Landmark::Top);
    table.roomLevel = 1;
    EXPECT_EQ(table.nextLandmark(own, false), Landmark::None);
}

}
}
