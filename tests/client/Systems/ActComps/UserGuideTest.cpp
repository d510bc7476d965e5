/*
 * Checks the offers made to new and returning players: level funds, the coin bonanza, cumulative
 * purchases, the new player's slot and the starter booster. The fund arithmetic is tested on plain
 * Fund objects; the rest runs in a logged-in game, where the clock is moved to an offer's edge and
 * the popup that follows is expected. Logging in again within a test keeps the account, which is
 * how "once" is proved.
 */
#include "server/Account.h"
#include "server/GameServer.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

struct UserGuideTest : LiveGame {
    static ActivityComponent_UserGuide& guide() { return activity<ActivityComponent_UserGuide>(); }
    // The seconds are added to the current server time, so a test passes a distance and not a
    // date.
    void jump(int64_t seconds) {
        step("server clock " + std::to_string(seconds));
        play(3);
    }
    void closePopups() {
        // Plays before each look, since popups come up with a delay. HasFailure() ends the loop
        // when a "back" step fails; without it, a popup that stays open would keep it going
        // forever.
        for (play(2); !popups().isFree() && !HasFailure(); play(2)) step("back");
    }
};

TEST(UserGuideFund, CountsByItsTracks) {
    const Fund two(Fund::Kind::Novice, json::parse(R"({"version": 3, "novice_pay": 1,
        "novice_reward": [[10, 1, 10, 1], [20, 2, 20, 0], [30, 4, 40, 0]], "novice_reward_pay": [[0, 0, 0, 0]]})"));
    // Level 15 lies halfway between the steps at 10 and 20, hence 50. Above the last step the
    // value stops at 100, and below the first it turns negative, by the same measure: (5 - 10) /
    // 10.
    EXPECT_EQ(two.progress(15), 50);
    EXPECT_EQ(two.progress(35), 100);
    EXPECT_EQ(two.progress(5), -50);
    // Level 25 has reached the steps at 10 and 20, and both still owe something.
    EXPECT_EQ(two.uncollectedCount(25), 2);
    EXPECT_EQ(two.firstStepToShow(25), 1) << "its paid reward is still owed";
    // Both tracks are added up: 1 + 2 + 4 and 10 + 20 + 40.
    EXPECT_EQ(two.allCoins(false), 77);

    const Fund one(Fund::Kind::Novice, json::parse(R"({"novice_reward": [[10, 1, 1], [20, 2, 1], [30, 4, 0]]})"));
    // With three numbers a row has one track. Steps 1 and 2 are collected and step 3 needs level
    // 30, so at 25 the page stays at 2.
    EXPECT_EQ(one.firstStepToShow(25), 2);
    EXPECT_EQ(one.uncollectedCoins(), 4);
    EXPECT_EQ(one.allCoins(false), 7);

    const Fund sameLevel(Fund::Kind::Veteran, json::parse(R"({"veteran_reward": [[10, 1, 1, 1], [10, 1, 1, 1]]})"));
    // Two steps at one level leave no span to divide by, yet the result must stay finite.
    EXPECT_EQ(sameLevel.progress(9), -100);
    EXPECT_FALSE(sameLevel.isAllCollected());
    // A fund without steps does not count as collected.
    EXPECT_FALSE(Fund(Fund::Kind::Veteran).isAllCollected());
}

