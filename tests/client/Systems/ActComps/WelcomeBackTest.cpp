#include "server/Account.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct WelcomeBackTest : LiveGame {
    static ActivityComponent_WelcomeBack& welcome() { return activity<ActivityComponent_WelcomeBack>(); }
    static const WelcomeHomeRecord& record() { return welcome().quest.record(); }
    void tapEach(std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) {
            play(4);
            tap(button);
        }
        play(4);
    }
};

TEST(WelcomeBackRecord, MergesAndPutsDueMissionsFirst) {
    WelcomeHomeRecord record;
    EXPECT_EQ(record.currentDay(), 1);
    EXPECT_TRUE(record.isPrizeEnd());
    record.merge(json::parse(R"({"welcome_home_new": {}, "welcome_home": {"daily_prize": {"coins": 1}, "mission_list": [
        [{"collected": 2}, {"collected": 0, "mission_type": 22, "progress": [3, 4]}, {"collected": 1}],
        [{"collected": 0, "progress": [0, 0]}], []]}})"));
    record.merge(json::parse(R"({"welcome_home": {"guide": 2}})"));
    EXPECT_TRUE(record.isV1());
    EXPECT_EQ(record.guideStep(), 3);
    EXPECT_EQ(record.currentDay(), 2);
    EXPECT_EQ(record.missions(1)[0]["index"], 3);
    EXPECT_EQ(record.missions(1)[2]["index"], 1);
    EXPECT_EQ(record.dueCount(), 2);
    EXPECT_FALSE(record.isMissionGuideDue());
    EXPECT_EQ(record.tipMission(false)["mission_type"], 22);
    EXPECT_EQ(record.progressOf(record.tipMission(true)), 0);
}

TEST_F(WelcomeBackTest, BothVersionsPayTwoMissionsAtOnceABoxAndTheDailyPrize) {
    for (const std::string name : {"welcome_home", "welcome_home_v2"}) {
        SCOPED_TRACE(name);
        logIn({"activity off welcome_home", "activity on " + name,
               "set " + name + R"( {"guide": 2, "missions": {"m0": {"points": 3}, "m1": {"points": 10000}}})"});
        play(2);
        step("expect popup " + name + "_popup");
        WelcomeHome::sendCollectMission(0, 0);
        WelcomeHome::sendCollectMission(1, 0);
        tapEach({"btn", "btn"});
        step("expect ledger");
        EXPECT_EQ(record().guideStep(), WelcomeHome::kFirstPrize);
        EXPECT_EQ(record().dueBoxCount(), 1);

        WelcomeHome::sendCollectBox(0);
        tapEach({"btn", "line1.btn"});
        if (record().isV1()) tapEach({"btn_collect"});
        tapEach({"btn"});
        EXPECT_FALSE(record().isDailyPrizeDue());
        EXPECT_EQ(record().dueBoxCount(), 0);
        step("expect ledger");
    }
}

TEST_F(WelcomeBackTest, TheGuideHoldsBackTheLoginPopups) {
    logIn({"level 12", "activity on welcome_home", "activity on welcome_back_bundle", "activity on novice_fund"});
    play(2);
    step("expect popup welcome_home_guide");
    step("back");
    play(3);
    EXPECT_TRUE(popups().isFree());
}

TEST_F(WelcomeBackTest, ABoughtItemWaitsOverARestart) {
    logIn({"activity on welcome_home_v2", R"(set welcome_home_v2 {"guide": 4, "gift_day": 0})"});
    step("popup welcome_home_v2_popup");
    tapEach({"btn_buy", "btn_pay", "btn_collect"});
    logIn();
    const int64_t before = account().balance();
    tapEach({"btn_collect", "btn"});
    EXPECT_GT(account().balance(), before);
    EXPECT_FALSE(record()["commodity_disconnection"]);
    step("expect ledger");
}

TEST_F(WelcomeBackTest, TheCalendarWelcomesOnlyWhoWasAway) {
    logIn({"on calendar"});
    EXPECT_FALSE(record().isAvailable());
    order("clock 700000");
    logIn();
    EXPECT_TRUE(welcome().isFirstRegressionLoginV2());
    EXPECT_EQ(record()["without_login_day"], 8);
}

TEST_F(WelcomeBackTest, TheAnniversaryGiftIsPaidOnce) {
    logIn({"on anniversary"});
    order("clock 31600000");
    logIn();
    tapEach({"btn_collect", "btn_ok", "btn"});
    welcome().anniversary.onCollectBirthdayGiftReal();
    play(2);
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");

    welcome().anniversary.onCollectBirthdayGift(
        json::parse(R"({"birthday_reward": {"zorlex_icon_reward_list": [{"new_icon_id": 125}, {"new_icon_id": 7}]}})"));
    EXPECT_EQ(welcome().anniversary.heldPrize()["zorlex_icon_reward_list"][0]["new_icon_id"], 7);
}

}
