/*
 * Checks the badge rules on plain data, without a running game: which themes are listed and in
 * what order, which task is the current one, when a badge counts as new, and how lines and prize
 * grids are built. The task records come from a small JSON text in which a time of 0 means not
 * earned.
 */
#include "src/Systems/Badge/BadgeCatalogue.h"
#include "src/Systems/Badge/BadgePrizeGrid.h"
#include "src/Systems/Badge/BadgeRecords.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

// Tasks 2, 4 and 5 want a bet of 500 and the others take any bet; the cases below depend on this.
Value badgeTimes(const std::string& times) {
    return json::parse(R"({"212": {"min_bet_list": [0, 500, 0, 500, 500, 0], "ts_list": )" + times + "}}");
}

std::vector<int> badgeThemeIds(const std::vector<BadgeBrief>& briefs) {
    std::vector<int> ids;
    for (const BadgeBrief& brief : briefs) ids.push_back(brief.tid);
    return ids;
}

TEST(BadgeRules, TheListFollowsTheLobbyAndCountsBadges) {
    BadgeBriefs briefs;
    briefs.setReceived(json::parse(R"([{"tid": 212, "bin": 5, "count": 6}, {"tid": 213, "count": 6},
        {"tid": 214, "count": 2}, {"tid": 215, "count": 5}, {"tid": 216, "bin": 63}])"));
    // The unknown 999 is dropped, the repeated 214 counts once, and 216 is left out because the
    // lobby does not have it.
    briefs.order({214, 213, 999, 212, 214, 215});
    EXPECT_THAT(briefs.getBadgeThemeList(), testing::ElementsAre(214, 213, 212, 215));
    EXPECT_THAT(briefs.getTotalCompleteCount(), testing::ElementsAre(4, 6, 5));
    // Sorted by badges, most first, with ties in lobby order. The bits win over the count: 5 is
    // binary 101, so theme 212 has two badges and not six. Passing true leaves out the complete
    // theme 213.
    EXPECT_THAT(badgeThemeIds(briefs.getThemeList(false)), testing::ElementsAre(213, 215, 214, 212));
    EXPECT_THAT(badgeThemeIds(briefs.getThemeList(true)), testing::ElementsAre(215, 214, 212));
    EXPECT_EQ(briefs.getThemeLogoFrameType(212), 2);
    EXPECT_EQ(briefs.getThemeLogoFrameType(213), 4);

    BadgeTasks tasks;
    tasks.setTaskStatus(badgeTimes("[7, 0, 0, 9, 0, 0]"), false);
    briefs.refreshAllBriefStatus(tasks);
    // Times at the first and fourth task set bits 0 and 3, and 1 + 8 = 9.
    EXPECT_EQ(briefs.getItemFromStatus(212)->countTable, 9u);
}

// Tasks 1 to 3 form one tier and 4 to 6 the next. At a bet of 100 task 2 is locked and 3 steps in,
// but once 3 is earned the locked 2 is shown again, since the tier must be finished first. With
// everything earned the latest time decides, and of the two 40s the first, task 2, wins.
TEST(BadgeRules, TheCurrentTaskStepsAsideWithinItsTier) {
    const std::tuple<const char*, double, int> cases[] = {
        {"[1, 0, 0, 0, 0, 0]", 500, 2}, {"[1, 0, 0, 0, 0, 0]", 100, 3},      {"[1, 0, 1, 0, 0, 0]", 100, 2},
        {"[1, 1, 1, 0, 0, 0]", 100, 6}, {"[10, 40, 40, 20, 30, 5]", 100, 2},
    };
    for (const auto& [times, bet, task] : cases) {
        BadgeTasks tasks;
        tasks.setTaskStatus(badgeTimes(times), false);
        // Must be asked before the bet is set, as the answer is empty both for an unknown bet and
        // for an earned task.
        EXPECT_EQ(tasks.isThemeLockBet(212, 4), std::nullopt) << "no bet was reported";
        tasks.curBet = bet;
        EXPECT_EQ(tasks.getCurrentTask(212), task) << times << " at " << bet;
        EXPECT_EQ(tasks.isThemeLockBet(212, 1), std::nullopt) << "it is earned";
    }
}

TEST(BadgeRules, NewBadgesAreAnnouncedOnceAndNotForAFirstRecord) {
    BadgeTasks tasks;
    // The first record has nothing to be compared with, so the badge in it is old news.
    tasks.setTaskStatus(badgeTimes("[1, 0, 0, 0, 0, 0]"), true);
    EXPECT_FALSE(tasks.takeNewBadges());
    tasks.setTaskStatus(badgeTimes("[1, 0, 5, 0, 5, 0]"), true);
    // The same record again neither adds the badges twice nor wipes out those that still wait to
    // be taken.
    tasks.setTaskStatus(badgeTimes("[1, 0, 5, 0, 5, 0]"), true);  // the spin's bonus game is collected
    const auto earned = tasks.takeNewBadges();
    ASSERT_TRUE(earned);
    EXPECT_THAT(earned->taskIdList, testing::ElementsAre(3, 5));
    EXPECT_FALSE(tasks.takeNewBadges());
}

TEST(BadgeRules, LinesHoldTheTargetInTheirForm) {
    using Form = BadgeLine::Form;
    // Braces in a line are ordinary text, and a line without a form ignores its target. The last
    // case hides a zero and keeps both blanks around it.
    const std::tuple<BadgeLine, double, const char*> cases[] = {
        {{"100% {} fixed"}, 7, "100% {} fixed"},
        {{"win ", Form::Plain, " times", true}, 12000, "WIN 12000 TIMES"},
        {{"", Form::Commas, "."}, 1234567, "1,234,567."},
        {{"", Form::Short, ""}, 1230000, "1.23M"},
        {{"a ", Form::Plain, " b", false, true}, 0, "a  b"},
    };
    for (const auto& [line, target, text] : cases) EXPECT_EQ(line.build(target), text);
}

TEST(BadgeRules, PrizeGridsCentreTheirRows) {
    const std::vector<Vec2> box = BadgePrizeGrid::inBox(15, 1);
    // Both ends fit rows centred on 0 with a step of 80: a row of three begins at -80 and a row of
    // four ends at 120.
    EXPECT_EQ(box.front(), (Vec2{-80, 109.5f}));
    EXPECT_EQ(box.back(), (Vec2{120, -109.5f}));
    EXPECT_EQ(BadgePrizeGrid::inPopup(7, 1)[3], (Vec2{-300, -82.5f}));
    EXPECT_EQ(BadgePrizeGrid::inBubble(7, 1)[2], (Vec2{40, 109.5f}));
}

}
}
