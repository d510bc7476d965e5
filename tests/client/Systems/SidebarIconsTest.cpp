/*
 * Runs the sidebar of a slot theme in a live client and checks when its icons appear, what clocks,
 * counts and greetings they show, and what a tap opens. The usual path is to log in with server
 * orders, close the popups of the lobby, enter a theme and read the nodes by name. Where the
 * server has no part to play, a test replaces a controller in the app or adds the icon to the
 * sidebar itself. Popups have to be closed before an icon is tapped.
 */
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/LoungeControl.h"
#include "src/Hosts/ActivityTheme/ActivityThemeBaseListTip.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/Portrait/SidebarBall.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Systems/ActComps/GameMaster/GameMasterIcon.h"
#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"
#include "src/Systems/SideIcons/ASetIcon.h"
#include "src/Systems/SideIcons/SimpleIcons.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

struct SidebarIconsTest : LiveGame {
    // Waits for the spin button as the sign that the theme is up, then gives popups four seconds
    // to arrive before closing them.
    void enter(int themeId = 102) {
        ThemeScene::enter(themeId);
        step("wait node btn_spin");
        play(4);
        closePopups();
    }
    void closePopups() {
        // Closing one popup may bring up the next, so it looks again after each. The limit of five
        // ends the loop even if a button never goes away.
        for (int open = 0; open < 5 && shown("btn_close"); ++open) {
            tap("btn_close");
            play(2);
        }
    }
};

// The name serves twice, as the node name of the icon in the sidebar and as the name of the test,
// so it must be unique in the table.
struct SideIconCase {
    const char* name;
    std::vector<std::string> orders;
};

struct SidebarSideIconTest : SidebarIconsTest, testing::WithParamInterface<SideIconCase> {};

// These orders run after "level 30", so a fund's own "level 12" replaces it. An icon and its
// activity may be named differently, as new_user_fund and newuser_fund are.
const SideIconCase kSideIconCases[] = {
    {"repeat_win_plus", {"activity on repeat_win_plus"}},
    {"boosted_wins", {"activity on boosted_wins"}},
    {"balloon_challenge", {"activity on balloon_challenge"}},
    {"love_task", {"activity on love_task"}},
    {"collect_user_email", {"activity on collect_user_email"}},
    {"new_user_fund", {"level 12", "activity on newuser_fund"}},
    {"novice_fund", {"level 12", "activity on novice_fund"}},
    {"endless_deal", {"activity on endless_deal"}},
    {"endless_sales", {"activity on endless_sales"}},
    {"halloween_store", {"activity on halloween_store"}},
    {"mini_game_mania", {"on daily", "activity on mini_game_mania"}},
    {"archer_spin", {"on challenge", "challenge game archer_hero", "activity on archer_spin"}},
    {"labor_day_collection", {"activity on labor_day_collection"}},
    {"theme_limit_rank", {"activity on theme_limit_rank tid=102"}},
};

}

TEST_P(SidebarSideIconTest, ShowsWhileItsActivityRunsAndOpensIt) {
    std::vector<std::string> orders{"level 30"};
    orders.insert(orders.end(), GetParam().orders.begin(), GetParam().orders.end());
    logIn(orders);
    play(4);
    closePopups();
    enter();
    // The icon is looked up through the sidebar and touched at its own place on the screen, so the
    // touch takes the same way as a player's finger.
    const Node* icon = sidebar().getThemeCNodeByName(GetParam().name);
    ASSERT_TRUE(icon);
    // The test ends by waiting for a close button. If one were already there, that wait would
    // succeed without the icon having opened anything.
    ASSERT_FALSE(shown("btn_close"));
    app().input().touchBegan(icon->worldPoint());
    app().input().touchEnded(icon->worldPoint());
    step("wait node btn_close within 5");
}

// Names the tests after the icon instead of an index; a test name may hold only letters, digits
// and underscores.
INSTANTIATE_TEST_SUITE_P(Sidebar, SidebarSideIconTest, testing::ValuesIn(kSideIconCases),
                         [](const auto& row) { return row.param.name; });

TEST_F(SidebarIconsTest, ADealThatTheClientKeepsOpenHasTheClockOfItsRun) {
    // Both deals run at once, so each icon must find the clock of its own activity.
    logIn({"on store", "level 20", "activity on cloud_deal", "activity on halloween_store"});
    closePopups();
    enter();
    EXPECT_TRUE(shown("halloween_store.time"));
    EXPECT_TRUE(shown("cloud_deal.time"));
}

