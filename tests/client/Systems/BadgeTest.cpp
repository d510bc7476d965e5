/*
 * Plays the badge system in a running game, from its unlocking to the pick game and its prizes.
 * The cases set the player's badges, picks or prize by orders, act through taps or the badge
 * controller, and then look at dialogs, nodes and the commands sent. Several of them lose or
 * refuse an answer on purpose, to see that waiting ends and that the coins still agree with the
 * ledger. Others check how badge popups take turns with automatic spins, other dialogs and a
 * turned screen.
 */
#include "src/Controllers/Download/DownloadController.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/Badge/BadgeController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/CommandWalk.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

struct BadgeTest : CommandWalk {
    void enterGoldenReels() {
        tap("theme_101");
        step("wait node btn_spin");
        play(3);
    }
    // The outcome has to be ordered before the tap, since it decides the spin that the tap starts.
    void spinOnce(const std::string& outcome) {
        order("slot " + outcome);
        tap("btn_spin");
        play(10);
    }
    // The popup must be gone before the ledger is compared, because the coins are settled by then.
    void expectGameEnds() {
        step("wait gone pick_node");
        step("expect ledger");
    }
};

TEST_F(BadgeTest, CommandsSurviveABadLine) {
    // The prize is empty at login, as a waiting one would open the pick game by itself and disturb
    // the walk.
    const std::vector<std::string> orders = {"on badge", "level 6", "badge picks 2", "set badge.prize {}"};
    const auto collect = [this] {
        // The prize is set only now, right before the command that collects it.
        order(R"(set badge.prize {"coins": 700, "chips": 2})");
        badges().sendCollectBadgeBonusGame();
    };
    walkCommands({
        {.command = "get_theme_badge_info",
         .orders = orders,
         .send = [] { badges().sendGetBadgeInfo(102); },
         .fields = {"theme_id"},
         .finish = [] { EXPECT_THAT(badges().getTaskDes(102, 1), testing::ElementsAre("SPIN 10 TIMES.")); }},
        {.command = "pick_badge_bonus_game",
         .orders = orders,
         .send = [] { badges().sendPickBadgeBonusGame(); },
         .finish = [] { EXPECT_EQ(badges().picks().getPickLeft(), 1); }},
        {.command = "collect_badge_bonus_game", .orders = orders, .send = collect},
    });
}

TEST_F(BadgeTest, TasksAreInThePlayersLanguage) {
    logIn({"on badge", "level 6"});
    // The language changes before the theme's tasks are fetched, and the texts must follow it.
    step("language German");
    badges().sendGetBadgeInfo(102);
    play(1);
    EXPECT_THAT(badges().getTaskName(102, 1), testing::ElementsAre("ERSTE", "REIHE"));
    EXPECT_THAT(badges().getTaskDes(102, 1), testing::ElementsAre("DREHE 10-MAL."));
    EXPECT_THAT(badges().getTaskDes(102, 4), testing::ElementsAre("LÖSE 3-MAL", "FREISPIELE AUS."));
    // No line may show the raw key of a text, which is what a missing translation would look like.
    EXPECT_THAT(badges().getTaskName(104, 1), testing::Not(testing::Contains(testing::HasSubstr("BADGE_TASK"))));
}

TEST_F(BadgeTest, ALostThemeInfoEndsTheWait) {
    logIn({"on badge", "level 6"});
    order("cut before get_theme_badge_info");
    badges().sendGetBadgeInfo(101);
    // The flag goes up as soon as the request is sent. Its answer is cut off, so only a time limit
    // can take it down again.
    EXPECT_TRUE(badges().getStateGetBadgeThemeInfo());
    play(8);
    EXPECT_FALSE(badges().getStateGetBadgeThemeInfo());
}

