/*
 * Plays a logged-in client through its prize activities and checks what they pay, show or stop
 * showing. Every test starts with logIn, whose orders set up the account and the running
 * activities. From there a test either hands JSON to a component through setData and reads its
 * getters, or works the screen with step, tap and play, where play lets game time pass. Tests that
 * log in repeatedly in a loop fetch their component after the login, not before it.
 */
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActComps/Club/ActivityComponent_Club.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"
#include "src/Systems/ActComps/RC/ActivityComponent_RC.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct LinkedPrizesTest : LiveGame {};

TEST_F(LinkedPrizesTest, TheBankChallengeKeepsItsPrizesAndEndsAfterEight) {
    logIn({"activity on mb_challenge_stamp"});
    auto& bank = activity<ActivityComponent_MB>();
    // A count of 8 alone does not end the challenge: the prize for 4 is still to be shown, so
    // hadMbChallengeOver has to stay false.
    bank.setData(json::parse(R"({"money_bank_challenge": {"count": 8, "prize_collected": ["4"]}})"), FROM::KEEP_ALIVE);
    ASSERT_TRUE(bank.canShowMbChallengePrize());
    EXPECT_EQ(bank.canShowMbChallengePrize()->threshold, 4);
    EXPECT_FALSE(bank.hadMbChallengeOver());
    // Here 5 leads to no prize to show, so nothing holds the end back. The count of 9 is also
    // reported as 8, the last step of the challenge.
    bank.setData(json::parse(R"({"money_bank_challenge": {"count": 9, "prize_collected": ["5"]}})"), FROM::KEEP_ALIVE);
    EXPECT_FALSE(bank.canShowMbChallengePrize());
    EXPECT_TRUE(bank.hadMbChallengeOver());
    EXPECT_EQ(bank.getMbChallengeCount(), 8);
}

TEST_F(LinkedPrizesTest, TheSecondBankBringsTheChallengesPrize) {
    // The account starts with one point, so the single purchase below counts as the second one.
    logIn({"on store", "activity on mb_challenge_normal", "set mb_challenge_normal.points 1"});
    for (const char* line : {"buy 74", "wait node btn_pay", "wait 1", "tap btn_pay", "wait node btn_collect", "wait 1",
                             "tap btn_collect", "wait 4", "expect popup mb_challenge_normal_collect"})
        step(line);
}

TEST_F(LinkedPrizesTest, TheRaceTellsOfNoBoosterThatNobodyHas) {
    logIn({"activity on lup_speed_race"});
    const auto& store = StoreControl::getInstance();
    // Sixty looks 0.2 apart cover 12 seconds of play, so a booster time that appears only briefly
    // is noticed too. HasFailure ends the loop at the first wrong value instead of reporting it up
    // to sixty times.
    for (int look = 0; look < 60 && !HasFailure(); ++look) {
        play(0.2);
        EXPECT_EQ(store.getXpBoosterLeftTime(), 0);
    }
}

TEST_F(LinkedPrizesTest, ARaceIsOverWhenItsLastPrizeIsGone) {
    logIn({"activity on lup_speed_race"});
    // The popup is opened twice because its text has to change: first it still speaks of the first
    // three, and after the second clock order it says that the race is over.
    for (const char* line : {"close popups", "server clock 2600", "wait 1", "popup lup_speed_race_popup",
                             R"(expect text "first three")", "back", "server clock 100", "wait 1", "close popups",
                             "popup lup_speed_race_popup", R"(expect text "race is over")"})
        step(line);
}

