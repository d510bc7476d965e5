/*
 * Plays the returning player's features through a running client. A test logs in with orders that
 * set up the server, changes it later with order(), and moves the client on with play(), tap() and
 * step(). The checks read the open popups, the account's balance and the quest's record, so one
 * test covers request, reply and dialog together. A logIn() without orders brings the same player
 * back to what the server kept, which serves as a restart, or as a later day after a clock order.
 */
#include "rig/PopupSteps.h"
#include "server/Account.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Journey/ShownNodes.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct WelcomeBackTest : LiveGame {
    static ActivityComponent_WelcomeBack& welcome() { return activity<ActivityComponent_WelcomeBack>(); }
    // Goes through the quest at each call, so a check placed after a reply reads the record as
    // that reply left it.
    static const WelcomeHomeRecord& record() { return welcome().quest.record(); }
    // The wait comes before each tap, so that the dialog opened by the previous tap has time to
    // show its button, and once more at the end for the last tap's result. Two buttons take 4 + 4
    // + 4 = 12.
    void tapEach(std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) {
            play(4);
            tap(button);
        }
        play(4);
    }
};

// Needs no client. The two merges build on each other: the second brings only the guide, and the
// missions of the first must still be there afterwards.
TEST(WelcomeBackRecord, MergesAndPutsDueMissionsFirst) {
    WelcomeHomeRecord record;
    EXPECT_EQ(record.getWHCurrentDay(), 1);
    EXPECT_TRUE(record.isWHPrizeEnd());
    record.merge(json::parse(R"({"welcome_home_new": {}, "welcome_home": {"daily_prize": {"coins": 1}, "mission_list": [
        [{"collected": 2}, {"collected": 0, "mission_type": 22, "progress": [3, 4]}, {"collected": 1}],
        [{"collected": 0, "progress": [0, 0]}], []]}})"));
    record.merge(json::parse(R"({"welcome_home": {"guide": 2}})"));
    EXPECT_TRUE(record.isWHV1());
    // The index read back is one above the guide in the reply, so 2 gives 3.
    EXPECT_EQ(record.getWHGuideIndex(), 3);
    EXPECT_EQ(record.getWHCurrentDay(), 2);
    // A mission keeps its place in the reply as a 1-based index while the list is reordered. The
    // first day's collected values are 2, 0, 1: the third mission (1, due) moves to the front and
    // the first (2, already taken) to the end.
    EXPECT_EQ(record.getWHShowMission(1)[0]["index"], 3);
    EXPECT_EQ(record.getWHShowMission(1)[2]["index"], 1);
    EXPECT_EQ(record.getWHMissionCollectCount(), 1);
    EXPECT_TRUE(record.isWHDailyPrizeCanShow());
    EXPECT_FALSE(record.getWHMissionIsGuide());
    EXPECT_EQ(record.getWHThemeTipShowData(false)["mission_type"], 22);
    EXPECT_EQ(record.getWHMissionMaxProgress(), 1);
    EXPECT_EQ(record.progressOf(record.getWHThemeTipShowData(true)), 0);
}

TEST_F(WelcomeBackTest, BothVersionsPayTwoMissionsAtOnceABoxAndTheDailyPrize) {
    // Both passes use one player, so each begins by switching the first version off. Without that,
    // the second pass would have both versions on.
    for (const std::string name : {"welcome_home", "welcome_home_v2"}) {
        SCOPED_TRACE(name);
        logIn({"activity off welcome_home", "activity on " + name,
               "set " + name + R"( {"guide": 2, "missions": {"m0": {"points": 3}, "m1": {"points": 10000}}})"});
        play(2);
        step("expect popup " + name + "_popup");
        // Both requests leave before any play(), so the second goes out without waiting for the
        // first one's result. Each mission still has to show its own prize, hence two taps on btn.
        WelcomeHome::sendCollectWelcomeHomeMission(0, 0);
        WelcomeHome::sendCollectWelcomeHomeMission(1, 0);
        tapEach({"btn", "btn"});
        step("expect ledger");
        EXPECT_EQ(record().getWHGuideIndex(), WelcomeHome::kFirstPrize);
        EXPECT_EQ(record().getWHBoxCanCollectCount(), 1);

        WelcomeHome::sendCollectWelcomeHomePrizeList(0);
        tapEach({"btn", "line1.btn"});
        // The first version has one more dialog to collect here than the second.
        if (record().isWHV1()) tapEach({"btn_collect"});
        tapEach({"btn"});
        EXPECT_FALSE(record().isWHDailyPrizeCanShow());
        EXPECT_EQ(record().getWHBoxCanCollectCount(), 0);
        step("expect ledger");
    }
}

