/*
 * Plays purchases through a live game, from the order to the credit. An order goes to
 * PurchaseControl, a tap answers the practice store, the receipt leaves as new_pay, and the
 * player's balance grows once the result is collected or closed. Most tests script the server with
 * order(...) before the step that it is to disturb, let time pass with play(...), and then read
 * the requests with sent(...) and the books with account(). Orders that were paid but not booked
 * stay open at the practice store and outlive a login, which is what the tests on recovery build
 * on.
 */
#include "engine/platform/Device.h"
#include "engine/scene/Button.h"
#include "server/GameServer.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/FirebaseAnalytics.h"
#include "src/Common/LoginHook.h"
#include "src/Common/Prices.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Purchase/PracticeBilling.h"
#include "src/Controllers/Purchase/Products.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Purchase/PurchaseEvents.h"
#include "src/Controllers/Purchase/StoreWrapper.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Store/ChipsUseDialog.h"
#include "src/Model/JsonStore.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

namespace ravo {

namespace {

using testing::ElementsAre;

// Writes the tokens down in the order of the calls, with a space after each, so that a whole run
// compares as one string. Callbacks and revenue go through trackEvent too: their values are
// dropped, and only the name and the order count.
struct HeardAttribution : Adjust {
    std::string heard;
    void trackEvent(std::string_view token) override { heard.append(token).append(" "); }
    void trackCallback(std::string_view token, const Value&) override { trackEvent(token); }
    void trackRevenue(std::string_view token, double, std::string_view, const Value&) override { trackEvent(token); }
};

struct EuroBilling : PracticeBilling {
    // The same text for whatever product is asked, and different from the 4.99 that the test
    // passes in, so the result shows where a price came from.
    std::string price(const std::string&) const override { return "€4.49"; }
};

/// Two purchases are open there, and it gives no order ids.
struct NamelessBilling : PracticeBilling {
    // Answers before it returns, so a caller has both purchases as soon as the call is over.
    void unfinished(Function<void(const std::vector<Purchase>&)> found) override {
        found({{.product = "coins", .receipt = "1"}, {.product = "chips", .receipt = "2"}});
    }
    // Notes the product, as there is no order id to tell the two apart by.
    void finish(const Purchase& purchase) override { finished.push_back(purchase.product); }
    std::vector<std::string> finished;
};

struct PurchaseTest : LiveGame {
    // Each test starts logged in with the store on. A test that needs more calls logIn again.
    PurchaseTest() { logIn({"on store"}); }
    static PurchaseControl& purchases() { return PurchaseControl::getInstance(); }

