// What a player has to read or tap lies in plain view, in every window.

#include "engine/scene/Label.h"
#include "rig/Journey.h"
#include "tests/client/LiveGame.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace ravo {
namespace {

/// A line of text is higher than its letters.
Rect onScreen(const Node& node) {
    const Size size = node.size();
    // Cuts 15% off the top and the bottom of a label, so empty space above and below the letters
    // does not count as touching: of a label 40 high, the middle 28 remain. Other nodes count in
    // full.
    const float margin = dynamic_cast<const Label*>(&node) ? size.height * 0.15f : 0;
    const Vec2 one = node.worldPoint({0, margin}), other = node.worldPoint({size.width, size.height - margin});
    // The two corners can come back in either order, as when a parent mirrors the node, so the
    // smaller coordinate is the origin and the size is made positive.
    return {std::min(one.x, other.x), std::min(one.y, other.y), std::abs(other.x - one.x), std::abs(other.y - one.y)};
}

// One screen: the steps that lead to it and the paths of two nodes that must both show there. The
// name becomes part of the test's name, so it must be unique and made of letters and digits.
struct Neighbours {
    const char* name;
    std::vector<std::string> steps;
    const char *one, *other;
};

// Rectangles that only share an edge do not overlap: with one from 0 to 10 and the other from 10
// to 20, 10 < 10 is false.
bool overlap(const Rect& one, const Rect& other) {
    return one.x < other.right() && other.x < one.right() && one.y < other.top() && other.y < one.top();
}

struct PlainViewTest : LiveGame, testing::WithParamInterface<Neighbours> {
    Rect rectOf(const char* path) const {
        // A node that does not show fails the test here, and the empty rectangle lets it run on to
        // report the other one too.
        const Node* node = shown(path);
        EXPECT_TRUE(node) << path << " does not show";
        return node ? onScreen(*node) : Rect{};
    }
};

TEST_P(PlainViewTest, NeitherLiesOnTheOther) {
    // steps returns an empty text when all went well. The positions mean nothing after a failed
    // step, so the test stops.
    ASSERT_EQ(journey().steps(GetParam().steps), "");
    const Rect one = rectOf(GetParam().one), other = rectOf(GetParam().other);
    EXPECT_FALSE(overlap(one, other)) << fmt::format(
        "x {:.0f} to {:.0f}, y {:.0f} to {:.0f} and x {:.0f} to {:.0f}, y {:.0f} to {:.0f}", one.x, one.right(), one.y,
        one.top(), other.x, other.right(), other.y, other.top());
}

// Square is relative: 960 by 720 is 4:3, and the wide one is 2:1.
constexpr const char *kSquare = "window 960 720", *kWide = "window 1440 720";
constexpr const char* kOpenRazodod = "popup dashboard {\"from_fm_c\": true}";

// Leads to the moment when the level-up panel and the message about higher bets are both up. The
// server is prepared before the login, the bet is lowered three times, and the one spin loses but
// brings the new level.
std::vector<std::string> newLevelWithReward(const char* window) {
    return {"server on bet_reward",
            "server level 6",
            window,
            "login",
            "tap theme_102",
            "wait node btn_spin",
            "wait 2",
            "tap bet.btn_minus",
            "tap bet.btn_minus",
            "tap bet.btn_minus",
            "server slot levelup lose",
            "tap btn_spin",
            "wait text \"HIGHER BETS\"",
            "wait 2.5"};
}

// Each row runs in a game of its own, so its steps start before the login and depend on no other
// row.
const Neighbours kNeighbours[] = {
    {"MissionsAndMaxBet",
     {"server on razodod", "server level 20", kSquare, "login", "tap theme_101", "wait node btn_spin", "wait 2"},
     "daily_mission_node.root.flame",
     "btn_max"},
    {"TimeAndNameAtTheLobbysFoot",
     {"server on challenge", "server level 20", "server challenge game bingo", "login",
      "wait node activity_b.root.timer_back"},
     "activity_b.root.timer_back",
     "activity_b.root.label"},
    {"MoreMissionsAndGo",
     {"server on razodod", "server level 20", "login", "razodod guide 2", "turn", kOpenRazodod},
     "btn_backward",
     "mission4.mission_item.go_btn"},
    {"NewLevelAndCongratulations", newLevelWithReward("window 1280 720"), "level_up.root.bg",
     "slot_dialog.root.label_title"},
    {"NewLevelAndCongratulationsInASquareWindow", newLevelWithReward(kSquare), "level_up.root.bg",
     "slot_dialog.root.label_title"},
    {"JackpotAndBalance",
     {"server level 6", "login", "tap theme_102", "wait node btn_spin", "wait 2", "server slot jackpot mini",
      "tap btn_spin", "wait text \"MINI JACKPOT!\"", "wait 1"},
     "slot_dialog.root.label_title",
     "coins.label"},
    {"FreeBagAndPointsStore",
     {"server on atw ads", "server level 20", "login", "atw download", "ads none", "tap a_set.root.btn",
      "tap atw.root.btn", "wait node btn_shop", "ads ready", "server atw fill 1 2", "server clock 1",
      "wait node ad_btn"},
     "ad_btn",
     "btn_shop"},
    {"GuideAndTitleInAWideWindow",
     {"server on razodod", "server level 20", kWide, "login", kOpenRazodod, "wait node img_tap"},
     "guide_node1.tip_node.tip.bg",
     "title_node.title_sp"},
};

// Names each test after its row instead of its number.
INSTANTIATE_TEST_SUITE_P(Screens, PlainViewTest, testing::ValuesIn(kNeighbours),
                         [](const auto& test) { return std::string(test.param.name); });

using SmallIconTest = LiveGame;

TEST_F(SmallIconTest, TheNumberOnItCanBeRead) {
    // Here one game serves all rows, so their order matters: the second goes back from the dialog
    // that the first opened, and the later ones log in again to take up new server settings.
    const struct {
        std::vector<std::string> steps;
        const char* number;
    } kIcons[] = {
        {{"server on daily_prize", "server level 20", "login", "popup daily_prize_force"},
         "collect_7.root.zx.prize_node.items.chip.count_label"},
        {{"back", "wait 1", "language German", "popup daily_prize_force"},
         "collect_5.root.zx.prize_node.items.speedy.count_label"},
        {{"server on ads ad_wheel", "server level 300", "language English", "relogin", "popup ad_marquee_dialog"},
         "progress_node.reward_2.reward_node.coin.count_label"},
        {{"server on razodod", "server set razodod.exp 6600", "relogin", "close popups", "razodod guide 2",
          kOpenRazodod, "tap btn_node.leaderboard_node.btn", "wait 1", "tap btn_prize", "wait 1"},
         "other_node.chip.count_label"},
        {{"server on challenge store", "server challenge guide 6", "server challenge game bingo",
          "server challenge power_bar", "relogin", "wait node btn_ready", "tap btn_ready", "wait node collect_node",
          "wait 1", "tap collect_node.btn_collect", "wait node buy_node", "wait 5"},
         "benefits.first.coin.count_label"}};
    for (const auto& [steps, number] : kIcons) {
        SCOPED_TRACE(number);
        ASSERT_EQ(journey().steps(steps), "");
        // Stops before the next line would dereference a node that is not there.
        ASSERT_TRUE(shown(number));
        // The label's margins are off already, so a line of text must be about 17.2 high on screen
        // for its middle 70% to reach 12.
        EXPECT_GE(onScreen(*shown(number)).height, 12);
    }
}

}
}
