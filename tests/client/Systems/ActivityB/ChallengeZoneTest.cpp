/*
 * Plays the challenge games in a running client. Each test logs a player in with orders that
 * prepare the server's side, lets time pass with play, taps nodes by their path and then checks
 * what is shown, what was sent or what the controllers hold. The play calls matter: dialogs,
 * replies and downloads need that time before the next tap can find its node. Some tests bypass
 * the server and hand data or events straight to the client, to reach states such as a failed
 * download or malformed blocks.
 */
#include "src/Absent/MowController.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/ChallengeEvents.h"
#include "src/Systems/ActivityB/ChallengeLeague.h"
#include "src/Systems/ActivityB/ChallengeZoneState.h"
#include "src/Systems/ActivityB/PlainChallenge.h"
#include "src/Systems/ChallengeZone/ZoneConfirm.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct ChallengeZoneTest : LiveGame {
    void openZone() {
        challengeHub().zone().showBZoneDialog();
        play(2);
    }
    // Pushes an event by hand and then lets time pass, so that what the listeners change on screen
    // is there when the caller looks.
    void tell(std::string_view event, const Value& data = {}) {
        EventCenter::getInstance().pushEvent(event, data);
        play(1);
    }
};

// The game was chosen before the login, so nobody taps here: reaching the lobby has to be enough
// to fetch and start it. The second login checks that a new session starts it too, and gets less
// time than the first.
TEST_F(ChallengeZoneTest, TheFooterFetchesTheOpenGameAndStartsItAtEachLogin) {
    logIn({"on challenge", "challenge game bingo"});
    play(4);
    EXPECT_TRUE(PlainChallenge::running());
    EXPECT_FALSE(shown("loading_node.progress_bar"));
    step("relogin");
    play(1);
    EXPECT_TRUE(PlainChallenge::running());
}

// Only bingo is in all_choices, so the rocket card must carry its not_available mark and ignore
// the tap. The refused card comes first on purpose: once the bingo tap has brought up lbl_play,
// the label could no longer prove that a tap did nothing.
TEST_F(ChallengeZoneTest, AGameThatIsNotOfferedTakesNoTap) {
    logIn({"on challenge", "challenge guide 6"});
    const Value choice = Value::map({{"all_choices", Value::list({"bingo"})}});
    challengeHub().setPreData(Value::map({{"b_activity_choice", choice}}), "keepalive");
    openZone();
    for (const bool offered : {false, true}) {
        const std::string card = offered ? "b_list.bingo" : "b_list.rocket";
        EXPECT_EQ(shown(card + ".up_node.not_available") != nullptr, !offered);
        tap(card + ".btn_choose");
        play(1);
        EXPECT_EQ(shown("lbl_play") != nullptr, offered);
    }
}

// The tokens belong to the player and not to a game, so each choice shows the same X3. Going back
// to cooking_zorlex at the end shows that the cards are exchanged on every change and not just
// added to the earlier ones.
TEST_F(ChallengeZoneTest, AnotherGameHasTheSameTokensAndItsOwnCards) {
    logIn({"on challenge", "level 20", "challenge guide 6", "challenge game bingo", "challenge tokens 3",
           "activity on cooking_rebates", "activity on bingo_olivia_challenge"});
    play(4);
    for (const std::string game : {"cooking_zorlex", "bingo", "cooking_zorlex"}) {
        openZone();
        tap("b_list." + game + ".btn_choose");
        play(3);
        EXPECT_EQ(textOf("lbl_token"), "X3");
        tap("btn_play");
        play(2);
        EXPECT_EQ(shown("card_cooking_rebates") != nullptr, game == "cooking_zorlex");
        EXPECT_EQ(shown("card_bingo_olivia_challenge") != nullptr, game == "bingo");
        // The next round opens the zone again and needs the popups of this one out of its way.
        step("close popups");
    }
}

// No game is chosen at login, so after the purchase the client has to lead to the list of games by
// itself.
TEST_F(ChallengeZoneTest, TokensThatAreBoughtBeforeAGameIsChosenLeadToTheGames) {
    logIn({"on challenge store", "level 20", "challenge guide 6", "activity on tower_booster1"});
    step("popup tower_booster1_popup");
    // The purchase runs through four buttons, one after the other. Each wait is needed because the
    // next button appears only as a result of the tap before it.
    for (const char* button : {"btn_buy", "btn_pay", "btn_collect", "root.btn"}) {
        step(std::string("wait node ") + button);
        play(2);
        tap(button);
    }
    step("wait node b_list within 5");
    // The first round uses the list that the purchase opened. The second logs in anew without
    // further orders and opens the zone itself, so its X5 has to come from what the server kept
    // and not from the client's memory.
    for (const bool hasLoggedInAgain : {false, true}) {
        if (hasLoggedInAgain) {
            logIn();
            openZone();
        }
        play(1);
        tap("b_list.tower.btn_choose");
        play(3);
        EXPECT_EQ(textOf("lbl_token"), "X5");
    }
}

