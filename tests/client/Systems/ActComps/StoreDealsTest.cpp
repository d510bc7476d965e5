/*
 * Plays the store's deal chains, token train, check-ins, blind boxes, coin boosters and blasts as
 * a player would: log in with orders that set the server's records, press nodes, let time pass,
 * then look at the popups, the components' getters and the account. Every test begins with
 * logIn(), some once per loop round. Where a state is awkward to reach by pressing, a test feeds a
 * record straight into a component and reads what came of it. Waits matter throughout: a check
 * made before its animation or popup has had its seconds sees the earlier state.
 */
#include "engine/platform/Device.h"
#include "server/Account.h"
#include "server/GameServer.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Systems/ActComps/BlastDeluxe/ActivityComponent_BlastDeluxe.h"
#include "src/Systems/ActComps/BlindBox/ActivityComponent_BlindBox.h"
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"
#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"
#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

// The accessors look the component up at each call, so no test keeps a reference to one across a
// second logIn().
struct StoreDealsTest : LiveGame {
    static ActivityComponent_EndlessDeal& deals() { return activity<ActivityComponent_EndlessDeal>(); }
    static ActivityComponent_EndlessTrain& train() { return activity<ActivityComponent_EndlessTrain>(); }
    static ActivityComponent_HourPromotion& checkIns() { return activity<ActivityComponent_HourPromotion>(); }
    static ActivityComponent_BlindBox& boxes() { return activity<ActivityComponent_BlindBox>(); }
    static ActivityComponent_CBO& boosters() { return activity<ActivityComponent_CBO>(); }
    static ActivityComponent_BlastDeluxe& blasts() { return activity<ActivityComponent_BlastDeluxe>(); }

    static bool isOpen(std::string_view key) { return popups().getDialog(key) != nullptr; }
    // The default argument is evaluated at the call, and the helpers hand it on, so tap() receives
    // the test's own place instead of this helper's. The 2.5 seconds let the pressed dialog react
    // before the next check.
    void press(const std::string& path, Caller caller = Caller::current()) {
        tap(path, caller);
        play(2.5);
    }
    // A prize dialog that does not ask is no failure here: the tap is skipped and the four seconds
    // pass all the same. Tests therefore have to check for themselves that something was paid.
    void takePrize(Caller caller = Caller::current()) {
        if (shown("node_prize")) tap("root.btn", caller);  // only a prize of other items still asks
        play(4);
    }
    void spinAndCollect(Caller caller = Caller::current()) {
        press("btn_spin", caller);
        press("btn_collect", caller);
        takePrize(caller);
    }
    /// From the practice sheet to the end of the purchase's result.
    void payAndCollect(Caller caller = Caller::current()) {
        play(1);
        press("btn_pay", caller);
        // Tapped without press()'s wait, because the six seconds below stand in for it; they have
        // to cover whatever the purchase opens next.
        tap("btn_collect", caller);
        play(6);
    }

    // One wheel prize still owed, 700 coins at segment 0. It is the tail of a "set store_blast "
    // order, so it must stay valid JSON on its own.
    static constexpr const char* kWheelWaits =
        R"({"waiting": [{"prize": {"coins": 700}, "shown": {"segment": 0, "aid": 20040}}]})";
};

// ---- Endless chains ----

TEST_F(StoreDealsTest, APlainStepIsPaidWhileADeluxeChainRuns) {
    // Both chains run at once, and the collect call below names neither, so this covers the choice
    // between them as well as the payment.
    logIn({"activity on endless_deal_deluxe", R"(set endless_deal_deluxe {"step": 1})", "activity on endless_deal",
           R"(set endless_deal {"step": 2})"});
    const int64_t before = account().balance();
    deals().sendCollectEndlessDeal();
    play(2);
    EXPECT_EQ(deals().getEndlessPromotionChestResult().size(), 1u);
    EXPECT_EQ(deals().getEndlessPromotionLastTotalPrizeConfig()["coins"], account().balance() - before);
    takePrize();
    // The chest result lasts only until its prize has been taken.
    EXPECT_FALSE(deals().getEndlessPromotionChestResult());
    step("expect ledger");
}

