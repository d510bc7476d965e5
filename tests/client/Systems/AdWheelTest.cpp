/*
 * Checks the wheel that pays prizes for watched videos, from its pure calculations to whole
 * visits. The first tests need no game: they compute the light's way, the progress and the reel's
 * zones from plain values. The others log a player in and make prizes come due from two sources, a
 * spin and a reached stage of watched videos, often at awkward moments such as a closed wheel, a
 * late answer or a broken line. What they guard is that each prize is offered until it is taken
 * and is paid once, which they check by counting the requests sent.
 */
#include "server/Account.h"
#include "src/Common/GameScene.h"
#include "src/Event/EventCenter.h"
#include "src/Systems/AdMarquee/AdFooterEntry.h"
#include "src/Systems/AdMarquee/AdMarqueeController.h"
#include "src/Systems/AdMarquee/WheelSpin.h"
#include "src/Systems/AdReward/AdProgress.h"
#include "src/Systems/AdvertiseSet/AdvertiseMulNode.h"
#include "src/Systems/AdvertiseSet/AdvertiseSetController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

// The light runs over the cells that aren't collected yet and has to stop on the won one. Both the
// number of steps and the total time are fixed, so a change in the pacing shows here.
TEST(AdWheelLight, LandsOnTheWonCell) {
    const struct {
        Value collected;
        int won;
        size_t steps;
        float seconds;
    } cases[] = {
        {{}, 9, 70, 7.054f},
        {Value::list({0, 1, 3, 4, 5, 6, 8, 9}), 7, 32, 5.534f},
        {Value::list({0, 1, 2, 3, 4, 5, 6, 8, 9}), 7, 1, 0.17f},
        {Value::list({1, 1, 12, -1, "x"}), 2, 56, 6.494f},
        {Value::list({4}), 4, 65, 6.854f},
    };
    for (const auto& each : cases) {
        const auto way = WheelCells(each.collected).spinTo(each.won);
        float seconds = 0;
        for (const auto& step : way) seconds += step.seconds;
        EXPECT_EQ(way.size(), each.steps);
        EXPECT_EQ(way.back().cell, each.won);
        EXPECT_NEAR(seconds, each.seconds, 0.002);
    }
}

// The first number of each pair is a target, and the last pair has 0. The results must then come
// from the default stages and not from the three pairs given.
TEST(AdWheelProgress, ALastTargetOfZeroGivesTheDefaults) {
    const Value info = Value::list({Value::list({1, 2}), Value::list({2, 1}), Value::list({0, 1})});
    const AdProgress progress(Value::map({{"collect_info", info}}));
    EXPECT_EQ(progress.percentAt(12), 48);
    EXPECT_EQ(progress.firstReached(), 1u);
}

// Tests both sides of each border: the middle zone still holds at 20 degrees either way and has
// ended at 25, where the left side gives 2 and the right side 3.
TEST(AdWheelReel, ZonesEndWhereTheyAreDrawn) {
    for (const auto& [degrees, times] : {std::pair{-40, 2}, {-25, 2}, {-20, 5}, {20, 5}, {25, 3}, {40, 3}})
        EXPECT_EQ(AdvertiseMulNode::multiplierAt(degrees), times) << degrees;
}

// The constructor runs before each test's body, so the wheel's resources are there when the test
// begins.
struct AdWheelTest : LiveGame {
    AdWheelTest() {
        logIn({"on ads ad_wheel", "level 20"});
        play(5);
        adWheel().downloadResource();
        play(2);
    }
};

/// He reaches a stage, and has never seen the wheel.
struct AdWheelFirstStageTest : LiveGame {
    AdWheelFirstStageTest() {
        logIn({"on ads ad_wheel", "level 20"});
        play(5);
        // Makes sure that the download really is still to come, since the tests built on this are
        // about a wheel that must be fetched first. Google Test's ASSERT macros can't be used in a
        // constructor, so this is an EXPECT.
        EXPECT_FALSE(adWheel().hasDownloaded());
        order("set ads.videos 5");
        sendRequest("collect_free_ad_reward", Value::map(), {}, {});  // its reply brings the reached stage
    }
};

TEST_F(AdWheelFirstStageTest, OpensTheWheel) { step("wait text \"YOU WON\""); }