TEST_F(LinkedPrizesTest, WhatFollowsTheBanksPrizeComesAlsoOnALostLine) {
    // The first pass collects normally, the second loses the line at the collect. The callback has
    // to run in both, or whatever waits behind the prize would be stuck.
    for (const bool isCut : {false, true}) {
        logIn({"activity on mb_challenge_normal"});
        auto& bank = activity<ActivityComponent_MB>();
        order("set mb_challenge_normal.points 2");
        bank.setData(json::parse(R"({"money_bank_challenge":
            {"count": 2, "prize_collected": ["2"], "prizes": {"2": {"coins": 100}}}})"),
                     FROM::KEEP_ALIVE);
        // The callback holds this flag by reference, so the flag must outlive the play calls
        // below. Declared inside the loop, it starts as false in each pass.
        bool goesOn = false;
        bank.showMbChallengePrize([&] { goesOn = true; });
        // The cut must be in place before the tap, since the tap is what sets off the collect.
        if (isCut) order("cut before money_bank_challenge_collect");
        play(1);
        // A second has passed with the prize on screen, yet nothing may go on until the player
        // collects.
        EXPECT_FALSE(goesOn);
        tap("btn_collect");
        play(3);
        EXPECT_TRUE(goesOn);
    }
}

TEST_F(LinkedPrizesTest, FlamesOpenOnlyUncollectedPrizes) {
    logIn();
    // With 350 flames the prizes at 100 and 300 are reached and the one at 600 is not. The first
    // is already collected, which leaves only the second open.
    activity<ActivityComponent_BC>().setData(json::parse(R"({"bc_challenge_31005_status":
        {"collected": [1, 0, 0], "need_flame": [100, 300, 600], "current_flame": 350}})"),
                                             FROM::KEEP_ALIVE);
    EXPECT_EQ(activityCenter().getActivityDataById(31005, "data")["can_collect"], Value::list({false, true, false}));
}

TEST_F(LinkedPrizesTest, TheLastFlamePrizeMakesHimGameMasterForAnHourAlsoAfterARestart) {
    logIn({"activity on razodod_uzederezu_pve tid=101", "set razodod_uzederezu_pve.flames 600"});
    // The offer reads 1 HOUR, while the text after collecting begins with 00:59 because the
    // countdown is already running.
    for (const char* line :
         {"popup razodod_uzederezu_pve_popup", "expect text \"1 HOUR\"", "tap line3.btn", "wait 2", "tap root.btn",
          "wait text \"You are Game Master\"", "expect text \"00:59:\"", "expect ledger"})
        step(line);
    // The second pass logs in without any orders, so the mastery must come from what the account
    // kept. Slot 102 is checked as well, since the prize is not limited to the tid of 101 given
    // above.
    for (const bool restarts : {false, true}) {
        if (restarts) logIn();
        for (const int slot : {101, 102})
            EXPECT_TRUE(activity<ActivityComponent_GameMaster>().isMasterTheme(slot)) << slot << restarts;
    }
}

TEST_F(LinkedPrizesTest, OliviasPrizeIsPaidAlsoWhenItsCollectWasLost) {
    logIn({"on challenge", "level 20", "challenge game bingo", "activity on bingo_olivia_challenge",
           "set bingo_olivia_challenge.points 100"});
    step("popup bingo_olivia_challenge_popup");
    // Ordered before the tap so that it hits this very collect. The six seconds afterwards leave
    // room for the client to recover, and the prize must then count as collected.
    order("cut before collect_bingo_task");
    tap("btn_collect");
    play(6);
    step("expect ledger");
    EXPECT_EQ(activity<ActivityComponent_CActivityInB>().getOliviaChallengeData()["collected"], 1);
}

TEST_F(LinkedPrizesTest, OliviaCountsTheSpinsOfWhoPlaysBingo) {
    logIn({"on challenge", "level 20", "activity on bingo_olivia_challenge"});
    tap("theme_101");
    step("wait node btn_spin");
    play(4);
    // Cooking has to come first: its spin must leave the points at 0, and the bingo spin then
    // makes them 1. In the reverse order the point from bingo would still be there when cooking is
    // checked.
    for (const std::string game : {"cooking", "bingo"}) {
        order("challenge game " + game);
        order("slot lose");
        tap("btn_spin");
        play(8);
        EXPECT_EQ(account()["bingo_olivia_challenge"]["points"].asInt(), game == "bingo" ? 1 : 0);
    }
}