// Two waiting dashes are collected in turn, and the third must then stand at 1 / 9. A client that
// dropped the tokens played in the meantime would show no progress there.
TEST_F(ChallengeZoneTest, TokensPlayedWhileADashWaitsCountForTheNext) {
    logIn({"on challenge", "level 20", "challenge guide 6", "challenge game bingo", "challenge steps 10"});
    play(4);
    step(R"(popup plain_challenge {"bTag": "bingo"})");
    for (int dash = 1; dash <= 2; ++dash) {
        tap("btn_dash");
        play(2);
        tap("btn_collect");
        play(3);
        tap("root.btn");
        play(5);
    }
    tap("btn_dash");
    play(2);
    EXPECT_TRUE(showsText("1 / 9"));
}

TEST_F(ChallengeZoneTest, AGameIsNewInThePlayersFirstSeason) {
    logIn({"on challenge"});
    EXPECT_EQ(challengeHub().getNewBTag(), "bingo");
    order("challenge season 271");
    // There is no new login here; the client has to learn of the changed season while this time
    // runs.
    play(12);
    EXPECT_EQ(challengeHub().getNewBTag(), "");
}

TEST_F(ChallengeZoneTest, TheMowingGamesWheelHangsAtItsCard) {
    // Stands in for the mowing game's controller so that the test decides about the wheel.
    // canPlayWheelNode stays true, which leaves the finished flag as the one thing that changes
    // between the two openings.
    struct Mow : MowController {
        bool canPlayWheelNode() const override { return true; }
        bool isFinishWheelNode() const override { return finished; }
        Own<Node> getBZoneWheelNode() override {
            // The zone is opened twice, so a fresh node is made for each request. Its name is what
            // lets the path b_list.mow.up_node.wheel find it.
            auto wheel = Node::create();
            wheel->setName("wheel");
            return wheel;
        }
        bool finished = false;
    };
    logIn({"on challenge", "challenge guide 6"});
    Mow& mow = app().replace<Mow>();
    for (const bool finished : {false, true}) {
        mow.finished = finished;
        openZone();
        EXPECT_EQ(shown("b_list.mow.up_node.wheel") != nullptr, !finished);
        step("back");
        play(1);
    }
}

// The download's events are pushed by hand, so progress and failure come exactly when the test
// wants them.
TEST_F(ChallengeZoneTest, AFailedDownloadCanBeStartedAgain) {
    logIn({"on challenge", "challenge guide 6"});
    openZone();
    tell(EVENTNAMES::ACTIVITY_B::DOWNLOAD_PROGRESS, Value::map({{"name", "bingo"}, {"percent", 37.8}}));
    tap("b_list.bingo.btn_choose");
    play(1);
    // The percentage is cut and not rounded: 37.8 shows as 37%.
    EXPECT_EQ(textOf("lbl_play"), "37%");
    tell(EVENTNAMES::ACTIVITY_B::DOWNLOAD_FAILED, Value::map({{"name", "bingo"}}));
    EXPECT_FALSE(shown("b_list.bingo.up_node.percent_lbl"));
    // After the failure the first tap only fetches the package again, which is why no
    // select_b_activity may have been sent yet. The second tap, with the package there, chooses
    // the game.
    tap("btn_play");
    play(3);
    EXPECT_TRUE(sent("select_b_activity").empty());
    tap("btn_play");
    play(1);
    EXPECT_EQ(challengeHub().getOpenBTag(), "bingo");
}

TEST_F(ChallengeZoneTest, ABrokenPackageIsFetchedAgainByPlay) {
    logIn({"on challenge", "challenge guide 6", "packages forged"});
    openZone();
    tap("b_list.bingo.btn_choose");
    play(1);
    // The button returns to PLAY although the package was refused, so the text alone doesn't tell
    // success from failure; hasDownloaded does.
    step(R"(wait text "PLAY" within 300)");
    EXPECT_FALSE(challengeHub().hasDownloaded("bingo"));
    // From here the server hands out good packages. One tap fetches, the next one starts the game,
    // as after a failed download.
    order("packages well");
    tap("btn_play");
    play(3);
    tap("btn_play");
    play(1);
    EXPECT_TRUE(PlainChallenge::running());
}

TEST_F(ChallengeZoneTest, APrizeThatALoginInterruptedIsOfferedAgain) {
    logIn({"on challenge", "challenge season 269", "challenge game bingo", "challenge place 2"});
    play(3);
    order("challenge season 270");
    step("server clock 1");
    step(R"(wait text "SEASON OVER")");
    // The login falls between the notice that the season is over and the claim, so the prize is
    // still owed when the client starts again.
    step("relogin");
    step("wait node collect_btn within 10");
    play(2);
    step("back");  // claiming is the only way out
    tap("collect_btn");
    play(1);
    step("back");
    play(1);
    EXPECT_TRUE(shown("btn_collect.collect"));
}