TEST_F(UserGuideTest, TheNoviceFundOpensInItsLastDayAndHourAndIsOfferedOnceMoreAtItsEnd) {
    logIn({"level 12", "activity on novice_fund"});
    closePopups();
    // Just under a day and just under an hour. Each jump is the time left now minus the time that
    // should remain.
    for (const int64_t left : {86'000, 3'000}) {
        jump(guide().noviceFund.fund().leftTime() - left);
        step("expect popup novice_fund_popup");
        closePopups();
    }
    // Uses up what the last round left, so the fund is over.
    jump(3'000);
    step("expect popup novice_fund_buy_popup");
    EXPECT_FALSE(guide().canShowNoviceFund());
}

TEST_F(UserGuideTest, AFundThatIsBoughtAtTheLastChanceOpensItsPage) {
    logIn({"on store", "level 12", "activity on novice_fund"});
    closePopups();
    jump(guide().noviceFund.fund().leftTime());
    step("expect popup novice_fund_buy_popup");
    for (const char* button : {"btn_buy", "btn_pay", "btn_collect"}) {
        step(std::string("wait node ") + button);
        play(1);
        tap(button);
    }
    step("wait node line2.btn");
    step("expect popup novice_fund_popup");
}

TEST_F(UserGuideTest, AnUnboughtVeteranFundShowsItsEndAndPaysNoPaidReward) {
    logIn({"level 100", "activity on veteran_fund"});
    closePopups();
    const int64_t before = account().balance();
    // Nothing may be paid for either request, although the first, for step 1, does go out.
    guide().veteranFund.sendReward(1, true);
    guide().veteranFund.sendReward(2);
    play(2);
    EXPECT_EQ(account().balance(), before);
    EXPECT_EQ(sent("collect_veteran_fund_reward").at(0)["index"], 1);
    closePopups();
    jump(3 * 86'400);
    step("expect popup veteran_fund_popup");
    EXPECT_FALSE(guide().canShowVeteranFund());
}

TEST_F(UserGuideTest, ACollectWhoseReplyIsLostIsPaidOnce) {
    logIn({"level 12", "activity on newuser_fund"});
    // Worked out before the collect, as the balance after exactly one payment; a repeat at login
    // would exceed it.
    const int64_t afterOne = account().balance() + guide().noviceFund.fund().step(1).coins;
    order("cut after novice_fund_reward");
    guide().noviceFund.sendReward();
    play(1);
    logIn();
    EXPECT_TRUE(guide().noviceFund.fund().step(1).isCollected);
    EXPECT_EQ(account().balance(), afterOne);
    step("expect ledger");
}

TEST_F(UserGuideTest, APurchaseUnlocksATierOfBothOffers) {
    logIn({"on cumulative_purchase", "activity on coin_bonanza", "set cumulative_purchase.points 400"});
    step("popup coin_bonanza_popup");
    for (const char* button : {"line1.btn", "btn_pay", "btn_collect"}) {
        tap(button);
        play(4);
    }
    EXPECT_EQ(guide().coinBonanza.getCoinBonanzaIndex(), 1);
    EXPECT_EQ(guide().cumulativePurchase.showCumulativePurchaseSpine(), 4);
    tap("line1.btn");
    play(3);
    EXPECT_EQ(guide().coinBonanza.getCoinBonanzaIndex(), 2);

    // The win popup must come back after a fresh login, until its prize is collected.
    step("back");
    play(2);
    step("expect popup cumulative_purchase_win");
    logIn();
    play(2);
    step("expect popup cumulative_purchase_win");
    tap("btn_collect");
    play(3);
    EXPECT_EQ(guide().cumulativePurchase.isCumulativePurchaseDisconnect(), std::nullopt);
    EXPECT_FALSE(guide().cumulativePurchase.isCumulativePurchaseEnd());
}

TEST_F(UserGuideTest, WhatIsSpentBeyondTheLastTierIsToldToo) {
    logIn({"on cumulative_purchase", "set cumulative_purchase.points 4900"});
    step("buy 17");
    for (const char* button : {"btn_pay", "btn_collect"}) {
        play(2);
        tap(button);
    }
    play(2);
    // The total is not held at 50.
    EXPECT_GT(guide().cumulativePurchase.getCumulativePurchaseTotal(), 50);
}

TEST_F(UserGuideTest, TheOneTrackFundWarnsOfItsLastDayAndTellsItsEndOnce) {
    logIn({"level 12", "activity on newuser_fund"});
    order("clock 200000");
    logIn();
    play(2);
    step("expect popup newuser_fund_final_popup");
    closePopups();

    jump(guide().noviceFund.fund().leftTime());
    step("expect popup newuser_fund_popup");
    step("back");
    play(2);
    step("expect popup newuser_fund_timeup_popup");

    for (const bool isFirstLogin : {true, false}) {
        logIn();
        play(2);
        EXPECT_EQ(static_cast<bool>(popups().getDialog("newuser_fund_over_popup")), isFirstLogin);
    }
}

TEST_F(UserGuideTest, HisSlotIsPointedOutOnceADay) {
    // The same account logs in twice, and only the first login may show the popup.
    for (const bool isFirstLogin : {true, false}) {
        logIn({"on new_user_theme", "level 5"});
        play(2);
        EXPECT_EQ(static_cast<bool>(popups().getDialog("new_user_theme_ac")), isFirstLogin);
    }
}

TEST_F(UserGuideTest, TheStarterBoosterComesOnce) {
    logIn({"on newuser_booster", "level 5"});
    play(2);
    tap("btn_collect");
    play(2);
    EXPECT_EQ(sent("collect_new_user_booster").size(), 1u);
    // The server's record and the client's own countdown are checked separately.
    EXPECT_GT(account()["double_xp_end"].asNumber(), gameServer().now() + 3'500) << "his spins earn double";
    EXPECT_GT(StoreControl::getInstance().getXpBoosterLeftTime(), 3'500);
    logIn();
    play(2);
    EXPECT_FALSE(popups().getDialog("newuser_booster"));
}

}