TEST_F(StoreDealsTest, WhatWaitsBehindTheLastStepCanBeReached) {
    // The record stands at step 7 with 3 stars, one more waiting and star prize 2 taken. The offer
    // has to stay enabled while anything is owed: it still is after btn_star, and goes only once
    // the prize behind line1.btn has been taken.
    logIn({"activity on endless_deluxe_common",
           R"(set endless_deluxe_common {"step": 7, "stars": 3, "star_waiting": 1, "star_prizes": {"2": true}})"});
    step("close popups");
    const auto isOffered = [] { return activityCenter().getActivityEnableByID("endless_deluxe_common"); };
    step("card endless_deluxe_common");
    tap("card_endless_deluxe_common.btn");
    play(1);
    press("btn_star");
    EXPECT_TRUE(isOffered());
    press("line1.btn");
    takePrize();
    EXPECT_TRUE(showsText("You have taken them all"));
    EXPECT_FALSE(isOffered());
    step("expect ledger");
}

TEST_F(StoreDealsTest, TheLastStepShowsWhatItBroughtAlsoAtAHigherLevel) {
    logIn({"activity on endless_deal", R"(set endless_deal {"step": 2})"});
    deals().sendCollectEndlessDeal();
    play(2);
    const Value brought = deals().getEndlessPromotionLastTotalPrizeConfig();
    takePrize();
    // The level changes between the collect and the relogin, so a reward worked out afresh for
    // level 60 could differ from the one that was brought. The prize list has to repeat the
    // latter.
    order("level 60");
    step("relogin");
    EXPECT_EQ(deals().getEndlessPromotionData()["prize_list"][0]["reward_info"], brought);
}

TEST_F(StoreDealsTest, ABoughtStepIsCollectedThoughItsRecordIsNotStored) {
    logIn({"activity on endless_deal", R"(set endless_deal {"step": 1})"});
    play(2);
    step("popup endless_deal_popup");
    // The same button serves three times: at step 1 it opens the payment, after that it collects
    // the bought step, which moves the record to 2, and then it collects the step that follows.
    tap("line2.btn");
    payAndCollect();
    press("line2.btn");
    takePrize();
    EXPECT_EQ(account()["endless_deal"]["step"], 2);
    press("line2.btn");
    takePrize();
    step("expect ledger");

    // A store reply is handed to the component directly, with no purchase behind it.
    // afterCollectCommonReward() has to bring purchase_flag from 1 back to 0, and the label is
    // read only after 1.1 seconds.
    const Value purchase = json::parse(R"({"endless_promotion": {"purchase_flag": 1}})");
    deals().onCollectStore(purchase);
    deals().afterCollectCommonReward();
    EXPECT_EQ(deals().getEndlessPromotionData()["purchase_flag"], 0);
    play(1.1);
    EXPECT_EQ(textOf("line2.btn.label"), "COLLECT");
}

TEST_F(StoreDealsTest, TheTrainShowsTokensAndKeepsItsStagesEntryByEntry) {
    logIn();
    // An empty reward is filled with tokens equal to its progress: progress 3 becomes
    // {"train_token": 3}. Progress 0 keeps its empty reward, and the entry without a reward field
    // is left alone.
    train().setData(json::parse(R"({"endless_train": {"stage_prize": [{"point": 100, "collect": 0}, {"point": 300}],
        "reward_info": [{"progress": 0, "reward": {}}, {"progress": 3, "reward": {}}, {"progress": 4}]}})"),
                    FROM::KEEP_ALIVE);
    EXPECT_EQ(train().getEndlessTrainData()["reward_info"],
              json::parse(R"([{"progress": 0, "reward": {}}, {"progress": 3, "reward": {"train_token": 3}},
                              {"progress": 4}])"));
    // This later record has one stage and no points. Merged entry by entry, it keeps the points
    // 100 and 300 and only marks the first stage, which the collected list reports as 1, counting
    // from one.
    train().setData(json::parse(R"({"endless_train": {"stage_prize": [{"collect": 1}]}})"), FROM::KEEP_ALIVE);
    EXPECT_EQ(train().getEndlessTrainStagePrizeCfg(), Value::list({100, 300}));
    EXPECT_EQ(train().getEndlessTrainStagePrizeCollected(), Value::list({1}));
}

// ---- Check-ins ----