// Feeds wrongly shaped server data to every screen listed below and expects each one to open and
// to close again.
TEST_F(ChallengeZoneTest, NonsenseInAnyBlockLeavesItsScreensUsable) {
    logIn({"on challenge", "challenge guide 6", "challenge game bingo"});
    play(4);
    // The four samples are a bare number, a string, a list and an object that has the expected
    // field names with wrong types or sizes. The value 1e30 fits no integer type, so a plain cast
    // of it would be undefined behaviour.
    const char* const kNonsense[] = {"7", R"("x")", "[[], -1e30]", R"({"end_time": 1e30, "round": 1e30, "token": -5,
        "boosters": {"a": []}, "guide": -1e30, "all_choices": 3, "choice": [], "rank": 1e30, "b_store": "x",
        "store_info": {"x": [[], {}]}, "b_store_buy_times": {"x": []}, "ranking_level": 1e30, "rewards": [],
        "leader_board": [1, [], {"placing": 1e30}, "x", 2, 3], "focus": {"index": 1e30, "info": 4}})"};
    for (const char* text : kNonsense) {
        const Value nonsense = json::parse(text);
        Value reply = Value::map();
        for (const char* block : {"b_activity_choice", "bingo", "bingo_dash", "b_store_manager", "current_b_ranking",
                                  "last_b_ranking", "cooking_rebates", "daily_config"})
            reply.set(block, nonsense);
        // The same reply goes in by both routes, as data set in advance and as a keep-alive, and
        // the league gets the bare value as its own answer.
        challengeHub().setPreData(reply, "keepalive");
        challengeHub().onKeepAlive(reply);
        challengeHub().league().onGetBRanking(nonsense);
        for (const char* key : {"b_zone", "b_zone_rank", "b_pick_prize", "b_store", "common_b_dash_popup"}) {
            step("popup " + std::string(key));
            play(1);
            step("back");
            play(1);
            // A popup that can't be left would block all later ones, so the queue must be free
            // after each. The message names the popup and the sample that failed.
            EXPECT_TRUE(popups().isFree()) << key << " after " << text;
        }
    }
}

TEST_F(ChallengeZoneTest, TheLuckyLootActivityLeadsIntoTheStoreWhichCanStopAsking) {
    logIn({"on challenge", "level 20", "challenge guide 6", "challenge game bingo", "challenge points 5000",
           "activity on bstore_lucky_loot"});
    play(6);
    step("popup bstore_lucky_loot_popup");
    tap("btn_go");
    play(2);
    step("expect popup b_store");
    // In the first round the store asks, and btn_always confirms the purchase and ends the asking.
    // In the second the tap on the goods must buy at once. Both rounds together give the two
    // requests counted below.
    for (const bool asks : {true, false}) {
        tap("good1.btn");
        play(1);
        if (asks) tap("btn_always");
        play(3);
        tap("root.btn");
        play(5);
    }
    EXPECT_EQ(sent("consume_b_store_point").size(), 2u);
    step("expect ledger");
}

TEST_F(ChallengeZoneTest, TheShopOpensAtTheFirstTapAlsoBeforeAGameIsChosen) {
    logIn({"on challenge", "level 20", "challenge guide 6"});
    openZone();
    tap("btn_b_store");
    play(3);
    step("expect popup b_store");
    step("expect fetched b_store_s265 ...");
}

TEST_F(ChallengeZoneTest, TheVideoPaysATokenOnlyWhenItIsWatched) {
    logIn({"on challenge ads", "level 20", "challenge game bingo"});
    play(4);
    step("ads ready");
    challengeHub().showCurrentActivityDialog();
    play(2);
    // The number is both the expected token count and the measure of how long he watches: 1 + 0 *
    // 5 = 1 is too short and pays nothing, 1 + 1 * 5 = 6 pays one token. The short round comes
    // first and must leave btn_video in place for the other.
    for (const int tokens : {0, 1}) {
        ASSERT_TRUE(shown("btn_video"));
        tap("btn_video");
        step(R"(wait text "Practice video")");
        play(1 + tokens * 5);
        tap("btn_leave");
        play(3);
        if (tokens > 0) tap("root.btn");
        play(4);
        EXPECT_EQ(challengeHub().getToken("bingo"), tokens);
    }
}

// The zone is shown in landscape. Leaving it has to restore the orientation that the player had
// before, here upright.
TEST_F(ChallengeZoneTest, TurnsAnUprightScreenAndTurnsItBack) {
    logIn({"on challenge", "challenge guide 6"});
    step("turn");
    openZone();
    EXPECT_FALSE(ScreenControl::getInstance().isPortrait);
    step("back");
    play(1);
    EXPECT_TRUE(ScreenControl::getInstance().isPortrait);
}

// The back key must not close the cover; only the LOADING_CLOSE event does. Counting the calls
// also shows that the closing callback runs exactly once.
TEST_F(ChallengeZoneTest, TheLoadingCoverStaysUntilItIsTold) {
    logIn({"on challenge"});
    int closed = 0;
    openDialog(makeCreatorNode<ActivityB_Choose_Loading_Pop>(), 0, [&] { ++closed; });
    step("back");
    EXPECT_EQ(closed, 0);
    tell(EVENTNAMES::ACTIVITY_B::LOADING_CLOSE);
    EXPECT_EQ(closed, 1);
}

}
}
