/*
 * Plays the season page in a live client against the test server and checks what is sent, shown
 * and paid. The fixture logs in with a chosen number of flames and opens the dashboard or, one tap
 * further, the reward track. The tests then disturb the flow with drags, scrolling, leaving,
 * refusals and slow answers, and count the requests that went out. Server orders must come before
 * the tap whose answer they are meant to change.
 */
#include "engine/scene/Lists.h"
#include "server/GameServer.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct RazododMainTest : LiveGame {
    // The further order runs last, after the flames are set, so it can build on them or end the
    // season. The default only repeats the level that is already set.
    void openWithFlames(int flames, const std::string& further = "level 20") {
        logIn({"on razodod", "level 20", "set razodod.exp " + std::to_string(flames), further});
        step("razodod guide 2");
        play(3);
        step("popup dashboard");
    }
    void openTrack(int flames) {
        openWithFlames(flames);
        tap("btn_node.reward_node.btn");
    }
    // The cast to a reference throws if the node found is of another type, so a renamed or
    // replaced view fails here rather than in a later expectation.
    ScrollView& track() { return dynamic_cast<ScrollView&>(*shown("scrollview")); }
};

TEST_F(RazododMainTest, OneRewardIsCollectedAtATimeAndADragCollectsNone) {
    openTrack(250);
    // The swipe starts on the button and moves 25 sideways, which has to count as a drag and not
    // as a tap.
    step("swipe reward_1_1.rewardItemNode.btn_play 25 0");
    play(1);
    EXPECT_TRUE(sent("bc_collect_reward").empty());

    tap("reward_1_1.rewardItemNode.btn_play");
    step("wait gone btn_swallow");
    // The second tap follows as soon as the swallowing button is gone, and still only one request
    // may have been sent two seconds later.
    tap("reward_1_2.rewardItemNode.btn_play");
    play(2);
    EXPECT_EQ(sent("bc_collect_reward").size(), 1u);
    EXPECT_EQ(textOf("reward_count_node.label"), "1");
    step("expect ledger");
}

TEST_F(RazododMainTest, AFlightThatIsCutShortFreesThePageAndPays) {
    openTrack(250);
    tap("reward_1_1.rewardItemNode.btn_play");
    play(0.2);
    // Scrolling 2000 away during the flight takes the reward out of the view. The page must be
    // released all the same, or btn_swallow would go on catching every tap.
    track().setOffset({-2000, 0});
    play(0.2);
    EXPECT_FALSE(shown("btn_swallow"));
    step("expect ledger");

    // The bubble brings the view back to the waiting reward, which the next tap needs in view.
    tap("collect_left_tip.btn");
    play(1);
    tap("reward_1_2.rewardItemNode.btn_play");
    play(0.2);
    // This time the page itself is closed during the flight; the request must still have gone out,
    // as the second of two.
    step("back");
    play(1);
    EXPECT_EQ(sent("bc_collect_reward").size(), 2u);
    step("expect ledger");
}

TEST_F(RazododMainTest, ARefusedRewardCanBeCollectedAgain) {
    openTrack(250);
    // Switched off on the server only after the track is open, so the client still offers the
    // reward and meets the refusal on its tap.
    order("off razodod");
    tap("reward_1_1.rewardItemNode.btn_play");
    play(5);
    EXPECT_FALSE(shown("reward_1_1.rewardItemNode.done_sp"));
    step("expect ledger");

    order("on razodod");
    tap("reward_1_1.rewardItemNode.btn_play");
    play(5);
    EXPECT_TRUE(shown("reward_1_1.rewardItemNode.done_sp"));
    step("expect ledger");
}

TEST_F(RazododMainTest, CollectAllIsOfferedOnlyWhileCoinsWait) {
    openWithFlames(320, R"(set razodod.collected {"1_1": true})");
    tap("btn_node.reward_node.btn");
    EXPECT_TRUE(shown("btn_collectall"));
    tap("reward_1_2.rewardItemNode.btn_play");
    play(5);
    // Reward 1_3 still waits here, so it is not enough for the button that something can be
    // collected.
    EXPECT_TRUE(shown("reward_1_3.rewardItemNode.btn_play"));
    EXPECT_FALSE(shown("btn_collectall"));
}