TEST_F(StoreDealsTest, BothCheckInsComeUpInTurnAndShareOneReminder) {
    logIn({R"(set paid_pay_to_sign_in {"end": 9999999999})", R"(set paid_four_hours_to_check_in {"end": 9999999999})"});
    // The order of the keys is part of the test: the second popup may come only after the first
    // one's prize has been taken.
    for (const char* key : {"pay_to_sign_in_prize", "four_hours_to_check_in_prize"}) {
        play(2);
        EXPECT_TRUE(isOpen(key));
        press("btn_collect");
        takePrize();
    }
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");

    // prizeGetTime() is compared with notification delays, so it is a span from now, not a
    // timestamp; 36000 seconds are ten hours on top. It is read before the game goes to the
    // background, and the tolerance of 2 covers the time in between.
    const auto tenOClock = static_cast<double>(checkIns().dailySign.prizeGetTime() + 36000);
    step("background");
    std::vector<double> delays;
    for (const Notification& each : app().device().notifications()) {
        // With both check-ins running, the reminder of neither may carry this title; the two
        // "DAILY SUPPLY" ones, ten hours apart, serve for both.
        EXPECT_NE(each.title, "DAILY TREATS");
        if (each.title == "DAILY SUPPLY") delays.push_back(each.delay);
    }
    ASSERT_EQ(delays.size(), 2u);
    EXPECT_NEAR(delays[0], tenOClock, 2);
    EXPECT_EQ(delays[1], delays[0] + 36000);
}

TEST_F(StoreDealsTest, TheLastPaidDayOfACheckInPromisesNoTomorrow) {
    // The end lies 1800057600 - 1799971200 = 86400 seconds after signed_on, exactly one day, so no
    // paid day is left to remind of.
    logIn({R"(set paid_pay_to_sign_in {"end": 1800057600, "signed_on": 1799971200, "signed_days": 3})"});
    play(2);
    step("popup pay_to_sign_in_popup");
    EXPECT_TRUE(showsText("last day"));
    step("background");
    EXPECT_EQ(std::ranges::count(app().device().notifications(), "DAILY TREATS", &Notification::title), 0);
}

TEST_F(StoreDealsTest, AFinishedCheckInIsListedOnItsLastDayOnly) {
    logIn();
    // Keeps a finished record and returns the ids the lobby would list. The predicate answers
    // false for each id, so it holds none of them back.
    const auto lobbyAds = [](int64_t today_ts) {
        const Value record = Value::map({{"activity_id", 20093},
                                         {"is_active", 1},
                                         {"prize_index", 7},
                                         {"today_ts", today_ts},
                                         {"active_end_ts", serverSeconds() + 500}});
        checkIns().hourPromotion.keep(record);
        std::vector<int> ids;
        checkIns().addAdvertiseNotConfigButShowHourPromotion([](int) { return false; }, ids);
        return ids;
    };
    EXPECT_FALSE(checkIns().hourPromotion.canPlay(""));
    // Only today_ts differs between the two calls: at the current second the id is listed, one
    // second earlier it is not, although active_end_ts is 500 seconds ahead both times.
    EXPECT_EQ(lobbyAds(serverSeconds()), std::vector{20093});
    EXPECT_TRUE(lobbyAds(serverSeconds() - 1).empty());
}

// ---- Blind boxes ----

TEST_F(StoreDealsTest, ASpinThatLeavesLittleOffersABox) {
    logIn({"activity on blind_box_promotion"});
    play(2);
    EXPECT_FALSE(shown("box_mark"));
    // The balance is cut to 900 before the slot is entered, and the spin is ordered to lose before
    // btn_spin is tapped, so a win cannot lift the balance again.
    order("slot coins 900");
    tap("theme_101");
    step("wait node btn_spin");
    play(2);
    order("slot lose");
    tap("btn_spin");
    // The box opens after a spin whose length is not fixed here, hence a wait with a limit in
    // place of a plain play().
    step("wait node choice2 within 20");
    play(1);
    EXPECT_TRUE(shown("box_mark"));
    press("choice2");
    tap("btn_buy");
    payAndCollect();
    ASSERT_TRUE(isOpen("blind_box_promotion_collect_popup"));
    press("btn_collect");
    takePrize();
    EXPECT_FALSE(boxes().isBlindBoxPromotionAvailable());
    EXPECT_FALSE(shown("box_mark"));
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");
}

TEST_F(StoreDealsTest, WhatIsPaidForAfterTheOffersEndShowsItsPrizeAtOnce) {
    const std::pair<std::string, std::vector<std::string>> offers[] = {
        {"halloween_box_promotion", {"choice2", "btn_buy"}}, {"new_year_combination_promotion", {"line1.btn"}}};
    for (const auto& [offer, buttons] : offers) {
        SCOPED_TRACE(offer);
        logIn({"activity on " + offer + " for 3600"});
        step("popup " + offer + "_popup");
        for (const std::string& button : buttons) press(button);
        // The offer runs for 3600 seconds and the clock moves on by as much while the payment
        // sheet is open. The purchase began in time and is paid late, and its prize must still
        // open.
        step("server clock 3600");
        payAndCollect();
        EXPECT_TRUE(isOpen(offer + "_collect_popup"));
        press("btn_collect");
        takePrize();
        step("expect ledger");
    }
}

