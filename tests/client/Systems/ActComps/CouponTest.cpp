/*
 * Checks coupons from the ratios in a server record to the coins that arrive on the account.
 * ActivityComponent_Coupon keeps the ratios, CouponController holds and activates the coupons,
 * StoreControl shows the raised amounts and starts the purchase, and the server's account tells
 * what was really paid. Most tests activate a coupon, read the amount shown, pay and compare the
 * balance. Reading an amount before or after activation decides whether it includes the raise, so
 * that order matters throughout.
 */
#include "server/GameServer.h"
#include "server/features/catalogue/CouponBook.h"
#include "src/Common/LoginHook.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct CouponTest : LiveGame {
    static ActivityComponent_Coupon& ratios() { return activity<ActivityComponent_Coupon>(); }
    static CouponController& coupons() { return CouponController::getInstance(); }
    // Feeds the ratios as a keep-alive would, with no server round trip, so the effect can be read
    // on the next line.
    static void take(std::string_view reply) { ratios().setData(json::parse(reply), FROM::KEEP_ALIVE); }

    void payAndCollect() {
        play(1);
        tap("btn_pay");
        play(3);
        step("back");
        play(8);
    }

    /// Returns the coins that the store has shown.
    int64_t payWithCoupon() {
        // The coupon is activated before the pack is read, so the returned coins include the raise
        // if a coupon was there to activate. Without one the same steps buy the pack at its plain
        // amount.
        coupons().activateCoupon("store");
        play(1);
        const Value pack = StoreControl::getInstance().getPurchaseItems()[0];
        StoreControl::getInstance().startPurchase(pack["item_id"].asInt());
        play(1);
        tap("btn_pay");
        play(2);
        step("close popups");
        return pack["coins"].asInt();
    }
};

TEST_F(CouponTest, RatiosAreKeptAsEachRecordDemands) {
    logIn();
    EXPECT_EQ(ratios().getActivityStoreCouponPercent(true), 0);
    take(R"({"festival_store_coupon": {"ratio": 125}, "festival_bank_coupon": {"ratio": 30},
             "general_coupon": {"ratio": 40}})");
    // With true the ratio comes back as a factor: 125 percent gives 1 + 1.25 = 2.25, cut to 2.2.
    // Without a record the result is 0 and not 1, as the check before shows.
    EXPECT_DOUBLE_EQ(ratios().getActivityStoreCouponPercent(true), 2.2) << "cut, not rounded";
    EXPECT_EQ(ratios().getActivityCouponPercent(), 40);

    // An empty store record clears its ratio to 0, but an empty bank record leaves the 30 in
    // place. The festival_coupon record then takes over from the general one, and the plain number
    // 40 gives way to a map.
    take(R"({"festival_store_coupon": {}, "festival_bank_coupon": {},
             "festival_coupon": {"store_ratio": 20, "chip_ratio": 10}})");
    EXPECT_EQ(ratios().getActivityStoreCouponPercent(), 0);
    EXPECT_EQ(ratios().getActivityBankCouponPercent(), 30);
    EXPECT_EQ(ratios().getActivityCouponPercent()["store_ratio"], 20);
    EXPECT_EQ(ratios().getActivityStoreChipCouponPercent().value().chips, 10);

    // The index counts whether it arrives as text or as a number. Index 3 is still shown, 4 is
    // past the end.
    take(R"({"new_user_coupon_activity_43022": {"coupon_index": "3"}})");
    EXPECT_TRUE(ratios().needToShowBeginnerCoupon());
    take(R"({"new_user_coupon_activity_43022": {"coupon_index": 4}})");
    EXPECT_FALSE(ratios().needToShowBeginnerCoupon());
    EXPECT_FALSE(ratios().needPopupBeginnerCoupon()) << "the login had no index to move from";
}

TEST_F(CouponTest, WonEmeraldCouponsAreCountedAtTheLogin) {
    logIn({"on store", "activity on emerald_coupon", R"(set coupons.won {"coupon_emerald":2})"});
    // Three are listed: the two that were won and the one that the activity gives. The count below
    // covers only the won ones.
    EXPECT_EQ(coupons().getCouponList()["emerald"].size(), 3u);
    EXPECT_EQ(ratios().getBefore20050CouponNum(), 2);
}