TEST_F(AdWheelFirstStageTest, OpensTheWheelOnceWhenItsIconIsTappedDuringTheDownload) {
    // Just long enough for the download to have begun but not ended; the assertion after it keeps
    // the test from passing for the wrong reason.
    play(0.01);
    ASSERT_TRUE(adWheel().isDownloading());
    tap("ad.root.btn");
    step("wait text \"YOU WON\"");
    play(1);
    tap("btn_collect");
    play(10);
    tap("btn_close");
    play(3);
    // Both the reached stage and the tap asked for the wheel. Had each opened one, the second
    // would still be here after the first was closed.
    EXPECT_FALSE(shown("wheel_node1"));
}

TEST_F(AdWheelTest, APrizeThatLobbyAndWheelOfferShowsOnce) {
    logIn({"set ad_wheel.pending [0]"});
    adWheel().checkRewardShow({});
    step("wait text \"YOU WON\"");
    // Asks for the same pending prize a second time while it is already on screen, with the other
    // value of the flag. Neither a second window nor a second request may follow.
    adWheel().checkRewardShow({}, true);
    play(1);
    tap("btn_collect");
    play(10);
    EXPECT_FALSE(showsText("YOU WON"));
    EXPECT_EQ(sent("collect_ad_lottery_machine_prize").size(), 1u);
}

TEST_F(AdWheelTest, ASpinsPrizeShowsWhileAStagesIsOpen) {
    logIn({"set ads.videos 5"});
    step("wait node free_spin.btn_spin");
    play(1.8);
    tap("free_spin.btn_spin");  // just before the reached stage shows its prize
    play(12);
    // Two prizes are due together, one from the spin and one from the stage. They have to come one
    // after the other, whichever is first, and each is claimed by its own command.
    for (int prize = 0; prize < 2; ++prize) {
        step("wait text \"YOU WON\"");
        tap("btn_collect");
        play(6);
    }
    EXPECT_EQ(sent("collect_ad_lottery_machine_prize").size(), 1u);
    EXPECT_EQ(sent("collect_ad_push_prize").size(), 1u);
    step("expect ledger");
}

TEST_F(AdWheelTest, AReachedStageOpensTheWheelOnceAndCountsInTheFooter) {
    order("set ads.videos 5");
    sendRequest("collect_free_ad_reward", Value::map(), {}, {});  // its reply brings the reached stage
    play(0.5);
    // Asks once more for a stage that is already known, which must not open a second wheel later.
    adWheel().checkNeedShowAdReward();
    // The combined entry is the sum of the other two: 1 reached stage and 9 for the wheel.
    EXPECT_EQ(adFooterEntry(AdEntry::Combined).count(), 10);
    EXPECT_EQ(adFooterEntry(AdEntry::Progress).count(), 1);
    EXPECT_EQ(adFooterEntry(AdEntry::Wheel).count(), 9);

    step("wait text \"YOU WON\"");
    play(1);
    tap("btn_collect");
    play(5);
    play(5);
    tap("btn_close");
    play(2);
    EXPECT_FALSE(shown("wheel_node1"));
    EXPECT_EQ(sent("collect_ad_push_prize").size(), 1u);
    step("expect ledger");
}

TEST_F(AdWheelTest, AStageThatIsOpenAtMidnightIsPaidByItsButton) {
    logIn({"on inbox", "set ads.videos 5"});
    step("wait text \"YOU WON\"");
    play(1);
    const int64_t before = account().balance();
    // 86400 seconds are one day, so the prize window stays open across the change of date.
    step("server clock 86400");
    play(12);  // the next day is known
    tap("btn_collect");
    play(5);
    EXPECT_GT(account().balance(), before);
    EXPECT_TRUE(account()["owed"]["ad_wheel"].empty());
    step("expect ledger");
}

TEST_F(AdWheelTest, APrizeWaitsForAPlayerWhoClosedTheWheelInMidSpin) {
    adWheel().showAdMarqueeDialog();
    step("wait node btn_spin");
    play(3);
    tap("free_spin.btn_spin");
    play(1);
    tap("btn_close");
    play(10);
    EXPECT_FALSE(shown("btn_collect"));

    // The prize from the interrupted spin is shown at the first reopening and, once collected, no
    // longer at the second.
    for (const bool isDue : {true, false}) {
        adWheel().showAdMarqueeDialog();
        step("wait node btn_spin");
        play(4);
        EXPECT_EQ(shown("btn_collect") != nullptr, isDue);
        if (isDue) tap("btn_collect");
        play(5);
        if (isDue) tap("btn");
        play(5);
        tap("btn_close");
        play(2);
    }
    EXPECT_EQ(sent("collect_ad_lottery_machine_prize").size(), 1u);
    step("expect ledger");
}