TEST_F(StoreDealsTest, TheLastPackageOpensTheChestAlsoAfterTheOffersEnd) {
    // Index 4 means four packages are gone, so the one left is the fifth line.
    logIn({"activity on coin_booster_offer for 3600", R"(set coin_booster_offer {"index": 4})"});
    step("popup coin_booster_offer_popup");
    press("line5.btn");
    step("server clock 3600");
    payAndCollect();
    if (shown("btn_ok")) press("btn_ok");  // a new VIP tier
    // Read after the payment, so that the gain below comes from the chest and not from the
    // package.
    const int64_t before = account().balance();
    press("btn_chest");
    takePrize();
    EXPECT_GT(account().balance(), before);
    step("expect ledger");
}

TEST_F(StoreDealsTest, TheMarkChangesOnceAtEachEdge) {
    logIn();
    const auto offer = [](int64_t left) {
        boxes().setBlindBoxPromotionData(
            Value::map({{"collect_flag", 0}, {"is_random_triggered", 1}, {"end_ts", serverSeconds() + left}}));
    };
    boxes().setBlindBoxPromotionStoreInfo(Value::map());
    // The seconds left decide the mark: shown at 6001, hidden at 6000, back at 1200, gone at 0.
    // Each step of the list crosses one edge.
    for (const auto& [left, shows] : {std::pair{6001, true}, {6000, false}, {1200, true}, {0, false}}) {
        SCOPED_TRACE(left);
        offer(left);
        EXPECT_EQ(boxes().isBlindBoxPromotionShowSpine(), shows);
        // Reading the state uses it up: the first call after a crossing gives 1, the next gives 0.
        // A second reader would miss the change.
        EXPECT_EQ(boxes().getBlindBoxPromotionState(), 1);
        EXPECT_EQ(boxes().getBlindBoxPromotionState(), 0);
    }
    boxes().setBlindBoxPromotionData(Value::map({{"is_random_triggered", 1}, {"end_ts", serverSeconds() + 99}}));
    EXPECT_FALSE(boxes().isBlindBoxPromotionAvailable()) << "without a collect flag it counts as bought";

    // One refresh due in 5 seconds is followed by a record with 0. Over twenty seconds the two
    // must lead to a single request, not one per record or per frame.
    boxes().setBlindBoxPromotionData(Value::map({{"refresh_end_ts", serverSeconds() + 5}}));
    boxes().setBlindBoxPromotionData(Value::map({{"refresh_end_ts", 0}}));
    play(20);
    EXPECT_EQ(sent("refresh_blind_box").size(), 1u);
}

TEST_F(StoreDealsTest, TwoBoughtBoxesOpenOnceEachAndCallBackOnce) {
    logIn();
    const Value bought = Value::map({{"collect_flag", 1}, {"purchase_count", 0}});
    boxes().setData(Value::map({{"blind_box_promotion", bought}, {"blind_box_activity", bought}}), FROM::COLLECT_STORE);
    // Expects two popups, one behind the other: something is open before each "back", and nothing
    // after the second.
    const auto closeTwo = [this] {
        for (int i = 0; i < 2; ++i) {
            play(1.5);
            EXPECT_FALSE(popups().isFree());
            step("back");
        }
        play(1.5);
        EXPECT_TRUE(popups().isFree());
    };
    boxes().afterCollectCommonReward();
    closeTwo();
    int calls = 0;
    // Both boxes are shown again on this path, yet the callback belongs to the whole run and not
    // to each box, so two closings must give one call.
    boxes().showBlindBoxPromotionCollect([&] { ++calls; });
    closeTwo();
    EXPECT_EQ(calls, 1);
}

// ---- Coin boosters ----