TEST_F(BadgeTest, TheUnlockInsideASlotBringsTheListAndSpinsEarnBadges) {
    logIn({"on badge", "level 4"});
    enterGoldenReels();
    // Below the unlocking level nothing is asked of the server; the status is fetched once the
    // level is reached inside the slot.
    EXPECT_TRUE(sent("get_badge_base_status").empty());
    order("level 5");
    spinOnce("levelup");
    play(5);
    EXPECT_THAT(badges().briefs().getBadgeThemeList(), testing::UnorderedElementsAre(101, 102, 103));
    EXPECT_TRUE(shown("badge")) << "the sidebar's icon";

    int announced = 0;
    // Registered before the spin, so that its event is not missed. Two badges from one spin are
    // announced together, hence a count of 1.
    EventCenter::getInstance().registerEvent(EVENTNAMES::BADGE::GET_BADGE, "test", [&] { ++announced; });
    order("badge earn 101 1 2");
    spinOnce("win");
    EXPECT_EQ(announced, 1);
    EXPECT_EQ(badges().picks().getPickLeft(), 3);
    EXPECT_EQ(badges().getCurThemeTaskId(), 3);
    // Tasks 1 and 2 are earned, so task 3 is the current one; the bet is too low for it and the
    // win leaves its progress at 0.
    EXPECT_EQ(badges().isThemeLockBet(), true);
    EXPECT_EQ(badges().tasks().getTaskCurrentVal(101, 3), 0) << "the win was below its least bet";

    badges().catalogue().preloadTaskSymbolPlist(101);
    EXPECT_EQ(badges().catalogue().getSymbolPath(), "theme_loading/theme101/textures/symbols/");
}

TEST_F(BadgeTest, TheIconIsStillLockedAfterALandscapePage) {
    logIn({"on badge", "level 20", "badge earn 103 1 2"});
    tap("theme_103");
    step("wait node btn_spin");
    play(3);
    // The lowest bet keeps the third badge locked, which the icon has to show before and after the
    // turn.
    themeCtl()->bets().setMinBet();
    spinOnce("lose");
    step("close popups");
    // The icon is looked up anew on every call, so the check after the turn reads the one that is
    // in the sidebar then.
    const auto isLocked = [] { return sidebar().getThemeBNodeByName("badge")->item("root.img_lock")->visible(); };
    EXPECT_TRUE(isLocked()) << "the third badge wants a higher bet";
    ScreenControl::getInstance().setScreenOrientation(false);
    play(1);
    ScreenControl::getInstance().resumeScreenOrientation();
    play(1);
    EXPECT_TRUE(isLocked());
}

TEST_F(BadgeTest, AutomaticSpinsGoOnAfterABadgeAndThenItsPrize) {
    logIn({"on badge", "activity on badge_winner", "level 6"});
    enterGoldenReels();
    // Earned before the automatic spins begin, so that the first result brings the badges.
    order("badge earn 101 1 2 3");
    step("hold btn_spin");
    play(1);
    tap("btn_25");
    step("server clock 0");
    step("wait node get_node.btn_collect within 30");
    // The activity's prize has to wait its turn: it may come only after the badge's own popup has
    // been collected and closed.
    EXPECT_FALSE(popups().getDialog("badge_winner_reward_popup"));
    step("wait gone get_node within 30");
    step("wait text \"YOU WON\" within 30");
    play(15);
    // The run continues and the prize popup has closed, both without a tap.
    EXPECT_TRUE(themeCtl()->spinButton().isAutoSpin());
    EXPECT_FALSE(popups().getDialog("badge_winner_reward_popup"));
    step("expect ledger");
}

TEST_F(BadgeTest, ABadgeLiesOverThePageThatOpensWhenItsSpinEnds) {
    logIn({"on badge", "level 6", "badge earn 101 1"});
    enterGoldenReels();
    order("slot lose");
    tap("btn_spin");
    // Queued while the spin is still running, so the page opens at the spin's end, just when the
    // badge arrives.
    popups().takeTurn([](bool) { popups().popupDialogDirectly("setting"); });
    step("wait node get_node within 20");
    ASSERT_TRUE(popups().getDialog("setting"));
    // Both dialogs are open, and the badge must be the one in front.
    EXPECT_EQ(frontDialog(), popups().getDialog("badge_get"));
}