// The other two activities are on from the start, so an empty screen after the guide is closed
// shows that they were held back for this login. The next login then opens the quest's own popup
// in place of the guide.
TEST_F(WelcomeBackTest, TheGuideHoldsBackTheLoginPopupsUntilItIsClosed) {
    logIn({"level 12", "activity on welcome_home", "activity on welcome_back_bundle", "activity on novice_fund"});
    play(2);
    step("expect popup welcome_home_guide");
    step("back");
    play(3);
    EXPECT_TRUE(popups().isFree());
    logIn();
    play(2);
    step("expect popup welcome_home_popup");
}

TEST_F(WelcomeBackTest, TheLobbyShowsTheDaysGiftBeforeOffersAndNews) {
    logIn({"on calendar", "on daily_prize", "level 40"});
    // 700000 seconds are a little over eight days, long enough for the calendar to count the
    // player as returning.
    order("clock 700000");
    logIn();
    welcome().quest.setWHGuideIndex(WelcomeHome::kGuideOver);  // it holds the offers back
    play(1);
    order("clock 86400");
    logIn();
    std::vector<std::string> seen;
    // Waits before each look, so that the next popup in the queue has time to open. HasFailure()
    // ends the loop when a step has failed, since a popup that will not close would otherwise keep
    // it running for ever.
    for (play(3); !popups().isFree() && !HasFailure(); play(3)) {
        for (const char* key : {"daily_prize_force", "welcome_back_bundle_popup", "welcome_back_new_functions_popup"})
            if (popups().getDialog(key)) seen.push_back(key);
        // A listed popup that outlived this step would be noted twice, so the exact list below
        // also proves that each one closes at the first try and does not come back. Other popups
        // in between are closed without being noted.
        step("back");
    }
    EXPECT_THAT(seen, testing::ElementsAre("daily_prize_force", "welcome_back_bundle_popup",
                                           "welcome_back_new_functions_popup"));
}

TEST_F(WelcomeBackTest, ABoughtItemWaitsOverARestart) {
    logIn({"activity on welcome_home_v2", R"(set welcome_home_v2 {"guide": 4, "gift_day": 0})"});
    step("popup welcome_home_v2_popup");
    tapEach({"btn_buy", "btn_pay", "btn_collect"});
    step("expect popup welcome_home_purchase");
    // Logs in again while the purchase is still uncollected. No step opens the popup after this,
    // so it has to come back by itself from what the server kept.
    logIn();
    // Read after the login, so that only the collecting counts towards the gain.
    const int64_t before = account().balance();
    tapEach({"btn_collect"});
    EXPECT_GT(account().balance(), before);
    EXPECT_FALSE(record()["commodity_disconnection"]);
    step("expect ledger");
}

TEST_F(WelcomeBackTest, AnItemBoughtInASlotIsCollectedThere) {
    logIn({"activity on welcome_home_v2",
           R"(set welcome_home_v2 {"guide": 4, "gift_day": 0, "coin_day": 0, "theme_coins_taken": 1})"});
    step("close popups");
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // Both numbers are taken before the purchase and inside the slot, since the offer's data may
    // change once it is bought. The gain must then match the promise to the coin.
    const int64_t before = account().balance(), promised = welcome().quest.getWHBuyData()["coins"].asInt();
    step("popup welcome_home_v2_popup");
    tapEach({"btn_buy", "btn_pay", "btn_collect"});
    step("expect popup welcome_home_purchase");
    tapEach({"btn_collect"});
    EXPECT_EQ(account().balance(), before + promised);
    step("expect ledger");
}

TEST_F(WelcomeBackTest, TheCalendarWelcomesOnlyWhoWasAway) {
    logIn({"on calendar"});
    EXPECT_FALSE(record().isWHAvailable());
    order("clock 700000");
    logIn();
    EXPECT_TRUE(welcome().isFirstRegressionLoginV2());
    // 700000 / 86400 is 8.1, and only whole days count.
    EXPECT_EQ(record()["without_login_day"], 8);

    const int64_t end = record().getWHEndTime();
    welcome().quest.setWHGuideIndex(WelcomeHome::kGuideOver);
    // Gives the guide's new step time to reach the server, as the login below has to read it back
    // from there.
    play(1);
    // Just under seven days of 86400 seconds, which are 604800.
    order("clock 600000");
    logIn();
    EXPECT_EQ(record().getWHEndTime(), end) << "the calendar's week has turned, his own has not";
    EXPECT_EQ(record().getWHGuideIndex(), WelcomeHome::kGuideOver);
}