TEST_F(LinkedPrizesTest, AMasterSlotIsNoneAnyMoreWhenItsActivityHasEnded) {
    logIn({"activity on game_master tid=101"});
    // Checked while the activity runs, so that the false below shows a change and not a slot that
    // never was a master slot.
    EXPECT_TRUE(activity<ActivityComponent_GameMaster>().isMasterTheme(101));
    order("activity off game_master");
    order("clock 1");
    EXPECT_FALSE(activity<ActivityComponent_GameMaster>().isMasterTheme(101));
}

TEST_F(LinkedPrizesTest, AFrozenAccountIsToldInTheLobby) {
    // Read as Unix seconds, this end lies decades ahead, so the freeze is still in force at login.
    logIn({"set frozen_end_ts 4000000000"});
    step("wait text \"This account is locked\" within 10");
}

TEST_F(LinkedPrizesTest, TheClosingPrizeIsPaidOnce) {
    logIn({"activity on spin_multiplier_change"});
    auto& multiplier = activity<ActivityComponent_RC>();
    // No play comes between the two calls, so the second is made before the game has had time to
    // move on from the first.
    multiplier.sendCollectMultiplierClosePrize();
    multiplier.sendCollectMultiplierClosePrize();
    play(4);
    EXPECT_EQ(multiplier.get31104Data()["collected"], 1);
    step("expect ledger");
}

TEST_F(LinkedPrizesTest, SpinsCountForTheNextMiniGameWhileOneWaits) {
    // One point short of 100: the first spin fills the game, and the second has to count for the
    // next one although the full one is not collected yet.
    logIn({"activity on mini_game_mania", "set mini_game_mania.points 99"});
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    for (int spin = 0; spin < 2; ++spin) {
        order("slot lose");
        tap("btn_spin");
        play(6);
        step("close popups");
    }
    // The popup is opened again after the collect, so the text checked below shows the next game:
    // 99 and two spins make one full hundred and 1 / 100.
    for (const char* line :
         {"popup mini_game_mania_popup", "tap btn_collect", "wait 2", "close popups", "popup mini_game_mania_popup"})
        step(line);
    EXPECT_TRUE(showsText("1 / 100"));
}

TEST_F(LinkedPrizesTest, MiniGameManiaEndsWithoutOfferingAPrize) {
    // Three points leave the prize out of reach, while 100 leave it waiting. Neither may bring up
    // a popup once the activity has ended.
    for (const std::string spins : {"3", "100"}) {
        logIn({"activity on mini_game_mania", "set mini_game_mania.points " + spins});
        play(3);
        step("close popups 1");
        order("activity off mini_game_mania");
        step("server clock 1");
        play(3);
        tap("theme_101");
        step("wait node btn_spin");
        play(3);
        tap("btn_spin");
        play(5);
        EXPECT_TRUE(popups().isFree()) << spins;
    }
}

TEST_F(LinkedPrizesTest, TheClubsLongestBoosterIsThatOfTheTier) {
    logIn();
    auto& club = activity<ActivityComponent_Club>();
    // The second number of a pair is the one that counts: [1, 7] gives the 7, although [90, 5]
    // stands first and has the larger first number.
    club.setData(json::parse(R"({"cash_club_point_booster":
        {"bc_rlv": 1, "cash_club_point_booster_config": {"a": [[90, 5], [1, 7]], "b": [[2, 6]]}}})"),
                 FROM::KEEP_ALIVE);
    EXPECT_EQ(club.getClubPointBoosterMaxTime(), 7);
}

TEST_F(LinkedPrizesTest, AWheelPrizeCanFinishTheMowWheel) {
    logIn();
    MowMagicWheel& wheel = activity<ActivityComponent_CActivityInB>().mowWheel();
    // The points go from 70 to 100 through the wheel's 30, which reaches the last target. The
    // collected prize must then be gone from the info as a key, not merely be set to zero.
    wheel.take(json::parse(R"({"curr_point": 70, "targets": [50, 100], "wheel_prize": 1})"));
    wheel.onMowWheelCollect(json::parse(R"({"collected_wheel_prize": {"delta_points": 30}})"));
    EXPECT_EQ(wheel.getMowMagicWheelInfo()["finished_all"], 1);
    EXPECT_FALSE(wheel.getMowMagicWheelInfo().has("wheel_prize"));
}

}