TEST_F(BadgeTest, WhatTheCardFetchesOpensOnlyInTheLobby) {
    logIn({"on badge", "level 6", "activity on badge_open_forever"});
    const auto tapCard = [this] {
        // Forgetting the checksum makes the touch fetch the package again, so the popup depends on
        // where the player is when the download ends.
        downloads().clearMD5({DOWNLOAD_TYPE::LOBBY, "badge"});
        ActivityRegistry::getInstance().find("badge_open_forever")->touchFunc();
        play(5);
        return popups().getDialog("zorlex_vault") != nullptr;
    };
    EXPECT_TRUE(tapCard());
    step("close popups");
    enterGoldenReels();
    EXPECT_FALSE(tapCard()) << "he has gone into a slot meanwhile";
}

TEST_F(BadgeTest, TheHelpOpensOnItsSecondPageAndSwipesInReverse) {
    logIn({"on badge", "level 6"});
    step("popup badge_info");
    // The tasks page is the last one: there is a way to the left and none to the right.
    EXPECT_TRUE(shown("page_tasks") && shown("btn_left") && !shown("btn_right"));
    // A swipe to the right has no page to go to from here, while the swipe to the left further
    // down brings the page that the left button stands for.
    step("swipe btn_scroll 200 0");
    step("swipe root.title -200 0");  // outside the swipe area
    EXPECT_TRUE(shown("page_tasks"));
    step("swipe btn_scroll -200 0");
    EXPECT_TRUE(shown("page_picks") && !shown("page_tasks") && shown("btn_right"));
}

TEST_F(BadgeTest, AWaitingPrizeReopensTheGameAndIsOfferedOnce) {
    logIn({"on badge", "level 6", R"(set badge.prize {"coins": 900, "chips": 3})"});
    step("wait node btn_collect");
    // The back key must not throw away a waiting prize: the collect button is still there
    // afterwards.
    popups().getDialog("badge_pick")->onBackKey();
    play(1);
    tap("btn_collect");
    expectGameEnds();
    EXPECT_FALSE(shown("btn_collect"));
    // Neither the back key nor the closing may have sent a second collect.
    EXPECT_EQ(sent("collect_badge_bonus_game").size(), 1u);
}

TEST_F(BadgeTest, APickOnItsWayAtTheCloseIsPaidToo) {
    logIn({"on badge", "level 6", "badge picks 3", R"(set badge.prize {"coins": 900})"});
    step("wait node pick_node");
    play(1);
    // The pick reaches the server but its answer is lost, and the player goes back at once. The
    // game has to recover the result before it closes.
    order("cut after pick_badge_bonus_game");
    tap("box2.btn_pick");
    popups().getDialog("badge_pick")->onBackKey();
    play(8);
    tap("btn_collect");
    expectGameEnds();
    // One pick of the three is used up, although its first answer did not arrive.
    EXPECT_EQ(badges().picks().getPickLeft(), 2);
}

TEST_F(BadgeTest, ARefusedCollectClosesThePopupAndTakesTheCoinsBack) {
    logIn({"on badge", "level 6", R"(set badge.prize {"coins": 900})"});
    step("wait node btn_collect");
    play(1);
    // The server's prize disappears while the client still offers it, so the collect is refused
    // and the 900 coins must not stay in the balance.
    order("set badge.prize {}");
    tap("btn_collect");
    step("wait gone pick_node");
    step("expect ledger");
}

TEST_F(BadgeTest, ThePickGameTurnsAnUprightDeviceAndTurnsItBack) {
    logIn({"on badge", "level 6", "badge picks 1", "set badge.progress 8", "set badge.multi 99"});
    // The device is upright before the popup opens; the game needs landscape and has to restore
    // the earlier position on closing.
    step("turn");
    step("popup badge_pick");
    EXPECT_FALSE(ScreenControl::getInstance().isPortrait);
    step("wait node booster_title");  // also with a multiplier that the reel lacks
    step("back");
    play(1);
    EXPECT_FALSE(shown("pick_node"));
    EXPECT_TRUE(ScreenControl::getInstance().isPortrait);
}

}
}