// The purchase pays one part and the collect popup the other, so the balance is compared only
// after both.
TEST_F(WelcomeBackTest, ABundlePaysWhatItPromisesInTwoParts) {
    logIn({"on calendar"});
    order("clock 700000");
    logIn();
    welcome().quest.setWHGuideIndex(WelcomeHome::kGuideOver);
    step("popup welcome_back_bundle_popup");
    std::string promised = textOf("root.body.prize.items.icons.coin.count_label");
    // The label groups its digits, so a text such as 1,250,000 must become 1250000 before it can
    // equal the plain number below.
    std::erase(promised, ',');
    const int64_t before = account().balance();
    tapEach({"btn_buy", "btn_pay", "btn_collect"});
    step("expect popup welcome_back_bundle_collect_popup");
    // Contains compares whole texts: a label of 300 would not trip this check, only one that reads
    // exactly 30.
    EXPECT_THAT(shownTexts(), testing::Not(testing::Contains("30"))) << "the VIP points came with the purchase";
    EXPECT_EQ(activityCenter().getShownLeftTime("welcome_back_bundle"),
              activities::leftUntil(welcome().bundle.endTime()));
    tapEach({"btn_collect"});
    EXPECT_EQ(std::to_string(account().balance() - before), promised);
}

TEST_F(WelcomeBackTest, ASlotTellsOfTheClosestMissionAndOfAPrizeThatFallsDue) {
    logIn({"activity on welcome_home_v2",
           R"(set welcome_home_v2 {"guide": 4, "gift_day": 0, "coin_day": 0, "theme_coins_taken": 1})"});
    for (play(2); !popups().isFree() && !HasFailure(); play(2)) step("back");
    tap("theme_101");
    step("wait scene PlayScene");
    step("wait text \"Bet 3 times in any slot\" within 10");
    // The first tip has to be gone before the mission changes, so that the next text belongs to a
    // new tip.
    step("wait gone theme_a_tip within 10");
    order(R"(set welcome_home_v2.missions {"m0": {"points": 3}})");
    step("wait text \"Collect your reward here!\" within 15");
    play(1);
    tap("theme_a_tip.root.btn");
    play(2);
    step("expect popup welcome_home_v2_popup");
}

TEST_F(WelcomeBackTest, TheQuestOpensOnceForAMissionThatHasFallenDue) {
    logIn({"activity on welcome_home_v2",
           R"(set welcome_home_v2 {"guide": 2, "gift_day": 0, "coin_day": 0, "theme_coins_taken": 1})"});
    for (play(2); !popups().isFree() && !HasFailure(); play(2)) step("back");
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // One short of the three bets that the mission asks for, so the next spin completes it. The
    // second spin finds it still uncollected, and the quest must stay closed this time.
    order(R"(set welcome_home_v2.missions {"m0": {"points": 2}})");
    for (const bool opens : {true, false}) {
        order("slot lose");
        tap("btn_spin");
        play(6);
        EXPECT_EQ(popups().getDialog("welcome_home_v2_popup") != nullptr, opens);
        if (!opens) break;
        step("back");
        play(1);
    }
}

TEST_F(WelcomeBackTest, TheGuideDoesNotGoBackWhileTheServerHasNotHeardOfIt) {
    logIn({"activity on welcome_home"});
    // The server holds the guide's command back for 20, longer than the 12 played below, so it
    // still has the old step when the keep-alive goes out.
    order("late 20 welcome_home_guide");
    welcome().quest.setWHGuideIndex(WelcomeHome::kFirstMission);
    play(12);  // a keep-alive tells the old step
    EXPECT_EQ(record().getWHGuideIndex(), WelcomeHome::kFirstMission);
}

TEST_F(WelcomeBackTest, PointsBeyondTheLastBoxArePaidInCoins) {
    // With 80 points already in the boxes, the points of this one finished mission go past the
    // last box.
    logIn({"activity on welcome_home",
           R"(set welcome_home {"guide": 4, "boxes": {"points": 80}, "missions": {"m0": {"points": 3}}})"});
    WelcomeHome::sendCollectWelcomeHomeMission(0, 0);
    tapEach({"btn"});
    step("expect popup welcome_home_prize_convert");
    step("expect ledger");
}