TEST_F(RazododMainTest, TheLevelUpPopupUnlocksItsLevelOnTheTrack) {
    openWithFlames(1800);
    step("popup razodod_uzederezu_level_up");
    EXPECT_EQ(textOf("root.label_level"), "4");
    // Just before three seconds the lock is still there and input is blocked; by 4.4 seconds level
    // 4 is open, input is free, and level 5 keeps its lock.
    play(2.9);
    EXPECT_TRUE(shown("reward_4_0.rewardItemNode.spine_lock"));
    EXPECT_TRUE(shown("btn_swallow"));
    play(1.5);
    EXPECT_FALSE(shown("reward_4_0.rewardItemNode.spine_lock"));
    EXPECT_TRUE(shown("reward_5_0.rewardItemNode.spine_lock"));
    EXPECT_FALSE(shown("btn_swallow"));
}

TEST_F(RazododMainTest, TheSeasonsPrizeIsPaidOnceThoughThePageIsClosedAndOpenedAgain) {
    openWithFlames(1000, "razodod ends 0");
    play(1);
    // The delay is set before the tap, so the page can be closed and opened again while the answer
    // is on its way. The second tap must not send a second request.
    order("delay 5");
    tap("season_end_pop.btn_collect");
    step("back");
    play(2);
    EXPECT_EQ(sent("bc_collect_season").size(), 1u);

    step("popup dashboard");
    play(0.5);
    tap("season_end_pop.btn_collect");
    step("wait node collect_btn");
    order("delay 0");
    EXPECT_EQ(sent("bc_collect_season").size(), 1u);
    EXPECT_EQ(textOf("exp_node.label_exp"), "40");
    EXPECT_TRUE(shown("level3.bg2"));
    step("expect ledger");
}

TEST_F(RazododMainTest, ItsJackpotIsWhatTheSlotPaysAndTheLobbyShowsTheSameAsBefore) {
    const auto coinsAt = [this](const char* label) {
        std::string text = textOf(label);
        // atof stops at the first comma, so "1,234" would read as 1 if the commas stayed.
        std::erase(text, ',');
        return std::atof(text.c_str());
    };
    // Asks the server at the moment of each check, as the worth depends on the time as well as on
    // the bet.
    const auto paid = [this](int64_t bet) {
        server::GameServer& server = gameServer();
        return static_cast<double>(server.jackpots().worth(102, "grand", bet, server.now()));
    };
    // Compares the ratio with 1, so the tolerance is one percent whatever the size of the jackpot.
    // The lobby goes by a bet of 10,000 and the track page by 1000, and the lobby is checked again
    // afterwards to show that the page has not changed its figure.
    const auto expectLobby = [&] { EXPECT_NEAR(coinsAt("root.jackpot.label") / paid(10'000), 1, 0.01); };
    logIn({"on razodod", "level 20"});
    expectLobby();
    openTrack(250);
    track().setOffset({-10'000, 0});
    play(1);
    EXPECT_NEAR(coinsAt("jackpot_node.jackpot_label") / paid(1000), 1, 0.01);
    step("back");
    play(1);
    expectLobby();
}

TEST_F(RazododMainTest, TheViewFollowsTheWindow) {
    openTrack(250);
    const float before = shown("level_progress")->size().width;
    step("window 1500 720");
    play(0.2);
    // The window grows from 1280 to 1500, and all 220 go to the track and the progress bar; going
    // back must restore the first width without leftovers.
    EXPECT_NEAR(track().size().width, 1208 + 220, 1);
    EXPECT_NEAR(shown("level_progress")->size().width - before, 220, 1);
    step("window 1280 720");
    play(0.2);
    EXPECT_NEAR(shown("level_progress")->size().width, before, 1);
}

}
}