TEST_F(StoreDealsTest, ABoosterPurchaseIsCollectedWhenItsOfferIsOver) {
    for (const auto& [name, item] : {std::pair{"coin_booster_offer", 200270001}, {"atw_coin_boost_offer", 230110001}}) {
        SCOPED_TRACE(name);
        logIn({std::string("activity on ") + name});
        step("buy " + std::to_string(item));
        play(1);
        press("btn_pay");
        // The second login comes between paying and collecting, with the offer switched off. The
        // purchase is still open on the account, so its result has to come up by itself and leave
        // the open list empty once collected.
        logIn({std::string("activity off ") + name});
        play(2);
        ASSERT_TRUE(isOpen("purchase_result"));
        press("btn_collect");
        step("expect ledger");
        EXPECT_TRUE(account()["purchases"]["open"].empty());
    }
}

TEST_F(StoreDealsTest, ABoosterOfferComesAgainWhenItsPurchaseIsCollectedAndNotBefore) {
    logIn({"activity on coin_booster_offer"});
    step("popup coin_booster_offer_popup");
    press("line1.btn");
    // Zero adds no time. The offer must not return while its payment sheet is up, nor after the
    // cancel further down; it returns only once a purchase has been collected.
    step("server clock 0");
    play(2);
    EXPECT_FALSE(isOpen("coin_booster_offer")) << "it covers its own payment sheet";
    press("btn_cancel");
    step("server clock 0");
    play(2);
    EXPECT_FALSE(isOpen("coin_booster_offer"));
    step("close popups");

    step("buy 200270001");  // as from the lobby's card
    payAndCollect();
    EXPECT_TRUE(isOpen("coin_booster_offer"));
}

TEST_F(StoreDealsTest, TheStoreListAfterABoosterPurchaseQueuesItsPopupsInTurn) {
    logIn({"activity on atw_coin_boost_offer"});
    const auto storeList = [](const char* record) {
        boosters().setStoreInfo(Value::map({{"dreamy_deals_pay", json::parse(record)}}));
    };
    activityCenter().setPurchaseType("dreamy_deals_pay");
    storeList("{}");
    EXPECT_EQ(activityCenter().purchaseType, "dreamy_deals_pay");
    // An empty record queued nothing and left the purchase type set. From here each full list
    // brings one popup, the two keys taking turns, and the type is set anew before each list.
    for (const char* key : {"atw_coin_boost_offer2", "atw_coin_boost_offer", "atw_coin_boost_offer2"}) {
        activityCenter().setPurchaseType("dreamy_deals_pay");
        storeList(R"({"index": 4, "sale_list": [{"max_ratio": 2}, {}, {"max_ratio": 3.5}]})");
        play(2);
        EXPECT_TRUE(isOpen(key)) << key;
        press("btn_close");
    }
    // The highest ratio in the sale list wins, 3.5 over 2, and the entry without one does no harm.
    EXPECT_EQ(boosters().getCboCommonMaxRatio(), 3.5);

    boosters().setStoreInfo(Value::map());
    EXPECT_FALSE(boosters().canBuyCBOCommon());
    EXPECT_TRUE(boosters().canShowCBOCommon());
}

TEST_F(StoreDealsTest, StarsBeyondTheFirstBarCarryOver) {
    // Of 130 stars the first bar takes 100. Prize 1 is taken, so 2 and 3 are due; collecting them
    // starts a new bar at 130 - 100 = 30, where prize 1 is due again.
    logIn({"activity on atw_cbo", R"(set atw_cbo {"star": 130, "taken": 1})"});
    play(2);
    ASSERT_TRUE(isOpen("atw_cbo_collect_popup"));
    EXPECT_EQ(boosters().stars.duePrizes(), Value::list({2, 3}));
    press("btn_collect");
    takePrize();
    // The cast gives null both when the popup is absent and when it is of another type, so the
    // assertion below has to come before bar is used.
    const auto* bar = dynamic_cast<ActivityBaseDialog*>(popups().getDialog("atw_cbo_popup"));
    ASSERT_TRUE(bar);
    EXPECT_EQ(bar->data["add_star"], 30);
    EXPECT_EQ(bar->data["from"], "another_progress");
    EXPECT_EQ(boosters().stars.duePrizes(), Value::list({1}));
    step("expect ledger");
}

// ---- Blasts ----