TEST_F(SidebarIconsTest, AFundHasAClockUntilItIsBought) {
    // Each fund gets a login of its own, at a level that suits it: 12 for novice_fund and 100 for
    // veteran_fund.
    for (const std::string fund : {"novice_fund", "veteran_fund"}) {
        logIn({fund == "novice_fund" ? "level 12" : "level 100", "activity on " + fund});
        step("close popups");
        enter();
        EXPECT_TRUE(shown(fund + ".time")) << fund;
        step("popup " + fund + "_popup");
        // The three buttons are tapped in the order of a purchase, with three seconds after each
        // for the next one to appear. Afterwards the icon stays and only its clock is gone.
        for (const char* button : {"btn_buy", "btn_pay", "btn_collect"}) {
            tap(button);
            play(3);
        }
        step("close popups");
        EXPECT_TRUE(shown(fund)) << fund;
        EXPECT_FALSE(shown(fund + ".time")) << fund;
    }
}

TEST_F(SidebarIconsTest, AnIconCountsThePrizesThatWait) {
    // Each row sets the points or tokens one short of a prize, so a single spin moves the count
    // on: with archer_spin 29 becomes 30 and the label goes from 1 to 2.
    const struct {
        std::string activity, game;
        const char* lastSpin;  // before a prize
        const char *before, *after;
    } cases[] = {{"bingo_olivia_challenge", "bingo", "points 99", "", "1"},
                 {"archer_spin", "archer_hero", "points 29", "1", "2"},
                 {"mini_game_mania", "bingo", "points 99", "", "1"},
                 {"collect_challenge", "bingo", "tokens 99", "1", "2"}};
    for (const auto& [activity, game, lastSpin, before, after] : cases) {
        SCOPED_TRACE(activity);
        logIn({"on challenge", "level 20", "challenge guide 6", "challenge game " + game, "activity on " + activity,
               "set " + activity + "." + lastSpin});
        play(4);
        closePopups();
        enter(101);
        const std::string count = activity + ".count.count_sp.count_label";
        EXPECT_EQ(textOf(count), before);
        // A losing spin is ordered so that no win delays the count; the spin alone brings the
        // point.
        order("slot lose");
        tap("btn_spin");
        play(12);
        EXPECT_EQ(textOf(count), after);
    }
}

TEST_F(SidebarIconsTest, TheChallengeCountsItsTokensOnTheBall) {
    logIn({"on challenge", "level 20", "challenge guide 6", "challenge game bingo", "challenge tokens 2"});
    play(4);
    closePopups();
    enter(103);
    // The reference stays on the same ball for the whole test, so the later count shows that it
    // was updated in place.
    const auto& ball = *sidebar().footer()->item<SidebarBall>("activity_b_move.ball");
    EXPECT_EQ(ball.iconId(), "bingo");
    EXPECT_EQ(ball.count(), 2);
    order("set challenge.spins 9");  // the tenth brings a token
    order("slot lose");
    tap("btn_spin");
    play(6);
    EXPECT_EQ(ball.count(), 3);
    tap("ball");
    step("wait node btn_step within 5");
}

TEST_F(SidebarIconsTest, TheChallengesBubbleGreetsAtTheBallOnceADay) {
    logIn({"on challenge", "level 20", "challenge guide 6", "challenge game bingo", "challenge tokens 2"});
    play(4);
    closePopups();
    // Enters the theme and tells whether the bubble is showing. The cast of a null node gives
    // null, so a bubble that was never made and one that is hidden both read as false.
    const auto showsBubble = [this] {
        ThemeScene::enter(103);
        step("wait node ball");
        play(3);
        const auto* bubble = dynamic_cast<ActivityThemeBaseListTip*>(shown("ball.icon_node.bubble"));
        return bubble && bubble->isShowing();
    };
    EXPECT_TRUE(showsBubble());
    EXPECT_EQ(textOf("ball.icon_node.bubble.left_tip.label"), "2 tokens to play!");
    // The theme has to be left completely before it is entered again; otherwise the second answer
    // would not come from a fresh entry on the same day.
    ThemeScene::leave();
    step("wait scene LobbyScene");
    EXPECT_FALSE(showsBubble());
}

TEST_F(SidebarIconsTest, ARunningActivityGreetsOnceADay) {
    // Two activities run so that the test can also show that rocket_up has no greeting while
    // balloon_challenge has one.
    logIn({"level 30", "activity on balloon_challenge", "activity on rocket_up"});
    play(4);
    closePopups();
    const auto showsGreeting = [this] {
        ThemeScene::enter(102);
        step("wait node btn_spin");
        play(3);
        return shown("balloon_challenge.greeting") != nullptr;
    };
    EXPECT_TRUE(showsGreeting());
    EXPECT_EQ(textOf("balloon_challenge.greeting.right_tip.label"), "Balloon Challenge is on!");
    EXPECT_FALSE(shown("rocket_up.greeting"));
    ThemeScene::leave();
    step("wait scene LobbyScene");
    EXPECT_FALSE(showsGreeting());
}