TEST_F(AdWheelTest, AStageIsPaidAtOnceAlthoughTheLineBrokeWithTheVideosPrize) {
    // With four videos counted, the one watched below is the fifth and reaches the stage. No free
    // spin is left, so the wheel offers the spin that is paid with a video.
    logIn({"set ads.videos 4", "set ad_wheel.free 0"});
    step("ads ready");
    adWheel().showAdMarqueeDialog();
    step("wait node ad_spin.btn_spin");
    play(3);
    tap("ad_spin.btn_spin");
    step("wait text \"Reward earned\"");
    tap("btn_leave");
    step("wait text \"YOU WON\"");
    play(1);
    order("cut after collect_ad_lottery_machine_prize");
    tap("btn_collect");
    // The next prize has the same title, so the first window must be gone before the wait for the
    // text can mean the stage's prize.
    step("wait gone btn_collect");
    step("wait text \"YOU WON\" within 20");
    play(1);
    tap("btn_collect");
    play(5);
    EXPECT_EQ(sent("collect_ad_push_prize").size(), 1u);
    step("expect ledger");
}

TEST_F(AdWheelTest, AWheelThatIsOpenedAgainBeforeALateAnswerShowsNoPrizeTwice) {
    const auto reopen = [this] {
        tap("btn_close");
        play(1);
        adWheel().showAdMarqueeDialog();
    };
    // Waits until the button has gone, so that a later check for btn_collect can't find the window
    // that was just collected.
    const auto collect = [this] {
        step("wait text \"YOU WON\"");
        play(1);
        tap("btn_collect");
        step("wait gone btn_collect");
    };
    logIn({"set ads.videos 5", "set ad_wheel.free 3"});
    step("wait text \"YOU WON\"");  // the stage, whose reminder opens the wheel
    order("delay 4");
    collect();
    reopen();
    // Longer than the delay of 4, so the late answer about the stage has arrived at the reopened
    // wheel before the check.
    play(8);
    EXPECT_FALSE(shown("btn_collect")) << "the stage again";

    // The answer to a spin comes before the next wheel has opened, while it opens, and when it has.
    for (const char* delay : {"1", "1.6", "2.2"}) {
        SCOPED_TRACE(delay);
        order(std::string("delay ") + delay);
        tap("free_spin.btn_spin");
        play(0.1);
        reopen();
        collect();
        play(10);
        EXPECT_FALSE(shown("btn_collect")) << "the cell again";
    }
    EXPECT_EQ(sent("collect_ad_push_prize").size(), 1u);
    EXPECT_EQ(sent("collect_ad_lottery_machine_prize").size(), 3u);
    step("expect ledger");
}

TEST_F(AdWheelTest, TheOlderReelAndTheBadgeShowInAHost) {
    const auto& reels = AdvertiseSetController::getInstance();
    const Node* badge = reels.getAdvertiseMulShow(*scene());
    ASSERT_TRUE(badge);
    EXPECT_TRUE(badge->shown());
    ASSERT_TRUE(reels.getAdvertiseMulNode(*scene(), false, {640, 360}));
    int results = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::ADVERTISE::MUL_END_ROTATE, "test", [&] { ++results; });
    play(0.25);
    tap("btn_mul");
    play(3);
    // One tap stops the reel, and the end of its turning must be reported exactly once.
    EXPECT_EQ(results, 1);
}

TEST_F(AdWheelTest, TheReelsClaimCarriesItsResult) {
    step("ads ready");
    step("ads reel honor_mission");
    bool isAccepted = false;
    EventCenter::getInstance().registerEvent(EVENTNAMES::ADVERTISE::MUL_AD_SUCCESS, "test", [&] { isAccepted = true; });
    play(0.25);
    tap("btn_mul");
    step("wait text \"Reward earned\"");
    tap("btn_leave");
    play(2);
    // The claim goes out after the video and must carry what the reel stopped at, together with
    // the name under which the reel was opened.
    ASSERT_EQ(sent("collect_ad_reward").size(), 1u);
    const Value claim = sent("collect_ad_reward")[0];
    EXPECT_EQ(claim["type"].asInt(), 2);
    EXPECT_EQ(claim["wheel_type"].asText(), "honor_mission");
    EXPECT_EQ(claim["wheel_result"].asInt(), 2);
    EXPECT_TRUE(isAccepted);
}

}