    // Takes an order up to the server's answer. The first second lets the store's dialog open, the
    // tap pays or, with "btn_cancel", declines, and the last second lets the receipt go out and be
    // answered. Nothing is collected yet.
    void buy(PurchaseOrder order, const std::string& button = "btn_pay") {
        purchases().buy(std::move(order));
        play(1);
        tap(button);
        play(1);
    }
    // Needs btn_collect on show. The four seconds are for the booking and the flight of the coins.
    void collect() {
        tap("btn_collect");
        play(4);
    }
    /// The player's first, which was left open: it is credited once, and closed at the store.
    void expectOrderArrives() {
        // The order comes back by itself, after a login or a retry, so the test waits for the
        // button and not for a fixed time.
        step("wait node btn_collect within 20");
        play(1);
        collect();
        EXPECT_EQ(account()["purchases"]["count"], 1);
        EXPECT_TRUE(PracticeBilling::openOrders().empty());
        step("expect ledger");
    }
    static HeardAttribution& hearAttribution() {
        // The cast below holds only because the replacement comes first: from then on getInstance
        // answers with this listener.
        app().replace<HeardAttribution>();
        return static_cast<HeardAttribution&>(Adjust::getInstance());
    }
};

// Both callbacks are the same lambda, which notes whether the result dialog exists at that moment.
// False and then true means that one runs before the dialog is there and the other after.
TEST_F(PurchaseTest, TheCallbacksFrameTheResultAndTheReceiptNamesItsSource) {
    // The page and the coupon scene are set before the purchase, because the receipt picks them up
    // as fpage and f_coupon_scene.
    RecordControl::getInstance().setRecordFpageData(Value::map({{"from", 20108}}));
    RecordControl::getInstance().setCouponScene("inbox");
    std::vector<bool> resultShows;
    const auto look = [&] { resultShows.push_back(popups().getDialog("purchase_result")); };
    buy({.storeId = 15,
         .callback = look,
         .buy_no_dialog_callback = look,
         .buyTag = TAG_BUY_WHEEL,
         .optArgs = Value::map({{"index", 2}})});
    EXPECT_THAT(resultShows, ElementsAre(false, true));

    Value payload = sent("new_pay").at(0);
    // These two are not pinned here. The rest has to match as a whole, so an additional field
    // fails the test as much as a missing one.
    payload.erase("data");
    payload.erase("buy_status");
    EXPECT_EQ(payload, json::parse(R"({"index": 2, "cmd": "iab_verify", "item_id": 15, "count": 1, "fpage": 20108,
        "f_coupon_scene": "inbox", "where": "", "pay_tag": "wheel"})"));
    // The scene is used up by this receipt, so it cannot be credited with the next purchase.
    EXPECT_FALSE(RecordControl::getInstance().getCouponScene());
    EXPECT_EQ(account().balance(), 20'000) << "nothing is booked before the collect";

    // Closes the result without a tap on collect. The credit has to come all the same: 20,000 +
    // 180,000 = 200,000.
    popups().getDialog("purchase_result")->hide();
    play(2);
    EXPECT_EQ(account().balance(), 200'000) << "however the result closes";
    EXPECT_EQ(User::getInstance().vip_points, 50);
    step("expect ledger");
}

// The deal opens from the store, so two pages could claim the sale. The receipt has to name the
// one on which the price was tapped.
TEST_F(PurchaseTest, TheReceiptNamesThePageThatSoldIt) {
    step("popup store");
    play(1);
    tap("btn_deal");
    play(1);
    tap("btn_price");
    play(1);
    tap("btn_pay");
    play(1);
    EXPECT_EQ(sent("new_pay").at(0)["fpid"], "deal");
    collect();
    // Once the deal is gone the record falls back to the page beneath it, which the next check
    // relies on.
    ASSERT_FALSE(popups().getDialog("deal"));
    EXPECT_EQ(RecordControl::getInstance().getRecordFpidData(), "store") << "it shows again";
}

// Three attempts on one popup: cancelled, rejected and paid. A cancelled one sends no receipt, so
// two are counted at the end.
TEST_F(PurchaseTest, WhatIsPaidForIsForSaleAgainOnlyWhenItWasNotBooked) {
    logIn({"activity on halloween_pass", "level 20"});
    step("popup halloween_pass_popup");
    // Looks the button up anew on each call, and needs it on show.
    const auto isForSale = [&] { return dynamic_cast<Button*>(shown("btn_buy"))->enabled(); };
    const auto pay = [&](const std::string& button) {
        tap("btn_buy");
        play(1);
        tap(button);
        play(1);
    };
    pay("btn_cancel");
    tap("btn");
    play(1);
    EXPECT_TRUE(isForSale());

    // Status 1 is a final no, which puts the item back on sale. Status 100, used further down,
    // leaves the order open instead.
    order("store status 1");
    pay("btn_pay");
    tap("btn");
    play(1);
    EXPECT_TRUE(isForSale()) << "the server has rejected it";

    pay("btn_pay");
    EXPECT_FALSE(isForSale());
    // Set before the tap, so that the answer to the collect is what waits. The checks come 0.5 and
    // 18.5 seconds after the tap, both ahead of the answer.
    order("delay 20");
    tap("btn_collect");
    for (const double seconds : {0.5, 18.0}) {  // the coins still fly; the time-out is over
        play(seconds);
        EXPECT_FALSE(isForSale()) << seconds;
    }
    // Applies to the requests from here on. The answer already under way still needs its 20
    // seconds, which the 25 cover.
    order("delay 0");
    play(25);
    // The popup is opened afresh, to show that the pass is owned and not merely that its old
    // button is disabled.
    step("close popups");
    step("popup halloween_pass_popup");
    EXPECT_FALSE(showsText("$9.99"));
    EXPECT_EQ(sent("new_pay").size(), 2u);
}

// The purchase is paid but not collected when the player logs in again. While its collect is
// unanswered the popup is built new, and it has to know of the open purchase to keep the button
// disabled.
TEST_F(PurchaseTest, WhatTheLoginBringsAgainIsNotForSaleBeforeItIsBooked) {
    logIn({"activity on halloween_pass", "level 20"});
    step("popup halloween_pass_popup");
    tap("btn_buy");
    play(1);
    tap("btn_pay");
    play(1);
    logIn();
    step("wait node btn_collect");
    order("delay 20");
    tap("btn_collect");
    step("popup halloween_pass_popup");
    EXPECT_FALSE(dynamic_cast<Button*>(shown("btn_buy"))->enabled());
    order("delay 0");
    play(25);
    step("expect ledger");
}

TEST_F(PurchaseTest, AReplayedOrderDoesNotRunTheCallbacksOfACancelledOne) {
    // The first order stays open, so the store still holds a purchase of the product that is
    // cancelled next.
    order("store status 100");
    buy({.storeId = 17});
    tap("btn");
    bool ran = false;
    // Same product, so matching a replay by its product alone would run this callback.
    buy({.storeId = 17, .callback = [&] { ran = true; }}, "btn_cancel");
    step("wait node btn_collect");
    EXPECT_FALSE(ran);
}

// The number of the attempt travels as count, while the revenue events may be heard once for all
// five sends.
TEST_F(PurchaseTest, AnUnansweredReceiptIsSentFiveTimesAndItsRevenueCountsOnce) {
    const HeardAttribution& attribution = hearAttribution();
    // Each of these is spent by one receipt, hence one for every send that is expected.
    for (int send = 0; send < 5; ++send) order("late 100 new_pay");
    buy({.storeId = 17});
    // About 16 seconds after the payment the wait dialog has given way to the message, but the
    // sending goes on behind it.
    play(15);
    EXPECT_TRUE(showsText("Your purchase is kept"));
    EXPECT_FALSE(popups().getDialog("purchase_wait"));
    // Longer than the 100 seconds of delay, so late answers come in while the events are still
    // being recorded.
    play(160);
    std::vector<int64_t> counts;
    for (const Value& payload : sent("new_pay")) counts.push_back(payload["count"].asInt());
    EXPECT_THAT(counts, ElementsAre(1, 2, 3, 4, 5));
    EXPECT_EQ(attribution.heard,
              "and_buy_tap and_first_purchase and_purchase other_revenue and_item_17 "
              "and_new_item_17 and_total_purchase ");
}

TEST_F(PurchaseTest, AStrayReplyToTheLastPurchaseDoesNotStopTheResendsOfTheNext) {
    buy({.storeId = 17});
    collect();
    // The real answer is 100 seconds away, so only a resend can bring the collect button within
    // 16.
    order("late 100 new_pay");
    buy({.storeId = 15});
    // A reply to some other order. If it were taken for the open one, the resends would end and
    // the wait below would fail.
    order(R"(push new_pay {"status": 0, "p_identify": 1, "order_id": "finished"})");
    step("wait node btn_collect within 16");
}

TEST_F(PurchaseTest, APurchaseIsNotLateBecauseOfTheLast) {
    buy({.storeId = 17});
    collect();
    // Since the first payment: 1 + 4 seconds for the purchase and its collect, 8.5 here, then 1
    // before and 2 after the second payment. That is past 15, while the second receipt is only 2
    // seconds old and its answer is due after 5.
    play(8.5);
    order("late 5 new_pay");
    buy({.storeId = 15});
    play(1);  // 15 seconds after the first receipt
    EXPECT_TRUE(popups().getDialog("purchase_wait"));
    EXPECT_FALSE(showsText("Your purchase is kept"));
}

// Four receipts are the first one and three more from asking the store. The rounds after that add
// none, and the order stays open for a later login.
TEST_F(PurchaseTest, AFailedValidationAsksTheStoreThreeTimesAndKeepsTheOrder) {
    order("store status 100");
    buy({.storeId = 17});
    for (int query = 0; query < 5; ++query) {
        // A scripted status is used up by one receipt, so each round sets it again.
        order("store status 100");
        play(10.5);
    }
    EXPECT_EQ(sent("new_pay").size(), 4u);
    EXPECT_EQ(PracticeBilling::openOrders().size(), 1u);
}

TEST_F(PurchaseTest, ReportsBeforeTheLobbyWaitAndGoLastFirst) {
    // Holds the receipts back, as during a login that has not reached the lobby.
    User::getInstance().setIsReady(false);
    buy({.storeId = 17});
    buy({.storeId = 15});
    EXPECT_TRUE(sent("new_pay").empty());
    User::getInstance().setIsReady(true);
    // Two calls in a row still make two receipts in all, and item 15, which was bought last, goes
    // first.
    purchases().recoverPurchase();
    purchases().recoverPurchase();
    play(1);
    ASSERT_EQ(sent("new_pay").size(), 2u);
    EXPECT_EQ(sent("new_pay")[0]["item_id"], 15);

    // Neither was collected: the next login brings one, and its collect the other.
    logIn();
    for (int purchase = 0; purchase < 2; ++purchase) {
        step("wait node btn_collect");
        play(1);
        collect();
        // 50 points for item 15 and 20 for item 17. The login already tells 70, and collecting the
        // older purchase must not put its lower total back.
        EXPECT_EQ(User::getInstance().vip_points, 70) << "the login's total, not that of the older purchase";
    }
    // 20,000 at the start, 180,000 for item 15 and 60,000 for item 17.
    EXPECT_EQ(account().balance(), 260'000);
    step("expect ledger");
}

TEST_F(PurchaseTest, AnOpenOrderStaysWhatWasBoughtWhateverElseIsTappedAtItsPrice) {
    // The offer grants as many chips as the index in the request, so the chips at the end show
    // whether the order kept its arguments.
    gameServer().commands().shop().addOffer(777, [](server::Request& request, server::Sale& sale) {
        sale.type = "activity";
        sale.chips = request.data["index"].asInt();
    });
    // Priced like item 17, so the price alone cannot tell which of the two an open order was for.
    const int pass = server::offerItem(777, 1.99);
    order("store status 100");
    buy({.storeId = pass, .optArgs = Value::map({{"index", 4}})});
    tap("btn");
    buy({.storeId = 17}, "btn_cancel");
    // Fails the retry too, so the order is still open for the login below.
    order("store status 100");
    play(10);
    EXPECT_EQ(sent("new_pay").at(1)["item_id"], pass);

    buy({.storeId = 17}, "btn_cancel");
    logIn();
    step("wait node btn_collect");
    play(1);
    collect();
    // The index of 4 has survived two cancelled purchases and a login.
    EXPECT_EQ(User::getInstance().getChips(), 4);
    step("expect ledger");
    EXPECT_TRUE(PracticeBilling::openOrders().empty());

    // With the old order closed, the price stands for item 17 again.
    buy({.storeId = 17});
    EXPECT_EQ(sent("new_pay").back()["item_id"], 17);
}

/// Two players share a device. The first one's order is open in each way that it can be.
TEST_F(PurchaseTest, AnOpenOrderWaitsForItsBuyer) {
    const struct {
        const char* event;
        std::vector<std::string> orders;
        bool paysLate;  ///< his payment is reported when the other one plays already
    } cases[] = {{"no answer comes", {"late 100 new_pay"}, false},
                 {"the validation fails", {"store status 100"}, false},
                 {"the payment is late", {}, true}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.event);
        step("account new");
        const int64_t buyer = User::getInstance().user_id;
        const std::string credential = loadCredentialFromCache();
        for (const std::string& text : each.orders) order(text);
        if (each.paysLate) {
            purchases().buy({.storeId = 17});
            // Puts the order straight among the store's open ones instead of tapping pay. The
            // store then holds a payment that the game has not heard of.
            JsonStore("spinindex.db")
                .set("practice_orders", Value::map({{"open", Value::map({{"practice-late", getProductId(17)}})}}));
        } else {
            buy({.storeId = 17});
        }

        // He signs in as somebody else without leaving the game.
        const auto signInAs = [&](const std::string& credential) {
            // Both sign-ins of a case use the same UUID, so the credential is what brings the
            // buyer back. The UUID differs from case to case.
            saveCredentialToCache(credential);
            state().UUID = each.event;
            loginHook().reLogin();
            play(8);
            step("wait scene LobbyScene");
        };
        // Counted before the switch, so a receipt sent under the other player shows as a
        // difference.
        const size_t sentBefore = sent("new_pay").size();
        signInAs("");
        ASSERT_NE(User::getInstance().user_id, buyer);
        step("close popups");
        play(20);
        // The order has to be held back by the running game and, after this, by one that knows
        // only what was stored.
        step("restart");
        step("login");
        play(20);
        EXPECT_EQ(sent("new_pay").size(), sentBefore);
        // This is the other player's account, which must not have gained the purchase.
        EXPECT_FALSE(account()["purchases"].has("count"));

        signInAs(credential);
        ASSERT_EQ(User::getInstance().user_id, buyer);
        expectOrderArrives();
    }
}

/// Going over to an account elsewhere begins with a new login, which keeps the game that he has played.
TEST_F(PurchaseTest, AnOpenOrderArrivesWhenItsBuyerConnectsHisGame) {
    // The first two faults leave a paid order open before the new login. The third slows the login
    // down, so that the payment falls into it.
    for (const char* fault : {"late 100 new_pay", "store status 100", "late 5 check_android_login"}) {
        SCOPED_TRACE(fault);
        step("account new");
        step("sign-in practice");
        const int64_t buyer = User::getInstance().user_id;
        order(fault);
        purchases().buy({.storeId = 17});
        play(1);
        // True for "late 5 check_android_login" only, as the other two do not end in "_login".
        const bool paysMeanwhile = std::string_view(fault).ends_with("_login");
        if (!paysMeanwhile) tap("btn_pay");
        play(1);
        LoginControl::getInstance().accounts().loginPlatform(ACCOUNT_PLATFORM::GOOGLE);
        play(1);
        tap("btn2");
        play(1);
        // A second or two into a login that is answered after 5, so the payment arrives between
        // two sessions.
        if (paysMeanwhile) tap("btn_pay");
        play(10);
        step("wait scene LobbyScene");
        // Connecting keeps the user id. Without that the order would belong to somebody else and
        // the check below would mean nothing.
        ASSERT_EQ(User::getInstance().user_id, buyer);
        EXPECT_FALSE(LoginControl::getInstance().accounts().isGuest());
        expectOrderArrives();
    }
}

/// It was stored as its product alone.
TEST_F(PurchaseTest, AnOpenOrderOfAnOlderVersionStillArrives) {
    JsonStore("spinindex.db")
        .set("practice_orders", Value::map({{"open", Value::map({{"practice-old-1", getProductId(17)}})}}));
    // Nothing was bought in this session, so the item has to be found from the stored product id.
    purchases().restorePurchase();
    step("wait node btn_collect within 5");
    play(1);
    collect();
    step("expect ledger");
    EXPECT_TRUE(PracticeBilling::openOrders().empty());
}

// Sent past PurchaseControl, to pair a receipt for item 17 with item 1. The server has to refuse
// it and book nothing.
TEST_F(PurchaseTest, TheServerRejectsAnItemThatIsNotTheReceiptsProduct) {
    const Value receipt = Value::map({{"practice", 1}, {"order", "a"}, {"product", getProductId(17)}});
    potp().send("new_pay", Value::map({{"data", json::write(receipt)}, {"item_id", 1}}));
    play(1);
    EXPECT_TRUE(showsText("could not be verified"));
    EXPECT_FALSE(account()["purchases"]);
}

TEST_F(PurchaseTest, AFeatureSellsAnItemAndHearsItsCollectOnce) {
    server::Shop& shop = gameServer().commands().shop();
    shop.addOffer(777, [](server::Request& request, server::Sale& sale) {
        sale.type = "activity";
        // With slot 3 and index 4 this gives 10 * 3 + 4 = 34, so both values have to arrive.
        sale.chips = 10 * sale.slot + request.data["index"].asInt();
    });
    std::vector<double> prices;
    shop.listeners.push_back([&](server::Request&, server::Sale& sale, Value&) { prices.push_back(sale.price); });
    buy({.storeId = server::offerItem(777, 12.99, 3), .optArgs = Value::map({{"index", 4}})});
    collect();
    // The same collect once more. The listener must not hear a second price, and the chips must
    // stay at 34.
    purchases().sendCollectStore(sent("collect_store").at(0));
    play(1);
    EXPECT_THAT(prices, ElementsAre(12.99));
    EXPECT_EQ(User::getInstance().getChips(), 34);
    step("expect ledger");
}

TEST_F(PurchaseTest, ChipsAreSpentAfterThePlayerHasAgreed) {
    logIn({"chips 50"});
    // Found by the "type" that playFunc sends below. A player with fewer than 20 chips is refused.
    gameServer().commands().shop().chipSpends["toll"] = [](server::Request& request) {
        return request.pay(20, server::Money::Chips) ? Value::map() : request.refuse("too few");
    };
    int declined = 0;
    const ChipsUseCalls calls{.playFunc =
                                  [] {
                                      purchases().sendConsumeChips(Value::map({{"type", "toll"}}));
                                  },
                              .closeFunc = [&] { ++declined; }};
    // Declines first and then agrees. From 50 chips, 30 are left only if exactly one of the two
    // rounds has spent 20.
    for (const char* button : {"btn_close", "btn_use"}) {
        popups().popupDialogDirectly("chips_use", PopupData(Value::map({{"chips_count", 20}})).with(calls));
        play(1);
        tap(button);
        play(1);
    }
    EXPECT_EQ(declined, 1);
    EXPECT_EQ(User::getInstance().getChips(), 30);
}

TEST_F(PurchaseTest, EachBuildReportsItsOwnRevenueEvents) {
    // On iOS a price also picks a band (2.99 gives 2, 19.99 gives 6), and a purchase_count of 3
    // reports the second purchase along with the third. The same field adds nothing on Amazon.
    const struct {
        Platform platform;
        const char* reply;
        const char* tokens;
    } cases[] = {
        {Platform::Ios, R"({"last_purchase": 2.99, "item_id": 16})", "ios_price_band_2 ios_revenue "},
        {Platform::Ios, R"({"last_purchase": 19.99, "item_id": 7, "purchase_count": 3})",
         "ios_price_band_6 ios_revenue ios_item_7 ios_second_purchase ios_third_purchase "},
        {Platform::Android, R"({"last_purchase": 2.99, "item_id": 16})", "other_revenue and_new_item_16 "},
        {Platform::Amazon, R"({"last_purchase": 1.99, "item_id": 17, "purchase_count": 2})", "amazon_revenue "},
    };
    HeardAttribution& attribution = hearAttribution();
    for (const auto& each : cases) {
        attribution.heard.clear();
        app().device().setPlatform(each.platform);
        PurchaseEvents::revenue(json::parse(each.reply));
        EXPECT_EQ(attribution.heard, each.tokens);
    }
}

TEST_F(PurchaseTest, AStoreWithoutOrderIdsHasEachPurchaseClosed) {
    auto nameless = std::make_unique<NamelessBilling>();
    // Taken before the move. The object keeps its address when the services take it over, so the
    // reference stays good while they hold it.
    const NamelessBilling& billing = *nameless;
    app().device().services().billing = std::move(nameless);
    std::vector<std::string> orders;
    StoreWrapper store([&](const Payment& payment) { orders.push_back(payment.orderId); });
    orders.clear();  // of the start, where this build asks then
    store.reportUnfinished();
    // finish gets an order id and nothing else, so the ids that were reported have to close both
    // purchases, one after the other.
    for (const std::string& order : orders) store.finish(order);
    EXPECT_THAT(billing.finished, ElementsAre("coins", "chips"));
}

// The Mac shows the game's own text, Android takes the store's text whole, and iOS puts the
// store's currency before the game's amount.
TEST_F(PurchaseTest, PhonesShowThePriceOfTheirStore) {
    app().device().services().billing = std::make_unique<EuroBilling>();
    app().device().setPlatform(Platform::Mac);
    EXPECT_EQ(convertPriceNew(4.99), "$4.99");
    app().device().setPlatform(Platform::Android);
    EXPECT_EQ(convertPriceNew(4.99), "€4.49");
    app().device().setPlatform(Platform::Ios);
    EXPECT_EQ(convertPriceNew(4.99), "€4.99") << "only the currency is the store's";
}

TEST_F(PurchaseTest, ProductIdsAndPriceTexts) {
    const std::string prefix(PURCHASE_ITEM_PREFIX);
    EXPECT_EQ(getStoreIdByItemIdStr(prefix + "499"), 15);
    // An id that is not built from the prefix still answers with an item.
    EXPECT_EQ(getStoreIdByItemIdStr("short"), 17);
    EXPECT_EQ(getPlayPointsIdByItemIdStr(prefix + "points2"), 1451);
    // 20000.99 is mapped to another product, while 10000.99 passes through unchanged.
    EXPECT_EQ(adjustIdWithNewPay(prefix + "20000.99").id, prefix + "099");
    EXPECT_EQ(adjustIdWithNewPay(prefix + "10000.99").id, prefix + "10000.99");
    // The prefix is what stands before the number, so a text without a number has no result.
    EXPECT_EQ(getSubPrice("HK$38.00")->prefix, "HK$");
    EXPECT_FALSE(getSubPrice("free"));
}

}

}
