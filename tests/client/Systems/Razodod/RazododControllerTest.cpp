/*
 * Calls the Razodod controller directly and checks the flames, prizes, boosters and seasons that
 * result; the dashboard is opened only where cards or their buttons matter. Requests are answered
 * while play() runs, so a test sends, lets time pass and then reads the state. Several tests set a
 * hold with setDelayCollectMission, which keeps an answered prize from being credited until the
 * hold ends. Changes ordered on the server reach a running client after the server clock is moved.
 */
#include "src/Common/GameScene.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct RazododControllerTest : LiveGame {
    void logInWith(const std::string& order) { logIn({"on razodod", "level 20", "chips 500", order}); }
};

TEST_F(RazododControllerTest, EveryMissionOfTheCatalogueHasItsText) {
    logInWith("set razodod.exp 0");
    // A type is split into its thousands and the rest, so 2001 is looked up as 2 and 1. Numbers
    // without a mission give null and are skipped.
    for (int type = 0; type < 10'000; ++type) {
        const BCMissionConfigEntry* entry = razodod().getMissionConfig(type / 1000, type % 1000);
        if (!entry) continue;
        // Targets 1 and 2 cover the singular and the plural text. A percent sign left over is a
        // placeholder that was not filled in.
        for (const double target : {1, 2})
            EXPECT_EQ(entry->desc_func({.target = target}).text().find('%'), std::string::npos) << type;
    }
    EXPECT_EQ(razodod().getMissionConfig(2, 1)->desc_func({.target = 2}).text(), "Collect 2 stamps");
}

TEST_F(RazododControllerTest, AHeldCollectGivesTheFlamesShownWhenTheHoldEnds) {
    logIn({"on razodod", "level 20", "chips 500", "razodod booster 600", "activity on theme_pre_sale tid=102"});
    const BCMissionExp flames = razodod().getMissionExp(*razodod().getMissionState(6), 6);
    // The pre-sale alone gives 1.5, as a later test shows, so the running booster adds 1.
    EXPECT_EQ(flames.multiplier, 2.5);
    razodod().sendCompleteWithChips(6);
    play(1);
    EXPECT_EQ(razodod().getMissionCollectIndex(), 6);

    razodod().setDelayCollectMission(true);
    // The second call comes before any answer and must not send the mission again: one message is
    // counted below.
    razodod().sendCollectMission(6);
    razodod().sendCollectMission(6);
    play(1);
    // The answer has come by now, but the flames stay out of the level until the hold ends.
    EXPECT_EQ(razodod().getPlayerLevel().exp, 0);
    razodod().setDelayCollectMission(false);
    // No time is played after the hold ends, so the credit must happen within that very call.
    EXPECT_EQ(razodod().getPlayerLevel().exp, flames.shown);
    EXPECT_EQ(razodod().getPlayerLevel().level, 2);
    EXPECT_EQ(sent("bc_collect_mission").size(), 1u);
    step("expect ledger");
}

TEST_F(RazododControllerTest, ThePremiumPrizeIsCreditedWhenItsHolderGoes) {
    logInWith(R"(razodod mission 7 {"type": 1, "theme_id": 101, "progress": 5, "target": 5, "exp": 10})");
    const double coins = User::getInstance().coins, prize = razodod().get31006Data()->prize["coins"].asNumber();
    Node* card = scene()->addChild(Node::create());
    // The hold is tied to this node. Removing the node has to end it, as nobody calls
    // setDelayCollectMission(false) here.
    razodod().setDelayCollectMission(true, card);
    razodod().send31006Collect();
    play(1);
    card->removeFromParent();
    play(3);
    // The prize was answered while the hold lasted and is credited once the holder is gone.
    EXPECT_EQ(User::getInstance().coins, coins + prize);
    EXPECT_EQ(razodod().getMissionHideIndex(), 7);
    step("expect ledger");
}