TEST_F(CouponTest, EachKindPaysWhatTheStoreHasShownAndIsThenGone) {
    // Set anew after each login. The goods functions capture this variable by reference, so they
    // read the current store each time and see amounts change once a coupon is active.
    const StoreControl* store = nullptr;
    const struct {
        const char *activity, *kind, *field;
        server::Money money;
        std::function<Value()> goods;
    } cases[] = {
        {"store_coupon", "store", "coins", server::Money::Coins, [&] { return store->getPurchaseItems()[1]; }},
        {"emerald_coupon", "emerald", "chips", server::Money::Chips, [&] { return store->getChipsItemsInfo()[0][1]; }},
        {"money_bank_coupon", "piggy", "coins", server::Money::Coins, [&] { return store->getPiggyPurchaseData(); }},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.kind);
        logIn({"on store", std::string("activity on ") + row.activity});
        store = &StoreControl::getInstance();
        const int64_t plain = row.goods()[row.field].asInt();
        const int64_t before = account().balance(row.money);
        coupons().activateCoupon(row.kind);
        // These coupons raise by half, so 1000 becomes 1500. The account must later grow by the
        // same figure.
        EXPECT_EQ(row.goods()[row.field], plain * 3 / 2);
        play(1);
        StoreControl::getInstance().startPurchase(row.goods()["item_id"].asInt());
        payAndCollect();
        EXPECT_EQ(account().balance(row.money) - before, plain * 3 / 2);
        EXPECT_FALSE(coupons().isCouponExist(row.kind));
        step("expect ledger");
    }
}

TEST_F(CouponTest, ItStaysForWhatItRaisesWhenHeBuysSomethingElseFirst) {
    logIn({"on store", "activity on store_coupon"});
    const StoreControl& store = StoreControl::getInstance();
    coupons().activateCoupon("store");
    play(1);
    // Both are read with the coupon active, so the pack's coins already hold the raise that has to
    // survive the two other purchases.
    const Value deal = store.getStorePromotionInfo(), pack = store.getPurchaseItems()[1];
    ASSERT_TRUE(deal["item_id"]);
    for (const Value& other : {store.getChipsItemsInfo()[0][1], deal}) {
        StoreControl::getInstance().startPurchase(other["item_id"].asInt());
        payAndCollect();
        step("close popups");
    }
    EXPECT_EQ(store.getPurchaseItems()[1]["coins"], pack["coins"]);
    const int64_t before = account().balance();
    StoreControl::getInstance().startPurchase(pack["item_id"].asInt());
    payAndCollect();
    EXPECT_EQ(account().balance() - before, pack["coins"].asInt());
    EXPECT_FALSE(coupons().isCouponExist("store"));
}

TEST_F(CouponTest, AnOpenOrderUsesItUpUnlessItIsRejected) {
    logIn({"on store", "activity on store_coupon"});
    const int64_t before = account().balance();
    // A rejected order gives the coupon back, so it can still be redeemed.
    order("store status 1");
    payWithCoupon();
    EXPECT_TRUE(coupons().isCouponExist("store"));
    step("expect text REDEEM");

    // This order stays open instead. The coupon counts as used although no coins have arrived, or
    // it could raise a second purchase as well.
    order("store status 100");
    int64_t promised = payWithCoupon();
    EXPECT_FALSE(coupons().isCouponExist("store"));
    step("expect no text REDEEM");
    // No coupon is left to activate, so this adds the plain amount. Both orders are paid in the
    // end, and the sum has to match what was shown each time.
    promised += payWithCoupon();
    play(12);  // the first order is verified after all
    step("close popups");
    EXPECT_EQ(account().balance() - before, promised);
    step("expect ledger");
}

TEST_F(CouponTest, OfTwoThatAreAlikeAnOpenOrderUsesUpOne) {
    logIn({"on store", R"(set coupons.won {"coupon_store":2})"});
    const int64_t plain = StoreControl::getInstance().getPurchaseItems()[0]["coins"].asInt();
    const int64_t before = account().balance();
    order("store status 100");
    payWithCoupon();
    EXPECT_EQ(coupons().usableCoupons("store").size(), 1u);
    payWithCoupon();
    EXPECT_EQ(coupons().usableCoupons("store").size(), 0u);
    play(12);
    step("close popups");
    // A won coupon raises by a quarter, so two packs of 1000 bring 2 * 1000 * 5 / 4 = 2500.
    EXPECT_EQ(account().balance() - before, 2 * plain * 5 / 4);
    step("expect ledger");
}

