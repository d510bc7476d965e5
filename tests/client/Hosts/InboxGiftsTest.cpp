/*
 * Checks the gifts that wait in the inbox: prizes left over from offers that have ended, wheels
 * that were put off, free games and coupons. Orders plant a result in a server record, a login or
 * a later update turns it into a line of GiftControl's list, and a tap on the line asks the server
 * to pay. The tests watch the number of lines, the balance and the popups that open. Several of
 * them delay or refuse the answer, since a line leaves the list before its payment is confirmed.
 */
#include "server/Account.h"
#include "server/GameServer.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Coupon/CouponPage.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

namespace ravo {

struct InboxGiftsTest : CommandWalk {
    static size_t giftCount() { return GiftControl::getInstance().inboxLines().size(); }
    // Builds the order that leaves one unpaid result of 700 coins in a record. For "store_blast"
    // and 23030 it reads: set store_blast {"waiting": [{"prize": {"coins": 700}, "shown":
    // {"segment": 0, "aid": 23030}}]}.
    static std::string withResultWaiting(const std::string& record, int activityId = 0) {
        return "set " + record + R"( {"waiting": [{"prize": {"coins": 700}, "shown": {"segment": 0, "aid": )" +
               std::to_string(activityId) + "}}]}";
    }

    // A default argument is evaluated where the function is called, so Caller::current() stands
    // for the test's own call and not for this helper. That is why collectFirstGift passes its
    // caller on.
    void press(const std::string& path, Caller caller = Caller::current()) {
        tap(path, caller);
        play(3);
    }
    // Leaves the inbox open, so a test can go on to press the next line without opening it again.
    void collectFirstGift(Caller caller = Caller::current()) {
        press("inbox.root.btn", caller);
        press("line1.btn", caller);
    }
};

TEST_F(InboxGiftsTest, APrizeThatOutlastedItsOfferIsPaidOnce) {
    for (const char* record : {"zorlex_ferris", "zorlex_matrix", "texas_party", "pinball_madness", "rising_offer",
                               "select_pack", "buy_one_get_two_free", "new_two_choose_one_deal", "purchase_blast",
                               "store_blast_deluxe_atw", "atw_coin_boost_offer"}) {
        SCOPED_TRACE(record);
        logIn({"on inbox", withResultWaiting(record)});
        play(2);
        const int64_t before = account().balance();
        collectFirstGift();
        press("root.btn");
        // Asks a second time for the gift that has just been paid. Its id is the record's name
        // with "_left_over" behind it, such as texas_party_left_over, and the balance must still
        // show 700 and not 1400.
        GiftControl::collectGift(std::string(record) + "_left_over");
        play(2);
        EXPECT_EQ(account().balance() - before, 700);
        EXPECT_EQ(giftCount(), 0u);
        step("expect ledger");
    }
}

TEST_F(InboxGiftsTest, WhatAnActivityStillOwesHasItsNameAndPicture) {
    logIn({"on inbox"});
    for (const ActivityConfigEntry& activity : ActivityRegistry::getInstance().entries()) {
        const Value gift =
            Value::map({{"gift_id", "left"}, {"gift_type", 1}, {"source", activity.name}, {"activity", activity.id()}});
        GiftControl::getInstance().takeGiftList(Value::map({{"gift_list", Value::list({gift})}}));
        const PlainLine line = GiftControl::getInstance().inboxLines().at(0);
        EXPECT_EQ(line.text.text(), activity.title());
        EXPECT_TRUE(line.look);
    }
}

TEST_F(InboxGiftsTest, OffersThatShareARecordKeepTheirNames) {
    logIn({"on inbox", "activity on one_plus_one_free_v2", R"(set c_21084 {"bought": true})"});
    order("activity off one_plus_one_free_v2");
    step("server clock 0");
    play(2);
    // An assertion that ends the test, because the next line reads element 0 and an empty list has
    // none.
    ASSERT_EQ(giftCount(), 1u);
    EXPECT_EQ(GiftControl::getInstance().inboxLines()[0].text.text(), "Buy 1, Get 1 Free");
}

TEST_F(InboxGiftsTest, WhatIsBeingPaidLeavesTheListUntilItFails) {
    logIn({"on inbox", withResultWaiting("texas_party"), withResultWaiting("rising_offer"),
           withResultWaiting("zorlex_matrix")});
    play(2);
    // Given before each of the two taps, so that both requests are open at once. The list goes
    // from three lines to two and then to one while nothing has been paid yet.
    order("late 12 collect_gift_coin");
    collectFirstGift();
    order("late 12 collect_gift_coin");
    press("line1.btn");
    EXPECT_EQ(giftCount(), 1u) << "two wait for their answers";
    // With the inbox switched off the third request is refused at once. Its line leaves the list
    // and comes back, so the count is one again while the other two still wait.
    order("off inbox");
    press("line1.btn");
    EXPECT_EQ(giftCount(), 1u) << "refused";
    // Long enough for both late answers to arrive before the ledger is compared.
    play(12);
    step("close popups");
    step("expect ledger");
}

TEST_F(InboxGiftsTest, APrizeStaysWithItsOfferWhileThatRuns) {
    logIn({"on inbox", "activity on zorlex_matrix", withResultWaiting("zorlex_matrix")});
    // While the offer runs, its result is the offer's own to show. A line in the inbox as well
    // would offer the same prize twice.
    EXPECT_EQ(giftCount(), 0u);
    order("activity off zorlex_matrix");
    step("server clock 0");
    play(2);
    EXPECT_EQ(giftCount(), 1u);
}

TEST_F(InboxGiftsTest, ARisingOffersPrizeFromTheInboxIsNotOfferedAgainAfterAPurchase) {
    logIn({"on store", "on inbox", "activity on rising_offer", R"(set rising_offer {"step": 1})"});
    play(2);
    step("popup rising_offer_popup");
    press("btn_buy");
    press("btn_pay");
    press("btn_collect");
    play(4);
    ASSERT_TRUE(popups().getDialog("rising_offer_prize_popup"));
    order("activity off rising_offer");
    step("server clock 0");
    // Collects the prize by its id while its popup is still open, so the client holds a prize that
    // the server has already paid.
    GiftControl::collectGift("rising_offer_left_over");
    play(2);
    // Closes what is still open, one popup for each press of back. The limit of four keeps a popup
    // that will not close from hanging the test.
    for (int i = 0; i < 4 && !popups().isFree(); ++i) {
        step("back");
        play(4);
    }
    // An unrelated purchase gives the client an occasion to bring up waiting prizes; the rising
    // offer's must be gone by then.
    step("buy 15");
    play(1);
    press("btn_pay");
    press("btn_collect");
    play(4);
    EXPECT_FALSE(popups().getDialog("rising_offer_prize_popup"));
    step("expect ledger");
}

// The popup depends on the activity id stored with the result and not on the record alone:
// store_blast with 23030 has to open store_blast3_wheel. Closing the wheel after the login leaves
// the prize unpaid, and the inbox line opens the same wheel again.
TEST_F(InboxGiftsTest, EachWheelThatWasPutOffOpensInTheSkinThatWonIt) {
    const struct {
        const char* record;
        int activityId;
        const char* popup;
    } wheels[] = {{"store_blast", 23030, "store_blast3_wheel"},
                  {"store_blast_deluxe", 22208, "store_blast_deluxe_byd_wheel"},
                  {"purchase_blast_deluxe", 20420, "stamp_purchase_blast_deluxe_res"},
                  {"purchase_blast_deluxe_byd", 23016, "purchase_blast_deluxe_atw_res"}};
    for (const auto& wheel : wheels) {
        SCOPED_TRACE(wheel.popup);
        logIn({"on inbox", withResultWaiting(wheel.record, wheel.activityId)});
        play(2);
        press("btn_close");
        collectFirstGift();
        ASSERT_TRUE(popups().getDialog(wheel.popup));
        press("btn_spin");
        press("btn_collect");
        press("root.btn");
        EXPECT_EQ(giftCount(), 0u);
        step("expect ledger");
    }
}

TEST_F(InboxGiftsTest, ACoinRushThatWasPutAsideOpens) {
    logIn({"on inbox"});
    // The order comes after the login, so the running client has to learn of it; the balance is
    // read after that and before the collecting.
    order(R"(set coin_rush {"inbox": 700})");
    step("server clock 0");
    play(2);
    const int64_t before = account().balance();
    collectFirstGift();
    press("btn_collect");
    press("root.btn");
    EXPECT_EQ(account().balance() - before, 700);
    step("expect ledger");
}

TEST_F(InboxGiftsTest, AFreeGamesAnswerThatComesLateCallsNobodyOutOfHisSlot) {
    logIn({"on inbox free_game_gifts", R"(set free_game_gift {"theme": 102, "count": 5})"});
    play(2);
    // The gift is for slot 102, but the player walks into 101 while the answer is still under way.
    // When it comes he has to stay where he is.
    order("late 10 collect_gift_coin");
    collectFirstGift();
    tap("theme_101");
    step("wait node btn_spin");
    play(10);
    EXPECT_EQ(themeCtl()->getThemeId(), 101);
}

TEST_F(InboxGiftsTest, FreeGamesStayInTheInboxWhileTheirSlotHasOthersLeft) {
    // Slot 102 has a round of its own, with one of ten free games left. The gift's five games
    // cannot start on top of it, so the first tap leads into the old round and leaves the line in
    // the list.
    logIn({"on inbox free_game_gifts", R"(set free_game_gift {"theme": 102, "count": 5})",
           R"(set rounds {"102": {"bet": 100, "free_spins": 1, "free_spin_total": 10, "total_win": 700}})"});
    play(2);
    collectFirstGift();
    step("wait text \"IN 10 FREE GAMES\"");
    EXPECT_EQ(giftCount(), 1u);
    press("slot_dialog.root.btn");
    // Time for the last free game and its closing screens, after which the slot is free for the
    // gift.
    play(15);
    tap("btn_lobby");
    step("wait scene LobbyScene");
    play(2);
    collectFirstGift();
    step("wait text \"5 FREE GAMES\"");
    EXPECT_EQ(giftCount(), 0u);
}

TEST_F(InboxGiftsTest, CouponsWithoutACardAreListed) {
    logIn({"on store", "activity on 20023", "activity on 21031", "activity on 21034"});
    // Each of the three activities fills a different ratio, so the three values also show that
    // none is read from another's coupon.
    const auto& ratios = activity<ActivityComponent_Coupon>();
    EXPECT_EQ(couponInboxLines().size(), 3u);
    EXPECT_EQ(ratios.getActivityCouponPercent(), 40);
    EXPECT_EQ(ratios.getActivityCareStoreCouponPercent(), 80);
    EXPECT_EQ(ratios.getActivityCareBankCouponPercent(), 60);
}

TEST_F(InboxGiftsTest, TheCommandsSurviveABadLine) {
    // A row names the command, the orders that prepare the server and the call that sends it. The
    // collect needs a result that is really waiting, and names gift_id as its field.
    walkCommands({
        {"get_gift_list", {"on inbox"}, [] { GiftControl::getInstance().getGiftList(); }},
        {"collect_gift_coin",
         {"on inbox", withResultWaiting("texas_party")},
         [] { GiftControl::collectGift("texas_party_left_over"); },
         {"gift_id"}},
    });
}

}