TEST_F(SidebarIconsTest, TheMastersCountDownEndsOnceAndComesBackWithMoreTime) {
    logIn({"level 20", "chips 100", "activity on game_master_deal tid=102"});
    enter();
    int ends = 0;
    // Attached directly to the footer and given a name, so that its label can be found by path.
    // The callback counts how often the countdown reports its end.
    attachGameMasterCountDown(*sidebar().footer(), {.endFunc = [&ends] { ++ends; }}).setName("master_time");
    play(2);
    EXPECT_FALSE(shown("master_time.label_time"));
    // Without any time the countdown may already have reported an end, so the count starts afresh
    // before time is bought.
    ends = 0;
    step(R"(popup game_master_add_time_popup {"theme_id": 102})");
    tap("line1.btn");
    play(3);
    // Ten minutes less a few seconds. Only the first seven characters are compared, which accepts
    // any time from 00:09:50 to 00:09:59.
    EXPECT_EQ(textOf("master_time.label_time").substr(0, 7), "00:09:5");
    // Moves the clock on by the whole ten minutes; the 15 seconds after it would let a repeated
    // end be counted too.
    order("clock 600");
    play(15);
    EXPECT_FALSE(shown("master_time.label_time"));
    EXPECT_EQ(ends, 1);
}

TEST_F(SidebarIconsTest, TheCollectionsAddUpTheirCounts) {
    // Stands in for the stamp collection: its count is set by the test, and the dialog notes where
    // it was opened from and closes at once, so the caller's follow-up runs without a real popup.
    struct Album : AmazingStampController {
        bool canPlay() const override { return true; }
        int getStampLobbyCount() const override { return count; }
        void showStampsDialog(const Value& options, Once<> closed) override {
            openedFrom = options["from"].asText();
            closed();
        }
        int count = 2;
        std::string openedFrom;
    };
    logIn({"level 20"});
    // Replaced before the theme is entered, so that the sidebar meets this album from the start.
    Album& album = app().replace<Album>();
    enter();
    album.count = 5;
    // A changed count alone is not announced; the event is what tells the icon to read it again.
    EventCenter::getInstance().pushEvent(EVENTNAMES::STAMP::UPDATE_RED);
    EXPECT_EQ(textOf("a_set_node.count.count_sp.count_label"), "5");
    tap("a_set_node");
    play(1);
    EXPECT_FALSE(shown("nd_byd"));  // neither to be played nor announced
    EXPECT_FALSE(shown("nd_atw"));
    tap("nd_stamp.btn_icon");
    EXPECT_EQ(album.openedFrom, "theme");
}

TEST_F(SidebarIconsTest, BoostedWinsLightUpWithARatio) {
    logIn({"level 20"});
    enter();
    // The icon is added by hand and starts dark because no ratio has come yet. The data set below
    // takes the place of a spin's reply.
    sidebar().addToBList("boosted_wins", std::make_unique<ActivityThemeIconBoostedWins>());
    EXPECT_TRUE(shown("boosted_wins.disable_sp"));
    activity<ActivityComponent_Win>().setData(json::parse(R"({"boosted_wins": {"ratio": 50}})"), FROM::BATCH_SPIN);
    EXPECT_TRUE(shown("boosted_wins.enable_sp"));
    EXPECT_FALSE(shown("boosted_wins.disable_sp"));
}

TEST_F(SidebarIconsTest, SpinRewardsRestWhenTheDealEnds) {
    struct Lounge : LoungeControl {
        double getLoungeDealLeftTime() const override { return left; }
        // The time stands still at 2 until the test sets it, so the deal ends exactly when the
        // test says so.
        double left = 2;
    };
    logIn({"level 20"});
    Lounge& lounge = app().replace<Lounge>();
    enter();
    sidebar().addToBList("spin_reward", std::make_unique<ActivityThemeIconSpinRewards>());
    EXPECT_TRUE(shown("spin_reward.time"));
    // After the end the clock and the animation go, but the icon stays and a tap still opens the
    // deal.
    lounge.left = 0;
    play(2);
    EXPECT_FALSE(shown("spin_reward.time"));
    EXPECT_FALSE(shown("spin_reward.spine_node"));
    tap("spin_reward");
    play(2);
    step("expect popup lounge_deal");
}

TEST_F(SidebarIconsTest, AFavouriteIsSentOnceOverACutLine) {
    logIn({"level 20"});
    enter();
    tap("btn_heart");
    play(1);
    tap("btn_favorite");
    // The line is cut after the choice and before the popup closes. The choice has to survive
    // until the line is back and must not be sent again within the 15 seconds that follow.
    step("offline");
    tap("btn_close");
    play(2);
    step("online");
    play(15);
    EXPECT_EQ(sent("select_favourite_theme").size(), 1u);
}

}
