/*
 * Checks the mission tips outside the dashboard: the one in the lobby, the one that names a bet
 * and the bubble from which a finished mission is collected. A test logs in through start(), and
 * enterSlot() goes on into theme 101, where these missions are played; collectInTheBubble()
 * includes that step and taps the button. Prizes are held while the bubble shows them and credited
 * afterwards, so the time played between the checks matters.
 */
#include "engine/render/View.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Club/ActivityComponent_Club.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct RazododTipsTest : LiveGame {
    void start(std::vector<std::string> orders) {
        // The basic orders go in front, so the missions are set for an account that already has
        // Razodod.
        orders.insert(orders.begin(), {"on razodod", "level 20"});
        logIn(orders);
    }
    void enterSlot() {
        play(2);
        tap("theme_101");
        step("wait node btn_spin");
    }
    void collectInTheBubble() {
        enterSlot();
        step("wait node collect_btn");
        play(0.5);
        tap("collect_btn");
    }
    static std::string completeMission(int index) {
        return "razodod mission " + std::to_string(index) +
               R"( {"type": 1, "theme_id": 101, "progress": 5, "target": 5, "exp": 50})";
    }
};

TEST_F(RazododTipsTest, TheLobbyTipShowsAMissionUnderWayAndLetsOtherTouchesThrough) {
    start({R"(razodod mission 2 {"type": 1, "theme_id": 102, "progress": 3, "target": 8, "exp": 50})"});
    step("wait node special_node");
    play(1);
    // 3 of 8 is 37.5%, which is cut to 37 and not rounded up.
    EXPECT_EQ(textOf("progress_label"), "37%");
    const Node& card = *shown("special_node.bg_node.img_bg");
    // The right edge of the tip has to lie inside the view.
    EXPECT_LT(card.worldPoint({card.size().width, 0}).x, app().view().size().width);
    // The theme is tapped while the tip is up, so the tip must not swallow touches meant for the
    // lobby.
    tap("theme_101");
    step("wait scene PlayScene within 10");
}

TEST_F(RazododTipsTest, TheBetTipNamesABetThatExists) {
    start({R"(razodod mission 1 {"type": 2, "theme_id": 101, "progress": 0, "target": 5, "min_bet": 1999})"});
    enterSlot();
    step("wait node bc_theme_bet");
    // No bet of 1999 exists, so the tip names the next one above it.
    EXPECT_EQ(textOf("label_coins"), "2,000");
    themeCtl()->bets().setCurBet(2000);
    // A bet that is high enough removes the tip at once, with no time played in between.
    EXPECT_FALSE(shown("bc_theme_bet"));

    // Going back to the lowest bet makes the tip due again.
    themeCtl()->bets().setCurBet(*themeCtl()->bets().getMinBet());
    step("wait node bc_theme_bet within 10");
    play(1);
    step("turn");  // upright the button is near the right edge
    const Node* ground = shown("bc_theme_bet.root.label_node.img_bg");
    ASSERT_TRUE(ground);
    EXPECT_LE(ground->worldPoint({ground->size().width, 0}).x, app().view().size().width);
    step("wait gone bc_theme_bet within 6");
    step("server clock 1");  // the same missions come again
    play(2);
    // The tip has had its time for this mission. Getting the same mission again must not bring it
    // back.
    EXPECT_FALSE(shown("bc_theme_bet"));

    // No bet reaches this sum, so there is nothing the tip could name.
    order(R"(razodod mission 1 {"type": 2, "theme_id": 101, "progress": 0, "target": 5, "min_bet": 1e15})");
    step("server clock 1");
    play(2);
    EXPECT_FALSE(shown("bc_theme_bet"));
}

TEST_F(RazododTipsTest, AMissionThatChangesInTheDashboardNamesItsBetAfterwards) {
    // Every bet satisfies a minimum of 1, so no tip is due until the mission changes under the
    // open dashboard.
    start({R"(razodod mission 1 {"type": 2, "theme_id": 101, "progress": 0, "target": 5, "min_bet": 1})"});
    enterSlot();
    play(8);
    step("popup dashboard");
    order(R"(razodod mission 1 {"type": 2, "theme_id": 101, "progress": 0, "target": 5, "min_bet": 1999})");
    step("server clock 1");
    play(8);
    step("dashboard close");
    play(2);
    EXPECT_TRUE(shown("bc_theme_bet"));
}

TEST_F(RazododTipsTest, ACompleteMissionAsksForNoBet) {
    start({R"(razodod mission 1 {"type": 2, "theme_id": 101, "progress": 5, "target": 5, "min_bet": 1999})"});
    enterSlot();
    // The tip goes away by itself, so one look at the end could miss it; ten looks cover five
    // seconds.
    for (int look = 0; look < 10; ++look) {
        play(0.5);
        EXPECT_FALSE(shown("bc_theme_bet"));
    }
}

TEST_F(RazododTipsTest, RaffleTokensAreShownAndCreditedOnce) {
    start({"activity on christmas_raffle", completeMission(1)});
    const int64_t tokens = christmasRaffle().getTokenNum();
    step("wait 8");
    collectInTheBubble();
    EXPECT_TRUE(shown("reward_3.christmas_token"));
    play(1);
    // The token is still held for the bubble here, with the total it will lead to.
    EXPECT_EQ(christmasRaffle().getBCCollcetData()["token"], tokens + 1);
    step("wait text \"YOU WON\"");
    play(1);
    step("back");
    // The bubble is watched until it has gone, because the next mission could show up in it for a
    // moment.
    while (shown("bc_tip_mission")) {
        ASSERT_FALSE(shown("node_mission")) << "the next mission is played in another slot";
        play(0.1);
    }
    EXPECT_FALSE(christmasRaffle().getBCCollcetData());
    // The count has risen by one only, although the held total and the account both carried the
    // new token.
    EXPECT_EQ(christmasRaffle().getTokenNum(), tokens + 1);
    step("razodod settled 50");
}

TEST_F(RazododTipsTest, TheClubBoosterStartsWithItsCredit) {
    // The mission gives exactly the 50 flames that the booster asks for.
    start({R"(set razodod.club_booster {"min_fire": 50, "booster_delta_time": 1800})", completeMission(1)});
    collectInTheBubble();
    const auto& club = activity<ActivityComponent_Club>();
    play(1);
    EXPECT_TRUE(club.getClubBoosterCollectData());
    // While the prize is held the booster must not run yet, or the player would lose time from it.
    EXPECT_EQ(club.getClubBoosterBuffEndTime(), 0);
    play(3);
    EXPECT_FALSE(club.getClubBoosterCollectData());
    // The booster lasts 1800 seconds; the margin of 100 leaves room for the time played since it
    // began.
    EXPECT_GT(club.getClubBoosterBuffEndTime(), serverSeconds() + 1700);
}

TEST_F(RazododTipsTest, ThePremiumMissionPaysItsChipsInTheBubble) {
    start({R"(set razodod.premium_prize {"chips": 40})", "chips 5", completeMission(7)});
    collectInTheBubble();
    step("wait gone bc_tip_mission");
    EXPECT_EQ(sent("bc_collect_premium").size(), 1u);
    // 5 chips at login and 40 from the prize make 45, so the prize was credited once.
    EXPECT_EQ(User::getInstance().getChips(), 45);
    step("expect ledger");
}

}
}