TEST_F(StoreDealsTest, AWheelHandsOnOnce) {
    // Whatever ends the wheel, the callback must run once: a normal collect, a close after the
    // spin, a record that is gone by the time of the collect, or a connection cut on either side
    // of that command.
    for (const std::string ending : {"collected", "closed", "refused", "cut before", "cut after"}) {
        SCOPED_TRACE(ending);
        logIn({"activity on store_blast"});
        play(2);
        // The record is set after the login on purpose. Set with it, as in the next test, the
        // wheel opens by itself, without the callback counted here.
        order(std::string("set store_blast ") + kWheelWaits);
        step("server clock 0");
        play(1);
        int calls = 0;
        blasts().showStoreBlastWheel({}, [&] { ++calls; });
        play(1.5);
        press("btn_spin");
        if (ending == "refused") order("set store_blast {}");
        if (ending.starts_with("cut")) order(ending + " collect_store_blast");
        press(ending == "closed" ? "btn_close" : "btn_collect");
        // Except when refused, a prize follows, and the callback has to wait until that is taken.
        if (ending != "refused") {
            play(4);
            EXPECT_EQ(calls, 0) << "the prize still shows";
            takePrize();
        }
        play(5);
        EXPECT_EQ(calls, 1);
        // Clears the record, so that the next ending does not log in with a wheel left over.
        order("set store_blast {}");
    }
}

TEST_F(StoreDealsTest, AWheelOutlastsItsActivity) {
    logIn({std::string("set store_blast ") + kWheelWaits});
    play(2);
    ASSERT_TRUE(isOpen("store_blast_wheel"));
    press("btn_close");

    // Put aside before reset() empties the component. The same inbox is then offered twice: with
    // KEEP_ALIVE it is ignored, while the pushed collect_gift_coin reply brings the wheel back.
    const Value inbox = blasts().getStoreBlastData();
    blasts().reset();
    blasts().setData(Value::map({{"store_blast_inbox", inbox}}), FROM::KEEP_ALIVE);
    EXPECT_TRUE(blasts().getStoreBlastData().empty());
    gameServer().push("collect_gift_coin", Value::map({{"store_blast_inbox", inbox}}));
    play(2);
    spinAndCollect();
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");
}

TEST_F(StoreDealsTest, TheMultiBlastPlaysEveryResultAndStarPrizeBeforeTheBigWinner) {
    logIn({"on store", "activity on purchase_blast_deluxe_byd", "activity on purchase_blast",
           R"(set purchase_blast_deluxe_byd {"star": 9, "taken": 2})"});
    play(2);
    step("buy 99990004");
    payAndCollect();
    const Value segment = account()["purchase_blast_deluxe_byd"]["waiting"][0]["shown"]["segment"];
    // The server counts segments from 0 and the client's list from 1, so segment 0 is win index 1.
    EXPECT_EQ(blasts().getPurchaseBlastDeluxeMultiData()["win_idx_list"][0], segment.asInt() + 1);
    spinAndCollect();
    EXPECT_TRUE(showsText("STAR PRIZE"));
    press("btn_collect");
    takePrize();
    // Three wheels in all: one before the star prize and these two after it. The result popup must
    // hold back until the last has been collected.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(isOpen("purchase_blast_res"));
        spinAndCollect();
    }
    ASSERT_TRUE(isOpen("purchase_blast_res"));
    press("btn_collect");
    takePrize();
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");
}

TEST_F(StoreDealsTest, TheSingleBlastAndThePickGameEndWithTheirBigPrizes) {
    logIn({"activity on purchase_blast_deluxe", R"(set purchase_blast_deluxe {"star": 9})",
           "activity on store_blast_deluxe_atw", R"(set store_blast_deluxe_atw {"star": 4})"});
    play(2);
    step("popup purchase_blast_deluxe_popup");
    EXPECT_TRUE(showsText("9 / 10")) << "its page has the bar of the game";
    press("btn_close");
    step("buy 99990004");
    payAndCollect();
    ASSERT_TRUE(isOpen("store_blast_deluxe_atw_game_dialog"));
    press("choice3");
    EXPECT_EQ(activityCenter().getActivityDataById(23015, "star_left"), 0);
    // The pick brings two prizes in a row, its own and the big one, since starting from 4 stars it
    // leaves star_left at 0.
    for (int i = 0; i < 2; ++i) {
        press("btn_collect");
        takePrize();
    }
    press("btn_close");

    // The purchase wheel waits until the pick game is closed; its star prize follows the spin.
    spinAndCollect();
    press("btn_collect");
    takePrize();
    EXPECT_EQ(account()["purchase_blast_deluxe"]["taken"], 1);
    EXPECT_EQ(account()["store_blast_deluxe_atw"]["taken"], 1);
    blasts().showPurchaseBlasDeluxetRes({});
    EXPECT_TRUE(popups().isFree()) << "nothing is owed any more";
    step("expect ledger");
}

}
