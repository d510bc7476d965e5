/*
 * Runs the challenge hub in a live client, from choosing and downloading a game to its rounds,
 * prizes, season changes and dialogs. The server's challenge is set up with "challenge" orders,
 * and the tests then call the hub's parts directly or tap through the screens. Play needs a
 * running PlainChallenge, which exists once a game is chosen or startGame() has reported its
 * package as downloaded. Prize dialogs pile up after most calls, so closePopups() both lets time
 * pass and clears the screen before the next check.
 */
#include "engine/storage/Files.h"
#include "src/Common/PackageFetch.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeDash.h"
#include "src/Systems/ActivityB/ChallengeDownloads.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengeMiniGame.h"
#include "src/Systems/ActivityB/ChallengePopups.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/CookingRebates.h"
#include "src/Systems/ActivityB/LuckyLootStore.h"
#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ActivityB/PowerBarState.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

namespace ravo {
namespace {

struct ChallengeHubTest : CommandWalk {
    /// As the lobby's entrance does.
    void startGame() {
        // The lobby button has to be up, and have had time to settle, before the package of the
        // open game is reported as downloaded. That report is what starts the game.
        challengeHub().zone().showLobbyButton();
        play(3);
        challengeHub().games().onResourceDownloaded(challengeHub().getOpenBTag());
        // ASSERT_TRUE leaves only this helper when it fails; the calling test goes on.
        ASSERT_TRUE(PlainChallenge::running());
    }
    // Plays for 2 even when nothing is open, so callers also use it to wait for a reply. Ten tries
    // are the limit, which keeps a popup that will not close from hanging the test.
    void closePopups() {
        play(2);
        for (int tries = 0; tries < 10 && !popups().isFree(); ++tries) {
            step("back");
            play(3);
        }
    }
};

TEST_F(ChallengeHubTest, AChosenGameIsFetchedEarnsTokensAndPlaysARound) {
    logIn({"on challenge", "challenge tokens 7"});
    ActivityBController& hub = challengeHub();
    EXPECT_EQ(hub.getBStatus(), B_CHOOSE_STATUS::NOT_DONE);
    EXPECT_EQ(hub.getBAvailableList().size(), 10u);
    EXPECT_FALSE(hub.hasDownloaded(ACTIVITY_B::BINGO));

    // Both wait for the store's package.
    hub.packages().downloadResource(ACTIVITY_B::BINGO);
    hub.packages().downloadResource(ACTIVITY_B::TOWER);
    play(3);
    EXPECT_EQ(hub.packages().getDownloadingFinishCount(), 2);
    hub.sendSelectBActivity(ACTIVITY_B::BINGO);
    closePopups();
    PlainChallenge* game = PlainChallenge::running();
    ASSERT_TRUE(game);

    // The callback writes here by reference, so after several plays it holds the outcome of the
    // latest one.
    PlayOutcome last;
    const auto playSteps = [&](int count) {
        for (int i = 0; i < count; ++i) {
            game->play([&](const PlayOutcome& outcome) { last = outcome; });
            closePopups();
        }
    };
    // Seven plays use up the seven tokens from the login, and the eighth must report that nothing
    // was played.
    playSteps(7);
    EXPECT_EQ(hub.store().getPoints(), 100);
    playSteps(1);
    EXPECT_FALSE(last.played);

    // The plays above have also filled the dash, whose prize brings the one token counted below.
    ASSERT_TRUE(hub.dash().showChallengeCollectNode());
    hub.dash().sendChallengePrize();
    closePopups();
    EXPECT_EQ(hub.getToken(ACTIVITY_B::BINGO), 1);
    tap("theme_102");
    step("wait node btn_spin");
    play(3);
    order("set challenge.spins 9");  // the tenth brings a token
    order("slot win");
    tap("btn_spin");
    play(10);
    EXPECT_EQ(hub.getToken(ACTIVITY_B::BINGO), 2);
    EXPECT_TRUE(shown("bingo"));
    // Spends the two tokens just earned. With the seven plays before, the ninth wins the power bar
    // and opens round 2.
    playSteps(2);
    EXPECT_TRUE(last.wonPowerBar);
    EXPECT_EQ(hub.getRound(), 2);
    EXPECT_EQ(hub.league().getCurrentSelfRankPlace(), 57);
    step("expect ledger");
}

TEST_F(ChallengeHubTest, ANewSeasonFetchesItsPackagesPaysTheLeagueAndSweepsTheOldOnes) {
    logIn({"on challenge", "challenge season 269", "challenge game bingo", "challenge place 2"});
    startGame();
    // The season changes under a running client, without a new login. The packages of the new
    // season must arrive and the game stay playable in the same session.
    order("challenge season 270");
    step("server clock 1");
    closePopups();
    EXPECT_TRUE(challengeHub().isSeasonChangedOnline());
    EXPECT_TRUE(app().files().isFolder(resourceRoot() + "bingo_s270"));
    EXPECT_TRUE(challengeHub().canPlay(ACTIVITY_B::BINGO));

    // The first place's pick is not his to make.
    const double chips = User::getInstance().chips;
    challengeHub().popupProcess().sendCollectBSystemRankingPrize(json::parse(R"({"choose_prize_list": [1, 1, 3]})"));
    challengeHub().league().sendGetRankingData();
    closePopups();
    EXPECT_EQ(User::getInstance().chips - chips,
              ChallengeLeague::getRankRewardConfig(1, 2)["stamp"]["chips"].asNumber());
    EXPECT_EQ(challengeHub().league().getRoomLevel(), 2);
    step("expect ledger");

    // Tells whether the ranking opens with the result of the last season. Popups are closed before
    // the ranking is asked for, so the dialog found can only come from that call, and again
    // afterwards to leave a clear screen for the next use.
    const auto showsLeague = [this] {
        step("server clock 1");
        closePopups();
        challengeHub().league().showBRankDialog({}, {});
        play(3);
        const bool isMoveTold = popups().getDialog("b_zone_season_result");
        closePopups();
        return isMoveTold;
    };
    EXPECT_TRUE(showsLeague());
    order("challenge season 271");
    EXPECT_FALSE(showsLeague()) << "he has not played, and stays where he is";

    // The old season's folder stays while the client runs, even two seasons on. The sweep comes
    // with the next login, and must leave the current package usable.
    EXPECT_TRUE(app().files().isFolder(resourceRoot() + "bingo_s269"));
    logIn();
    play(10);
    EXPECT_FALSE(app().files().isFolder(resourceRoot() + "bingo_s269"));
    EXPECT_TRUE(challengeHub().hasDownloaded(ACTIVITY_B::BINGO));
}

TEST_F(ChallengeHubTest, ThePowerBarPaysOnceAndItsDeluxeRoundOnlyTheFurtherMilestones) {
    logIn({"on challenge", "challenge power_bar"});
    PowerBarState& bar = challengeHub().powerBar();
    // Returns the coins gained by one collect. The balance is read again after closePopups(), when
    // the reply has been handled.
    const auto collect = [&](const PowerBarResult& result) {
        const double before = User::getInstance().coins;
        bar.sendCollectPowerBarPrize(result);
        closePopups();
        step("expect ledger");
        return User::getInstance().coins - before;
    };
    const PowerBarResult normal{.coins = 234.9, .chips = 3.7, .reached = 1, .fill = 0.3};
    // The fraction of the coins is dropped: 234 whole coins and 200 on top make 434. Sending the
    // same result again must pay nothing.
    EXPECT_EQ(collect(normal), 434);
    EXPECT_EQ(collect(normal), 0);

    // An assertion, since the next line reads through the pointer.
    ASSERT_TRUE(bar.getPowerBarStoreInfo());
    step("buy " + std::to_string(bar.getPowerBarStoreInfo()->id));
    for (const char* line : {"wait 1", "tap btn_pay", "wait 2", "tap btn_collect", "wait 4"}) step(line);
    EXPECT_TRUE(bar.getPowerBarData().has("premium"));
    // The deluxe round starts from the fill of 0.3 that the normal round left, and does not begin
    // at zero.
    EXPECT_EQ(bar.getPowerBarData()["progress"], 0.3);
    // 10 coins won and 20000 on top. Were the milestone already paid in the normal round counted
    // again, the sum would be higher.
    EXPECT_EQ(collect({.is_normal = false, .coins = 10, .reached = 5}), 20'010);
}

TEST_F(ChallengeHubTest, TheTappingGamesEmeraldsFlyOnceWithTheirPrize) {
    logIn({"on challenge", "challenge power_bar"});
    for (const char* line :
         {"wait node btn_ready", "tap btn_ready", "wait node btn_cannon", "drum 190 19", "wait node collect_node",
          "wait 1", "tap collect_node.btn_collect", "wait node root.btn", "wait 2"})
        step(line);
    // The prize is on the screen but not yet taken, so the label must still read 0. The chips are
    // checked again after the tap.
    EXPECT_EQ(textOf("chips.label"), "0");
    tap("root.btn");
    play(3);
    EXPECT_GT(User::getInstance().chips, 0);
    step("expect ledger");
}

TEST_F(ChallengeHubTest, TheGamesOwnDialogsOpenFromTheLobby) {
    logIn({"on challenge", "level 20", "challenge game cooking_zorlex", "challenge place 3"});
    closePopups();
    startGame();
    ActivityBController& hub = challengeHub();
    EXPECT_EQ(hub.getSelfRankValue(ACTIVITY_B::COOKING), 3);

    // Shared by the three dialogs. Each must call back exactly once when it closes: a lost call
    // would leave 2, a repeated one would give 4.
    int closed = 0;
    const auto count = [&closed] { ++closed; };
    BActivityCtl* cooking = hub.game(ACTIVITY_B::COOKING);
    ASSERT_TRUE(cooking);
    cooking->showRankDialog({}, SharedCallback(count));
    play(2);
    EXPECT_TRUE(popups().getDialog("b_zone_rank"));
    closePopups();
    cooking->showBlastInfoDialog(SharedCallback(count));
    play(2);
    EXPECT_TRUE(popups().getDialog("b_system_info"));
    closePopups();
    cooking->showBlastPickDialog(false, {}, SharedCallback(count));
    play(2);
    EXPECT_TRUE(popups().getDialog(PlainChallenge::kPage));
    closePopups();
    EXPECT_EQ(closed, 3);
}

TEST_F(ChallengeHubTest, AMiniGameIsASlotAndLeadsBackToWhereThePlayerWas) {
    logIn();
    ChallengeMiniGame& miniGame = challengeHub().miniGame();
    // Returns the theme that is current once the scene is reached, so one call checks both the
    // scene and the slot.
    const auto goTo = [this](const std::function<void()>& go, const char* scene) {
        go();
        step(std::string("wait scene ") + scene);
        play(5);
        return LobbyThemeControl::getInstance().currentThemeId;
    };
    const auto enter = [&] { miniGame.enterMiniGame(102); };
    const auto exit = [&] { miniGame.exitMiniGame(); };
    EXPECT_EQ(goTo(enter, "PlayScene"), 102);
    goTo(exit, "LobbyScene");
    // The same two calls as before, now started from slot 101: leaving must lead back to that slot
    // and not to the lobby.
    EXPECT_EQ(goTo([this] { tap("theme_101"); }, "PlayScene"), 101);
    EXPECT_EQ(goTo(enter, "PlayScene"), 102);
    EXPECT_EQ(goTo(exit, "PlayScene"), 101);

    bool calledBack = false;
    // Checked without any play() in between, so the callback has to run within the call itself.
    miniGame.enterMiniGame({}, [&] { calledBack = true; });  // no game is open
    EXPECT_TRUE(calledBack);
}

TEST_F(ChallengeHubTest, EveryCommandSurvivesABadLine) {
    // Puts the common orders in front, so that a row's own orders come later and can build on the
    // chosen season and game.
    const auto orders = [](std::vector<std::string> more) {
        more.insert(more.begin(), {"on challenge", "challenge season 270", "challenge game cooking_zorlex"});
        return more;
    };
    // Eight picks, as many as first place has columns to choose from.
    const Value picks = json::parse(R"({"choose_prize_list": [1, 1, 1, 1, 3, 3, 3, 3]})");
    // Each row gives a command, the orders that make it possible and the call that sends it. picks
    // is captured by reference and has to live until the walk is over.
    walkCommands({
        {"select_b_activity", orders({}), [] { challengeHub().sendSelectBActivity(ACTIVITY_B::TOWER); }, {"b_name"}},
        {"get_b_ranking", orders({}), [] { challengeHub().league().sendGetRankingData(); }},
        {"cooking_dash_collect",
         orders({"challenge steps 3"}),
         [] { challengeHub().dash().sendChallengePrize(); },
         {"index"},
         true},
        {"consume_b_store_point",
         orders({"challenge points 100"}),
         [] { challengeHub().store().sendCollectBStorePrize(1, 2, false); },
         {"b_store_id", "count", "discount"}},
        {"collect_cooking_rebates",
         orders({"challenge steps 3"}),
         [] { challengeHub().rebates().sendCollectCookingRebates(0); },
         {"index"}},
        {"collect_power_bar",
         orders({"challenge power_bar"}),
         [] { challengeHub().powerBar().sendCollectPowerBarPrize({.coins = 500, .chips = 2, .reached = 3}); },
         {"type", "coins", "chips", "max_progress", "current_progress"},
         true},
        {"collect_b_system_ranking_prize",
         orders({"challenge place 1", "challenge season 270"}),
         [&] { challengeHub().popupProcess().sendCollectBSystemRankingPrize(picks); },
         {"choose_prize_list"},
         true},
    });
}

}
}