TEST_F(WelcomeBackTest, TheBankGreetsHimOnceADayAndWhatIsNewOnce) {
    logIn({"on store", "level 30", "activity on welcome_back_moneybank", "activity on welcome_back_new_functions"});
    play(2);
    step("expect popup welcome_back_moneybank_popup");
    step("back");
    play(2);
    step("expect popup welcome_back_new_functions_popup");
    EXPECT_TRUE(shown("btn_play"));
    // A second login on the same day must show neither popup again.
    logIn();
    play(2);
    EXPECT_TRUE(popups().isFree());

    order("clock 86400");
    logIn();
    tapEach({"btn_open"});
    // The button closes the greeting and leaves another dialog in its place.
    EXPECT_FALSE(popups().getDialog("welcome_back_moneybank_popup"));
    EXPECT_FALSE(popups().isFree());
}

TEST_F(WelcomeBackTest, OutOfCoinsHeIsShownTheBundleAndHisDrops) {
    logIn({"activity on welcome_back_bundle", "activity on welcome_back_upgrade",
           R"(set welcome_upgrade {"coins": 5000, "next_drop": 0})"});
    // The group follows from the account's id: odd ids are in it, even ones are not.
    EXPECT_EQ(welcome().upgrade.is30304ABtest(), account().id() % 2 == 1);
    for (play(2); !popups().isFree() && !HasFailure(); play(2)) frontDialog()->hide();

    DialogControl::getInstance().outofcoins(false, {});
    play(2);
    step("expect popup welcome_back_bundle_popup");
    // Other offers may stand between the bundle and the drops. Four steps back are the limit, so a
    // missing promotion fails at the tap below and does not hang the test.
    for (int left = 4; left > 0 && !popups().getDialog("welcome_back_upgrade_promotion"); --left) {
        step("back");
        play(2);
    }
    tapEach({"btn_collect"});
    EXPECT_EQ(welcome().upgrade.getWelcomeUpgradeHeaderState(), WelcomeBackUpgrade::State::CountingDown);
    step("expect ledger");
}

TEST_F(WelcomeBackTest, NobodyIsRemindedOfDropsThatHaveEnded) {
    // The bundle is already bought in both passes, which leaves the level as the one difference:
    // 99 still gets the drops, 100 is past them. Both the login popup and the one for running out
    // of coins have to follow this rule.
    for (const int level : {100, 99}) {
        logIn({"level " + std::to_string(level), "activity on welcome_back_bundle",
               R"(set welcome_back_bundle {"bought": true})",
               R"(set welcome_upgrade {"coins": 5000, "next_drop": 0})"});
        play(3);
        EXPECT_EQ(popups().getDialog("welcome_back_upgrade_popup") != nullptr, level == 99);
        step("close popups");
        DialogControl::getInstance().outofcoins(false, {});
        play(2);
        EXPECT_EQ(popups().getDialog("welcome_back_upgrade_promotion") != nullptr, level == 99);
    }
}

TEST_F(WelcomeBackTest, SomeReturningPlayersAreSparedTheDaysHotActivity) {
    for (const int type : {1, 3}) {
        logIn({"comeback " + std::to_string(type), "activity on coin_bonanza hottoday=1"});
        play(2);
        // Pushed by hand, so that the level-up popup can be tested without playing up to a new
        // level.
        activities::pushEvent(EVENTNAMES::THEMECONTROL::THEMECONTROL_LEVELUP_ENDED);
        play(2);
        EXPECT_EQ(static_cast<bool>(popups().getDialog("coin_bonanza_levelup")), type == 1);
    }
}

TEST_F(WelcomeBackTest, TheAnniversaryGiftIsPaidOnce) {
    logIn({"on anniversary"});
    // About 365.7 days, just past a full year.
    order("clock 31600000");
    logIn();
    tapEach({"btn_collect", "btn_collect"});
    // Asks again for a gift that is already paid. No new dialog may open.
    welcome().anniversary.onCollectBirthdayGiftReal();
    play(2);
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");

    welcome().anniversary.onCollectBirthdayGift(
        json::parse(R"({"birthday_reward": {"zorlex_icon_reward_list": [{"new_icon_id": 125}, {"new_icon_id": 7}]}})"));
    // Icon 7 must head the held list although 125 was sent before it.
    EXPECT_EQ(welcome().anniversary.heldPrize()["zorlex_icon_reward_list"][0]["new_icon_id"], 7);
}

}
