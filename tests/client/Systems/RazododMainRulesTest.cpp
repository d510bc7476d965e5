/*
 * Checks the arithmetic behind the page without a running game: scroll offsets, hint bubbles, the
 * pinned leaderboard row, the number roll, the bar fills and the choice of end page and tip. Each
 * test builds a small rules object from plain values and compares its answers with pixel sums
 * written out in the expectation, so a changed cell size or view size shows up here first.
 * Landscape offsets run from 0 down to a negative limit, while portrait ones start at that limit
 * and rise to 0 as the index grows.
 */
#include "src/Systems/Razodod/Main/BCMainHeader.h"
#include "src/Systems/Razodod/Main/BCScrollRules.h"
#include "src/Systems/Razodod/Main/BCSeasonPages.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

using TrackTipOf = BCRewardTrack::Tip;

/// Five levels of four rewards, one every 100 flames; the first `collected` are taken.
BCRewardTrack trackWith(double exp, int collected, bool isPortrait = false) {
    // Rewards are dealt out by number, so rewards 1 to 4 land in the first level and 17 to 20 in
    // the last. With 700 flames and 4 collected, rewards 5, 6 and 7 can be collected.
    std::vector<std::vector<BCRewardItem>> levels(5);
    for (int number = 1; number <= 20; ++number)
        levels[static_cast<size_t>(number - 1) / 4].push_back(
            {.exp = number * 100.0, .collected = number <= collected});
    return {levels, exp, isPortrait, 0};
}

// The hidden mission keeps its index but has no width, so index 1 starts at 0 and index 2 at -300.
// Index 6 would start at -1500, but six cells of 300 end at 1800 and the offset stops at 1208 -
// 1800 = -592.
TEST(RazododMainRules, TheHiddenMissionTakesNoRoom) {
    const BCMissionListRules list{.count = 7, .hiddenPosition = 0};
    EXPECT_EQ(list.cellSize(0).width, 0);
    EXPECT_EQ(list.offsetOf(1), 0);
    EXPECT_EQ(list.offsetOf(2), -300);
    EXPECT_EQ(list.offsetOf(6), 1208 - 6 * 300);
    EXPECT_FALSE(list.showsForward(0));
    EXPECT_FALSE(list.showsBackward(list.offsetOf(6)));

    // With nothing hidden and the order turned round, index 1 stands at 782 - 1308 = -526, six
    // cells from the end, and the last index at 0.
    const BCMissionListRules upright{.isPortrait = true, .count = 7};
    EXPECT_EQ(upright.offsetOf(1), 782 - 6 * 218);
    EXPECT_EQ(upright.offsetOf(6), 0);
    EXPECT_FALSE(upright.showsForward(upright.offsetOf(0)));
}

// A level is a header of 110 and four rewards of 244, so 1086 in all. Reward 5 opens the second
// level and stands at -(1086 + 110) = -1196.
TEST(RazododMainRules, BubblesLeadToTheFirstCollectableReward) {
    constexpr float kLevel = 110 + 4 * 244;
    const BCRewardTrack track = trackWith(700, 4);
    // Five levels give 25 entries with their headers; two more close the track, and their 110 +
    // 1010 count in the scroll limit below.
    EXPECT_EQ(track.entries().size(), 27u);
    EXPECT_EQ(track.minLimitWidth(), 1208 - (5 * kLevel + 110 + 1010));
    EXPECT_EQ(track.levelPos(3), -2 * kLevel);
    EXPECT_EQ(track.firstCollectablePos(), -(kLevel + 110));
    // Here the end of reward 5 lies exactly on the left edge of the view, and that is not yet far
    // enough away for a bubble.
    EXPECT_FALSE(track.shows(TrackTipOf::CollectLeft, -(kLevel + 110 + 244)));
    EXPECT_EQ(track.targetOf(TrackTipOf::CollectLeft, -3000), -(kLevel + 110));
    EXPECT_FALSE(track.shows(TrackTipOf::CurrentLeft, -3000));

    // The last reward of a level, with the next level's header first in the view.
    const BCRewardTrack beside = trackWith(400, 3);
    EXPECT_FALSE(beside.shows(TrackTipOf::CollectLeft, *beside.levelPos(2)));
    // Reward 4 lies just outside the view, too near for a bubble, so its place, -(110 + 732) =
    // -842, comes from collectBesidePos instead. One level further on the bubble takes over, and
    // the two never answer for the same offset here.
    EXPECT_EQ(beside.collectBesidePos(*beside.levelPos(2)), -(110 + 3 * 244));
    EXPECT_FALSE(beside.collectBesidePos(*beside.levelPos(3))) << "a bubble points there";

    const BCRewardTrack upright = trackWith(700, 4, true);
    const float start = 782 - (5 * 880 + 80 + 614);
    // A portrait level takes 880 and its header 80. Both directions lead to the same reward,
    // whether the view stands at the start or at 0.
    EXPECT_EQ(upright.targetOf(TrackTipOf::CollectRight, start), start + 880 + 80);
    EXPECT_FALSE(upright.shows(TrackTipOf::Level, start));
    EXPECT_EQ(upright.targetOf(TrackTipOf::CollectLeft, 0), start + 880 + 80);
}