TEST_F(RazododControllerTest, RewardsArePaidOnceAndARefusalClearsTheMarks) {
    logInWith("set razodod.exp 200");
    EXPECT_EQ(razodod().getRewardCanCollectTotalNums(), 2);
    razodod().sendCollectAllBCPrize();
    play(2);
    // Everything was paid by the call above, so this reward is refused. The mark set for it must
    // be cleared by the refusal too, or it would stay for good.
    razodod().setCollectRewardTag(1, 1);
    razodod().sendCollectReward(1, 1);
    play(2);
    EXPECT_TRUE(razodod().isCollectedAllRewards());
    EXPECT_FALSE(razodod().getCollectRewardTag());
    step("expect ledger");
}

TEST_F(RazododControllerTest, TheClubsActivityAddsItsBoosterToTheGreaterMissions) {
    logInWith("activity on club_booster");
    // Whether the booster is added depends on the flames and the slot: mission 1 does not get it,
    // mission 4 does.
    EXPECT_FALSE(razodod().haveClubBooster(razodod().getMissionState(1)->exp, 1));
    EXPECT_TRUE(razodod().haveClubBooster(razodod().getMissionState(4)->exp, 4));
    razodod().sendCompleteWithChips(4);
    play(1);
    // The hold keeps the reward from being credited, so that takeThirdReward can still hand it
    // out. The 1800 are seconds, half an hour.
    razodod().setDelayCollectMission(true);
    razodod().sendCollectMission(4);
    play(1);
    EXPECT_EQ(razodod().takeThirdReward().others["cash_club_point_booster"], 1800);
    razodod().setDelayCollectMission(false);
}

TEST_F(RazododControllerTest, AnActivitysPrizeLeavesTheOpenMissionsWhenItEnds) {
    logInWith("level 20");
    razodod().setLocalGuideIndex(2);
    play(8);
    for (const std::string activity : {"club_booster", "christmas_raffle"}) {
        SCOPED_TRACE(activity);
        order("activity on " + activity);
        // The order changes only the server; moving its clock makes the missions come again with
        // the activity's prize.
        step("server clock 1");
        play(2);
        step("popup dashboard");
        play(2);
        EXPECT_TRUE(shown("mission4.mission_item.reward_3"));
        order("activity off " + activity);
        step("server clock 1");
        play(3);
        // The dashboard is still open, so the card has to drop the prize without being built anew
        // by a new opening.
        EXPECT_FALSE(shown("mission4.mission_item.reward_3"));
        step("back");
        play(2);
    }
}

TEST_F(RazododControllerTest, AFinishedMissionKeepsThePreSalesFlamesWhenThatEnds) {
    logInWith("activity on theme_pre_sale tid=102");
    razodod().sendCompleteWithChips(6);
    play(1);
    // The pre-sale ends between finishing and collecting. The 1.5 it gave belongs to the finished
    // mission, and the flames credited must be those shown.
    order("activity off theme_pre_sale");
    step("server clock 1");
    play(2);
    const BCMissionExp flames = razodod().getMissionExp(*razodod().getMissionState(6), 6);
    EXPECT_EQ(flames.multiplier, 1.5);
    razodod().sendCollectMission(6);
    play(1);
    EXPECT_EQ(razodod().getPlayerLevel().exp, flames.shown);
}

TEST_F(RazododControllerTest, AFinishedMissionKeepsTheBoostersFlames) {
    logIn({"on razodod", "level 20", "chips 500", "razodod booster 3600", "activity on theme_pre_sale tid=102"});
    razodod().setLocalGuideIndex(2);
    razodod().sendCompleteWithChips(6);
    play(8);
    step("popup dashboard");
    const auto flames = [] { return razodod().getMissionExp(*razodod().getMissionState(6), 6); };
    const double promised = flames().shown;
    // Of the booster's 3600 seconds about 3588 are now gone, so some twelve remain when the loop
    // begins.
    step("server clock 3580");
    // The first round finds the booster running and outlasts it, the second finds it over and
    // orders a new one, the third finds that one running. The flames must be the same in all
    // three.
    for (const bool isRunning : {true, false, true}) {
        EXPECT_EQ(razodod().activateBooster(), isRunning);
        EXPECT_EQ(flames().multiplier, 2.5);
        EXPECT_EQ(flames().shown, promised);
        if (!isRunning) order("razodod booster 3600");
        play(20);
    }
    razodod().sendCollectMission(6);
    play(1);
    EXPECT_EQ(razodod().getPlayerLevel().exp, promised);
}