TEST_F(CouponTest, APurchaseThatALoginBringsAgainUsesUpOne) {
    logIn({"on store", R"(set coupons.won {"coupon_store":2})"});
    coupons().activateCoupon("store");
    play(1);
    StoreControl::getInstance().startPurchase(StoreControl::getInstance().getPurchaseItems()[0]["item_id"].asInt());
    play(1);
    // The payment's answer is held back, so the client logs in again with the purchase still open.
    // The second login brings the same purchase once more, and still only one of the two coupons
    // may go.
    order("late 100 new_pay");
    tap("btn_pay");
    play(1);
    logIn();
    step("wait node btn_collect");
    loginHook().reLogin();  // as after a break over midnight
    play(3);
    step("wait node btn_collect");
    play(1);
    tap("btn_collect");
    play(8);
    EXPECT_EQ(coupons().usableCoupons("store").size(), 1u);
    step("expect ledger");
}

TEST_F(CouponTest, AnOpenBankFollowsTheEndOfItsCoupon) {
    for (const auto& [activity, kind] :
         {std::pair{"money_bank_coupon", "piggy"}, {"chips_bank_coupon", "chips_bank"}}) {
        SCOPED_TRACE(activity);
        logIn({"on store", std::string("activity on ") + activity + " for 3600"});
        coupons().activateCoupon(kind);
        play(1);
        const auto namesCoupon = [this] { return showsText("COUPON +") || showsText("With your coupon"); };
        EXPECT_TRUE(namesCoupon());
        // Ends the coupon, which was ordered for 3600 seconds. The dialog is not reopened, so it
        // has to drop the text by itself.
        step("server clock 3600");
        play(12);
        EXPECT_FALSE(namesCoupon());
    }
}

TEST_F(CouponTest, ACouponThatHeDoesNotHoldDoesNothing) {
    logIn({"on store", "activity on money_bank_coupon"});
    coupons().activateCoupon("store", Value::map({{"ctype", 5}}));
    play(1);
    EXPECT_TRUE(popups().isFree());

    const Value pack = StoreControl::getInstance().getPurchaseItems()[0];
    const int64_t before = account().balance();
    const Value bankCoupon = Value::map({{"coupon_id", coupons().getCouponCidByType("piggy", {})}});
    // Sends a piggy bank coupon along with a store pack. The pack pays its plain amount and the
    // coupon remains, since it does not raise this kind of goods.
    PurchaseControl::getInstance().buy({.storeId = pack["item_id"].asInt(), .optArgs = bankCoupon});
    payAndCollect();
    EXPECT_EQ(account().balance() - before, pack["coins"].asInt());
    EXPECT_TRUE(coupons().isCouponExist("piggy"));
}

TEST_F(CouponTest, TheCardOfEachCouponUsesItOrListsIt) {
    logIn();
    std::vector<std::string> cards, orders{"on store", "level 15"};
    for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries()) {
        // Only activities for which the server's coupon book has ratios take part, so a new coupon
        // activity is tested without a change here.
        if (server::CouponBook::ratios(entry.name).empty()) continue;
        cards.push_back(entry.name);
        orders.push_back("activity on " + entry.name);
    }
    logIn(orders);
    for (const std::string& card : cards) {
        SCOPED_TRACE(card);
        step("close popups");
        step("card " + card);
        tap("card_" + card + ".btn");
        play(1);
        // A card may use its coupon at once, and then the dialog has to mention it. Otherwise it
        // has to open a list with something to redeem.
        if (coupons().getActiveCouponId())
            EXPECT_TRUE(showsText("COUPON +") || showsText("With your coupon")) << "raises an amount without a word";
        else
            EXPECT_TRUE(shown("btn_redeem") || shown("line2.btn"));
        // Gives up the active coupon so that the next card starts without one.
        coupons().finishPurchase(Value(coupons().getActiveCouponId()));
    }
}

TEST_F(CouponTest, TheNextBeginnerCouponComesInTheLobbyAfterAPurchaseOutsideTheStore) {
    logIn({"on store", "activity on beginner_coupon"});
    play(3);
    ratios().setBeginnerCouponFlag(false);
    // Marks one coupon as used in the present run of the activity, identified by its start. The
    // index thus moves on after the login, which is what makes the popup due.
    order(R"(set coupons.used.71 {"count":1,"run":)" +
          std::to_string(gameServer().calendar().find("beginner_coupon")->start) + "}");
    step("server clock 0");
    play(1);
    ASSERT_TRUE(ratios().needPopupBeginnerCoupon());
    step("buy 17");
    payAndCollect();
    EXPECT_TRUE(showsText("Beginner coupon 2 of 3"));
    EXPECT_FALSE(ratios().needPopupBeginnerCoupon());
}

}
}