TEST(RazododMainRules, WithNothingToCollectBubblesLeadToTheCurrentPlaceAndTheNextLevel) {
    constexpr float kLevel = 110 + 4 * 244;
    // The current place is the last reward reached: reward 9 is the first of the third level,
    // hence two whole levels and a header.
    EXPECT_EQ(trackWith(900, 9).currentPos(0), -(2 * kLevel + 110));

    const BCRewardTrack fresh = trackWith(0, 0);
    EXPECT_FALSE(fresh.shows(TrackTipOf::CurrentLeft, 0));
    EXPECT_EQ(fresh.targetOf(TrackTipOf::CurrentLeft, -2000), 0);
    // At -100 the view ends at 1308 and already holds the header of level 2 at 1086, so the next
    // level to point at is 3.
    EXPECT_EQ(fresh.nextLevel(-100), 3);
    EXPECT_EQ(fresh.targetOf(TrackTipOf::Level, -100), -2 * kLevel);
    EXPECT_FALSE(fresh.shows(TrackTipOf::Level, fresh.minLimitWidth()));
    EXPECT_EQ(trackWith(0, 0, true).nextLevel(-650), 6);

    const BCRewardTrack empty({}, 0, false, 0);
    // The closing entries keep level index 6 even on a track without levels.
    EXPECT_EQ(empty.entries().front().levelIndex, 6);
    EXPECT_EQ(empty.entries().size(), 2u);
}

TEST(RazododMainRules, TheOwnRowIsPinnedWhileItIsNotInFullView) {
    const BCLeaderboardRules board{.rows = 40};
    // Takes the row, counted from 1, that stands at the top of a view of five. The own row is
    // index 19, the twentieth: with 15 on top the view ends at 19 and the row is pinned below,
    // with 16 to 20 on top it is in view, and with 21 it is pinned above.
    const auto withFirstRow = [&](int row) { return board.pinnedY(19, static_cast<float>(5 - 40 + row - 1) * 79); };
    EXPECT_EQ(withFirstRow(15), -163);
    EXPECT_EQ(withFirstRow(16), std::nullopt);
    EXPECT_EQ(withFirstRow(20), std::nullopt);
    EXPECT_EQ(withFirstRow(21), 163);
    // Three rows fit the view together, so nothing is pinned.
    EXPECT_EQ((BCLeaderboardRules{.rows = 3}.pinnedY(0, 2 * 79)), std::nullopt);
}

TEST(RazododMainRules, TheNumberRollsToAnEndAndTheBarFillsLevelByLevel) {
    EXPECT_EQ(expRollValues(100, 60).size(), 30u);
    EXPECT_EQ(expRollValues(100, 61).back(), 162);
    EXPECT_EQ(expRollValues(100, 20).back(), 120);
    EXPECT_TRUE(expRollValues(100, 0).empty());

    // From the middle of level 1 to the middle of level 3 takes three fills: the rest of level 1,
    // all of level 2, and level 3 up to 50, which is in percent though the input is a fraction.
    const std::vector<BCBarFill> fills = levelBarFills({1, 0.5}, {3, 0.5});
    ASSERT_EQ(fills.size(), 3u);
    EXPECT_FLOAT_EQ(fills[1].seconds, 0.25f);
    EXPECT_EQ(fills[1].levelReached, 3);
    EXPECT_EQ(fills[2].to, 50);
    EXPECT_FLOAT_EQ(levelBarFills({5, 0.8}, {6, 1}).back().seconds, 0.5f);
    EXPECT_TRUE(levelBarFills({6, 1}, {6, 1}).empty());
    EXPECT_TRUE(levelBarFills({2, 0.3}, {2, 0.3}).empty());
}

TEST(RazododMainRules, ThePlacingChoosesTheEndPageAndTheTimeLeftTheTip) {
    // Placings count from 0, and the pairs sit on both sides of each border: 2 and 3, 99 and 100.
    // A placing of -1 has a page of its own.
    for (const auto& [placing, page] : {std::pair{0, 1}, {2, 1}, {3, 2}, {99, 2}, {100, 3}, {-1, 4}})
        EXPECT_EQ(static_cast<int>(BCSeasonResult({.rank_placing = placing}).page()), page) << placing;
    EXPECT_EQ(seasonTipActivity(3 * 86'400), "razodod_uzederezu_end");
    EXPECT_EQ(seasonTipActivity(10 * 86'400), "");
    EXPECT_EQ(seasonTipActivity(27 * 86'400), "razodod_uzederezu_display");
}

}
}