TEST_F(RazododControllerTest, MissionsAlsoCountTheChosenGameVipPointsAndTheDaysLogin) {
    logIn({"on razodod challenge vip", "level 20", "challenge guide 6", "challenge game bingo", "challenge tokens 9"});
    razodod().setLocalGuideIndex(2);
    play(8);
    ASSERT_EQ(razodod().getMissionState(2)->type, 7001);
    step("popup dashboard");
    play(2);
    tap("mission2.mission_item.go_btn");
    play(2);
    EXPECT_TRUE(popups().getDialog("plain_challenge"));
    // The message stands for one round of the chosen game and raises the progress from 0 to 1.
    potp().send("challenge_play", Value::map());
    play(1);
    EXPECT_EQ(razodod().getMissionState(2)->progress, 1);

    ASSERT_EQ(razodod().getMissionState(3)->type, 2007);
    order("vip points 10");
    // 86,400 seconds are one day. The VIP points and the new day's login together must complete
    // missions 3 and 1.
    order("clock 86400");
    play(3);
    EXPECT_TRUE(razodod().getMissionState(3)->isComplete());
    EXPECT_EQ(razodod().getMissionState(1)->type, 2015);
    EXPECT_TRUE(razodod().getMissionState(1)->isComplete());
}

TEST_F(RazododControllerTest, ASeasonEndsWithItsPrize) {
    logIn({"on razodod", "level 20", "set razodod.exp 99000", "razodod ends 0"});
    // The season had already ended at login, so its result is waiting while the next season is the
    // current one.
    ASSERT_TRUE(razodod().getFinishData());
    EXPECT_EQ(razodod().getFinishData()->rank_placing, 0);
    EXPECT_EQ(razodod().getCurrentSeason(), 2);
    User& user = User::getInstance();
    // No time is played before the newer balance below is set, so the claim is still unanswered
    // then. Its 200 chips must not be added a second time when the answer comes.
    razodod().collectFinish();
    // A later reply overtakes it, with a balance that holds the prize.
    user.setChips(Value::map({{"chips", user.getChips() + 200}, {"chips_at", potp().lastStamp() + 1}}));
    razodod().checkGetRankingInfo();
    play(3);
    EXPECT_FALSE(razodod().getFinishData());
    EXPECT_EQ(razodod().getRankHallOfFameList().size(), 1u);
    step("expect ledger");
}

TEST_F(RazododControllerTest, ANewSeasonKeepsThePremiumMissionUntilItIsPaid) {
    logIn({"on razodod", "level 20", "activity on bc_mission"});
    // Gives mission 7 a progress out of 5 and ends the season at once, with the mission open or
    // complete.
    const auto endSeason = [this](const std::string& progress) {
        order(R"(razodod mission 7 {"type": 1, "theme_id": 101, "target": 5, "exp": 10, "progress": )" + progress +
              "}");
        order("razodod ends 0");
        step("server clock 1");
        play(2);
    };
    endSeason("2");
    EXPECT_EQ(razodod().getCurrentSeason(), 2);
    // The unfinished mission goes into the new season with its progress of 2.
    EXPECT_EQ(razodod().getMissionState(7)->progress, 2);
    endSeason("5");
    // At 5 of 5 the mission is complete but not paid, and the next season must still hold it.
    EXPECT_TRUE(razodod().locked31006());
}

}
}
