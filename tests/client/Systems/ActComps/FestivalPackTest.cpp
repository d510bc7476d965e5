/*
 * Plays the festival activities of the client against a server that is steered with text orders. A
 * test logs in with orders that switch an activity on and set the player's record, taps buttons
 * and plays seconds so that replies and popups can come, then checks the components, the popups
 * and the account. Some tests skip the server and hand a record straight to a component. A later
 * login without orders goes on with the same account, so tests of what was left behind are chains
 * of logins whose order matters.
 */
#include "server/Account.h"
#include "server/GameServer.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Birthday/ActivityComponent_Birthday.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/UI/PopupController.h"
#include "tests/client/CommandWalk.h"

#include <gmock/gmock.h>

namespace ravo {

using testing::ElementsAre;

struct FestivalPackTest : CommandWalk {
    // Looks the component up anew at each call, so a test can go on using it after a login or a
    // reset of the activity center.
    static ActivityComponent_Festival& pack() { return activity<ActivityComponent_Festival>(); }
    static void hand(std::string_view data, std::string_view from = FROM::KEEP_ALIVE) {
        // The record goes straight into the component and the server's account knows nothing of
        // it. Checks of the ledger or the balance therefore say nothing about data that came this
        // way.
        pack().setData(json::parse(data), from);
    }
    /// A new run of the activity, and the player's record in it.
    static std::vector<std::string> runOf(const std::string& name, const std::string& record = "{}") {
        // The record is written last, after the activity is on and the list of runs is empty. With
        // the name birthday_sale and no record, the third order is "set birthday_sale {}", which
        // clears what an earlier login of the same test has left.
        return {"activity on " + name, "set activity_runs {}", "set " + name + " " + record};
    }
    // Registers one listener for each name, all under the owner "test". The listeners capture the
    // name as a view and not as a copy, so pass constants such as those of EVENTNAMES, whose
    // characters outlive the test.
    void note(std::initializer_list<std::string_view> names) {
        for (const std::string_view name : names)
            EventCenter::getInstance().registerEvent(name, "test", [this, name](const Value& data) {
                // Keeps what follows the first point of the name and puts the payload behind it
                // without a space. A name without a point stays whole, because npos + 1 wraps
                // round to 0. An event without data leaves the bare name.
                events.push_back(std::string(name.substr(name.find('.') + 1)) + (data ? json::write(data) : ""));
            });
    }
    // Makes a whole purchase from a popup that is open already: the button, the payment, then the
    // collecting of what was bought. The seconds between the taps let the next popup arrive, and a
    // tap without them would find no button. The last ten leave time for what follows the
    // purchase, such as another popup.
    void buyWith(const std::string& button) {
        tap(button);
        play(1);
        tap("btn_pay");
        play(2);
        tap("btn_collect");
        play(10);
    }
    // Collects a prize whose popup or button is showing. It ends with the check of the ledger, so
    // a caller need not repeat that unless it does more afterwards.
    void takePrize(const std::string& button = "btn_collect") {
        tap(button);
        play(2);
        if (shown("node_prize")) tap("btn");  // only a prize of other items still asks
        play(4);
        step("expect ledger");
    }
    // Grows for the whole test and is not emptied between steps, so an expectation has to list all
    // that was heard since the call of note.
    std::vector<std::string> events;
};

// ---- Commands ----

TEST_F(FestivalPackTest, TheDealsCommandsStandABadLine) {
    // Each row has the command, the orders that make it valid, the call that sends it and, where
    // given, the names of its fields. The records hold just enough for the prize to be due: a deal
    // counts as bought, a bundle has a prize waiting.
    walkCommands({
        {"collect_three_buy_three_free_prize", runOf("three_stage_promotion", R"({"idx": 1})"),
         [] { pack().threeBuyThreeFree.sendThreeBuyThreeFreePrize(); }},
        {"collect_black_friday_promotion",
         runOf("new_year_combination_promotion", R"({"bought": 1, "waiting": [{"prize": {"coins": 9, "chips": 3}}]})"),
         CombinationPromotion::sendCollectBlackFridayPromotionPrize},
        {"collect_one_plus_one_deal_prize", runOf("c_21084", R"({"bought": true})"),
         [] { pack().onePlusOne.sendCollectOnePlusOneFree(); }},
        {"collect_labor_day_prize", runOf("c_21085", R"({"bought": true, "collected": 1})"),
         OnePlusTwoFree::sendCollectOnePlusTwoFreePrize},
        {"pick_or_send_inbox",
         {R"(set coin_rush {"price": 1.99})"},
         [] { activityCenter().sendNewYearBonusPickOrSend(json::parse(R"({"activity": "2020_bonus"})"), {}); },
         {"activity"}},
        {"collect_bonus_2020",
         {R"(set coin_rush {"credit": 700})"},
         [] { pack().coinRush.sendNewYearBonusCollectCoin(Value::map()); }},
        {"collect_sale_pick_coins",
         runOf("birthday_sale"),
         [] { pack().salePick.sendCollectSalePickCoins(CollectSalePick::Bank); },
         {"type"}},
    });
}

TEST_F(FestivalPackTest, TheGamesCommandsStandABadLine) {
    // Three rows share this record, so it has to satisfy them all: tokens to buy a gift, one gift
    // of kind 0 to send, and progress for reward 0.
    const auto santa = runOf("santas_gift", R"({"tokens": 5, "bag": {"0": 1}, "progress": {"0": 5}})");
    walkCommands({
        {"collect_hearty_party_challenge",
         runOf("collect_challenge", R"({"tokens": 100})"),
         [] { pack().collectChallenge.sendCollectChallengePrize(json::parse("[[0, 1], [1]]")); },
         {"pos_list"}},
        {"collect_birthday_mission_prize", runOf("birthday_mission", R"({"points": 1})"),
         BirthdayMission::sendCollectBirthdayMissionPrize},
        {"collect_independence_push_map_prize",
         runOf("independence_day_push", R"({"points": 4})"),
         [] {
             // The argument is a map as the UI would pass it, and its index is the one field that
             // the row expects in the command.
             pack().independencePush.sendCollectIndependecePushPrize(Value::map({{"index", 2}}));
         },
         {"index"}},
        {"buy_christmas_gift", santa, [] { SantasGift::sendBuyChristmasGift(2); }, {"gift_type"}},
        {"send_christmas_gift", santa, [] { pack().santasGift.sendChristmasGift(0, 1); }, {"gift_id", "npc_id"}},
        {"collect_christmas_reward", santa, [] { SantasGift::sendCollectChristmasReward(0); }, {"reward_id"}},
    });
}

TEST_F(FestivalPackTest, TheTokenStoresCommandsStandABadLine) {
    // With 300 tokens in hand and 300 earned, one record serves the purchase, the free token, the
    // game start and the first flag. The rows for the graph, the ratio and the end bring records
    // of their own.
    const auto rich = runOf("halloween_store", R"({"tokens": 300, "earned": 300})");
    // The purchase is called with item_id, yet the fields expected in the command are store_id and
    // count, so the sender renames the first. The row for the graph uses designated initializers
    // to reach finish while leaving out what lies between. It starts with 300 tokens and must end
    // with 550, thus the prize is 250.
    walkCommands({
        {"collect_halloween_store",
         rich,
         [] { HalloweenStore::sendCollectHalloweenStore(json::parse(R"({"item_id": 0, "count": 2})")); },
         {"store_id", "count"}},
        {"collect_halloween_store_free_token", rich, HalloweenStore::sendCollectHalloweenStoreFreeToken},
        {.command = "collect_halloween_store_push_graph",
         .orders = runOf("halloween_store", R"({"tokens": 300, "earned": 1000})"),
         .send = HalloweenStore::sendCollectHalloweenStorePushGraph,
         .finish = [] { EXPECT_EQ(pack().halloweenStore.getHalloweenStoreToken(), 550); }},
        {"collect_halloween_store_game_start", rich, HalloweenStore::sendCollectHalloweenStoreChooseRatio},
        {"collect_halloween_store_first_flag", rich, HalloweenStore::sendCollectHalloweenStoreFirstFlag, {}, false},
        {"collect_halloween_store_active_ratio",
         runOf("halloween_store", R"({"card": 20})"),
         [] { HalloweenStore::sendCollectHalloweenStoreActiveRatio(true); },
         {"active"}},
        {"end_halloween_store",
         {"activity off halloween_store", R"(set halloween_store {"tokens": 40})"},
         HalloweenStore::sendEndHalloweenStore},
    });
}

// The worth of left-over tokens is fixed when the login offers it. A level gained between the
// offer and the collect must not change the payment, or the popup would have promised another sum.
TEST_F(FestivalPackTest, TokensThatAreLeftPayWhatTheLoginHasOffered) {
    logIn({"level 20", "activity off halloween_store", R"(set halloween_store {"tokens": 300})"});
    play(3);
    step("expect popup halloween_store_last_chance");
    // Both values are read before the level changes, as they are the offer and the balance that
    // the payment is measured against.
    const double coins = pack().halloweenStore.getHalloweenStoreCoins();
    const double before = User::getInstance().getCoins();
    // Goes to the server alone, after the popup has come up. A server that worked the coins out
    // again at the collect would now reach a sum for level 60 and not the one for level 20.
    order("level 60");
    tap("btn_collect");
    play(5);
    EXPECT_EQ(account().balance(), before + coins);
    step("expect coins match");
}

// ---- Purchases ----

TEST_F(FestivalPackTest, AStepOfTheLadderIsFollowedByItsFreePrize) {
    // The purchase is step 1 and the free prize is step 2. Once both are done, index 2 counts as
    // collected and index 3 is the current one.
    logIn({"activity on three_stage_promotion"});
    step("popup three_stage_promotion_popup");
    buyWith("line1.btn");
    step("expect popup three_stage_promotion_prize_popup");
    takePrize();
    EXPECT_TRUE(pack().threeBuyThreeFree.isThreeBuyThreeFreeRewardCollectByIndex(2));
    EXPECT_TRUE(pack().threeBuyThreeFree.isThreeBuyThreeFreeCurrendIndex(3));
}

TEST_F(FestivalPackTest, ABundlesPrizeThatWasLeftComesUpInTheLobbyAfterTheEnd) {
    logIn({"activity on black_five_combination_promotion"});
    step("popup black_five_combination_promotion_popup");
    buyWith("line1.btn");
    step("expect popup black_five_combination_promotion_collect_popup");
    // The purchase is paid but its prize popup was left unanswered. This second login switches the
    // activity off and sets no record, so the prize can come only from what the account has kept.
    logIn({"activity off black_five_combination_promotion"});
    play(2);
    takePrize();
    // An empty list tells that the client has also dropped the prize from its own record and will
    // not offer it again.
    EXPECT_TRUE(pack().getBlackFridayPromotionInfoData()["disconnect"].empty());
}

TEST_F(FestivalPackTest, OnePlusTwoGivesItsPrizesOneAfterAnother) {
    logIn({"activity on c_21085"});
    play(2);
    step("popup c_21085_popup");
    buyWith("btn_buy");
    // One purchase gives three prizes, each behind a button of its own. The state is checked
    // before each tap, so a flag that falls after the first or second prize fails here.
    for (const char* button : {"btn_collect", "line2.btn", "line3.btn"}) {
        EXPECT_TRUE(pack().isOnePlusTwoFreeUncollected());
        takePrize(button);
    }
    EXPECT_FALSE(pack().isOnePlusTwoFreeUncollected());

    // Three collected prizes have moved the index from 1 to 4. The record handed in bears the id
    // of another activity, and had it been accepted, its purchase_flag of 0 would have replaced
    // that state.
    hand(R"({"labor_day": {"activity_id": 24009, "purchase_flag": 0}})");
    EXPECT_EQ(pack().getOnePlusTwoFreeData()["collect_index"], 4) << "another activity's record replaced it";
}

TEST_F(FestivalPackTest, TheCoinRushIsPickedOrKeptForTheNextLogin) {
    // The price alone makes a pick due, as if a purchase had just been made. This first half picks
    // at once.
    logIn({"activity on 2020_bonus", R"(set coin_rush {"price": 1.99})"});
    play(2);
    tap("choice2");
    play(2);
    takePrize();

    // The first pick was used up, so the record is set again for the second half, where the inbox
    // button puts the choice off.
    logIn({R"(set coin_rush {"price": 1.99})"});
    play(2);
    tap("btn_inbox");
    play(1);
    // Read after the choice went to the inbox, so that the gain checked at the end can come only
    // from the next login.
    const int64_t before = account().balance();
    logIn();
    play(2);
    takePrize();
    EXPECT_GT(account().balance(), before);
}

TEST_F(FestivalPackTest, ACoinRushIsPickedAtOnceThoughItHasEndedBeforeTheCollect) {
    logIn({"on store", "activity on 2020_bonus for 3600"});
    step("buy 11");
    play(1);
    tap("btn_pay");
    play(2);
    // Ends the hour of the activity between the payment and the collect. The right to pick was won
    // with the payment, so the popup must still come.
    step("server clock 3600");
    tap("btn_collect");
    play(5);
    step("expect popup new_year_bonus_popup");
    tap("choice2");
    play(2);
    takePrize();
    step("expect ledger");
}

TEST_F(FestivalPackTest, TheCoinRushesPickStaysOpenWhenTheActivityEnds) {
    logIn({"activity on 2020_bonus for 3600", R"(set coin_rush {"price": 1.99})"});
    play(2);
    // The popup is open before the hour is over, and the end of the activity must not close it
    // under the player's hand.
    step("server clock 3600");
    play(12);  // until the client has heard of it
    step("expect popup new_year_bonus_popup");
}

// One purchase sets off three activities that must not cover each other. The coupon is used with
// the pack, then the coin rush asks, and the popup of the mark-down is expected once the coin rush
// has been answered.
TEST_F(FestivalPackTest, ACoinPackUsesACouponAndIsFollowedByTheCoinRushAndTheMarkDown) {
    logIn({"on store", "activity on 2020_bonus", "activity on labor_day_coupon", "activity on independence_sale"});
    step("popup labor_day_coupon_popup");
    tap("btn_store");
    play(2);
    buyWith("pack2.btn_price");
    tap("btn");
    play(5);
    // The coupon's index stands at 2 after one use, which shows that the purchase has spent a
    // coupon and not merely shown its bonus.
    EXPECT_EQ(pack().getActivity21002Index(), 2);
    step("expect popup new_year_bonus_popup");
    tap("btn_inbox");
    play(2);
    step("expect popup independence_sale_collect");
    step("expect ledger");
}

TEST_F(FestivalPackTest, WithoutACouponThePagePromisesNoMoreCoins) {
    logIn({"activity on labor_day_coupon"});
    // Handed in before the popup opens, for the page is built from the record of that moment.
    // Index 4 stands for a player who has used up the coupons.
    hand(R"({"festival_coupon21020": {"index": 4}})");
    step("popup labor_day_coupon_popup");
    EXPECT_TRUE(showsText("You have no coupon left"));
}

TEST_F(FestivalPackTest, TheBirthdaySaleLeadsToWhatIsOnSale) {
    logIn({"on store", "activity on birthday_sale bank_bonus=50"});
    step("popup birthday_sale_popup");
    tap("btn_bank");
    play(2);
    // A bonus of 50 percent is shown as a factor: 1 + 50 / 100 = 1.5.
    EXPECT_TRUE(showsText("1.5X the coins"));
}

TEST_F(FestivalPackTest, TheUpgradesOfTheCollectChallengeAndTheCakeOpenTheirPrizes) {
    logIn({"activity on collect_challenge", "activity on birthday_cake"});
    bool isReported = false;
    // The purchase starts from a call and not from a button, so the steps of buyWith are written
    // out here. The callback captures a local by reference, which holds because the purchase is
    // over before the test returns.
    pack().collectChallenge.buyCollectChalllengePurchase([&] { isReported = true; });
    play(1);
    tap("btn_pay");
    play(2);
    tap("btn_collect");
    play(10);
    EXPECT_TRUE(isReported);
    // The purchase has to reach the record too, since unlock is what gives a tier its second pick.
    EXPECT_EQ(pack().collectChallenge.getCollectChallengeData()["unlock"], 1);
    step("popup collect_challenge_popup");
    EXPECT_TRUE(showsText("Pick a second prize")) << "he sees what he has bought";
    EXPECT_FALSE(shown("line1.btn"));
    step("close popups");

    step("popup birthday_cake_popup");
    buyWith("btn_buy");
    // The cake is sold here among the festival's offers but its state lives in the Birthday
    // component, so the check goes there.
    EXPECT_TRUE(activity<ActivityComponent_Birthday>().cake.isBirthdayCakeUnluckStatus());
    step("expect ledger");
}

TEST_F(FestivalPackTest, APrizeHuntPackThatWasNotOpenedIsPaidAtTheNextLogin) {
    logIn({"activity on halloween_prize_hunt"});
    const int64_t before = account().balance();
    step("popup halloween_prize_hunt_popup");
    tap("btn_buy");
    play(1);
    tap("btn_pay");
    play(2);
    step("expect popup halloween_prize_hunt_open_box_popup");
    // The box popup was left untouched, so the pack is paid for but not opened. Switching the
    // activity off as well shows that the claim does not depend on its running.
    logIn({"activity off halloween_prize_hunt"});
    play(2);
    tap("btn");
    EXPECT_GT(account().balance(), before);
    step("expect ledger");
}

TEST_F(FestivalPackTest, APrizeHuntPackIsPaidToWhoLeavesForASlotMeanwhile) {
    logIn({"activity on prize_hunt"});
    step("popup prize_hunt_popup");
    tap("btn_buy");
    play(1);
    tap("btn_pay");
    // Less than half a second passes after the payment, so the player enters the slot while the
    // purchase is still under way.
    play(0.4);
    LobbyThemeControl::getInstance().enterTheme(102);
    // Eight rounds of three seconds give the purchase time to end, and the back key answers
    // whatever has come up meanwhile.
    for (int i = 0; i < 8; ++i) {
        play(3);
        step("back");
    }
    // No purchase may stay open on the account, since an open one is paid for without having been
    // delivered.
    EXPECT_TRUE(account()["purchases"]["open"].empty());
    step("expect ledger");
}

TEST_F(FestivalPackTest, TheLobbyGoesOnWhateverBecomesOfAOnePlusOnePrize) {
    // Tells whether the lobby has worked through its chain of login popups. A step that fails to
    // report its end would hold up all that come after it.
    const auto lobbyIsDone = [] { return LobbyThemeControl::getInstance().isFinishHandleProcess(); };
    // Used for three logins. Each has to start with a bought deal whose prize is uncollected,
    // because the round before has used up or wiped its own.
    const auto bought = runOf("c_21084", R"({"bought": true})");
    logIn(bought);
    play(2);
    EXPECT_FALSE(lobbyIsDone());
    step("back");
    play(2);
    step("close popups");  // what it has paid
    play(2);
    EXPECT_TRUE(lobbyIsDone()) << "closed";

    logIn(bought);
    play(2);
    // Wipes the record on the server while the client still shows the prize, so the collect is
    // refused. The chain has to go on after a refusal as well.
    order("set c_21084 {}");
    tap("btn_collect");
    play(2);
    EXPECT_TRUE(lobbyIsDone()) << "refused";

    logIn(bought);
    play(2);
    tap("btn_collect");
    play(2);
    activityCenter().reset();
    int calls = 0;
    // The callback is checked without playing any time, so it has to run within the call itself,
    // and exactly once: none would stall the lobby and two would skip a step.
    pack().onePlusOne.checkOnePlusOneFreeUncollectPrize({}, [&] { ++calls; });
    EXPECT_EQ(calls, 1) << "no skin can play";
}

// ---- Records ----

TEST_F(FestivalPackTest, RecordsThatOutliveALoginDoNotPassToAnotherAccount) {
    // Stands for a login whose reply says nothing of the records. What is left afterwards depends
    // on the user id alone: the same player keeps his data, another one starts with none.
    const auto logInAs = [&](int64_t user_id) {
        activityCenter().reset();
        User::getInstance().user_id = user_id;
        hand("{}", FROM::LOGIN);
        activity<ActivityComponent_Birthday>().setData({}, FROM::LOGIN);
    };
    logIn({"activity on c_21085", "activity on birthday_cake", R"(set c_21085 {"bought": true})",
           R"(set turkey_zorlex {"token": 3, "guide": 1, "prize": [1]})"});
    const int64_t first = User::getInstance().user_id;
    // The first player has to come first. The login of the other one drops the records, and after
    // it there would be nothing left to keep.
    for (const int64_t user_id : {first, first + 1}) {
        logInAs(user_id);
        EXPECT_EQ(pack().isOnePlusTwoFreeUncollected(), user_id == first);
        EXPECT_EQ(pack().turkey.prizeCanCollect(), user_id == first);
        EXPECT_EQ(activity<ActivityComponent_Birthday>().cake.getBirthdayCakeStoreInfo().has("id"), user_id == first);
    }
}

TEST_F(FestivalPackTest, ThreeMissionsOfADayWinTheBirthdayMissionAlsoOnTheNext) {
    // Two missions are collected today and a third stands at 9 of 9, so one collect brings the day
    // to three.
    logIn({"on razodod", "level 20", "activity on birthday_mission", "set razodod.collected_today 2",
           R"(razodod mission 1 {"type": 1, "progress": 9, "target": 9, "exp": 50})"});
    EXPECT_FALSE(pack().birthdayMission.canShowBirthdayMission());
    activities::send("bc_collect_mission", Value::map({{"index", 1}}));
    play(1);
    EXPECT_TRUE(pack().birthdayMission.canShowBirthdayMission());
    // One day has 86400 seconds. The prize was won yesterday, and the new day must not take it
    // away with the day's count.
    step("server clock 86400");
    logIn();
    play(2);
    step("expect popup birthday_mission_collect");
    takePrize();
    EXPECT_FALSE(pack().birthdayMission.canShowBirthdayMission());
}

TEST_F(FestivalPackTest, SoldOutItemsFollowTheHighestOpenFloor) {
    logIn({"level 50"});
    const auto idsOnFloor = [](int floor, bool onlyRedeemable = false) {
        // Behind the prize come the level, the price, the limit, the number bought and the floor.
        // With level 50 and 100 tokens, item 0 is just affordable, item 2 asks for level 51 and
        // item 3 costs 101. Item 1 is sold out at 1 of 1.
        Value record = json::parse(R"({"token": 100, "store_info": [[{}, 50, 100, 3, 2, 1], [{}, 1, 1, 1, 1, 1],
            [{}, 51, 1, 1, 0, 2], [{}, 1, 101, 1, 0, 2], [{}, 1, 1, 1, 0, 3], [{}, 1, 1, 1, 0, 2], [{}, 1, 1, 1, 0, 9]]})");
        pack().halloweenStore.setHalloweenStoreData(record.set("floor", floor));
        std::vector<int> ids;
        for (const auto& item : pack().halloweenStore.getHalloweenStoreInfo(onlyRedeemable)) ids.push_back(item.id);
        return ids;
    };
    // Sold-out item 1 sinks to the end of the highest open floor. Open floor 1 puts it behind item
    // 0, floor 2 behind items 2, 3 and 5, and floor 7 behind item 4. Item 6 is on floor 9 and is
    // not listed.
    EXPECT_THAT(idsOnFloor(1), ElementsAre(0, 1, 2, 3, 5, 4));
    EXPECT_THAT(idsOnFloor(7), ElementsAre(0, 2, 3, 5, 4, 1));
    EXPECT_THAT(idsOnFloor(2), ElementsAre(0, 2, 3, 5, 1, 4));
    // Reads the store as the last call left it, on floor 2. The index counts from 1, and item 1 is
    // the fifth of 0, 2, 3, 5, 1, 4. In the two checks below, places 1 and 2 are items 2 and 3.
    EXPECT_EQ(pack().halloweenStore.getHalloweenStoreDataIndex().at(1), 5);
    EXPECT_TRUE(pack().halloweenStore.getHalloweenStoreInfo()[1].isDoubleSale);
    EXPECT_TRUE(pack().halloweenStore.getHalloweenStoreInfo()[2].isSpecial);
    // Item 1 is sold out, item 2 wants a higher level, item 3 costs too much and item 4 lies on a
    // closed floor, which leaves 0 and 5.
    EXPECT_THAT(idsOnFloor(2, true), ElementsAre(0, 5));
}

TEST_F(FestivalPackTest, ATierCountsWhileItHasAPickLeft) {
    logIn();
    const auto canCollect = [](const char* collected_list, int unlock) {
        // With 350 tokens the tiers at 100 and 300 are reached and the one at 600 is not, so its
        // free picks do not count.
        Value record = json::parse(R"({"current_token": 350, "target_list": [100, 300, 600]})");
        pack().collectChallenge.setCollectChallengeData(
            record.set("collected_list", json::parse(collected_list)).set("unlock", unlock));
        return pack().collectChallenge.isCanCollectChallenge();
    };
    // In the first case tier 2 has no pick yet. In the second both reached tiers have had their
    // one pick. The third has the upgrade, which allows a second. In the last the tiers have a
    // single item, so the upgrade adds nothing.
    EXPECT_TRUE(canCollect("[[1, 0], [0, 0], [0, 0]]", 0));
    EXPECT_FALSE(canCollect("[[1, 0], [0, 1], [0, 0]]", 0));
    EXPECT_TRUE(canCollect("[[1, 0], [0, 1], [0, 0]]", 1));
    EXPECT_FALSE(canCollect("[[1], [1], [0]]", 1));
}

TEST_F(FestivalPackTest, OnlyHeartsOfThisVisitAreAnnouncedAsGained) {
    logIn(runOf("collect_challenge", R"({"tokens": 5})"));
    play(2);
    step("popup collect_challenge_popup");
    step("expect no text \"New hearts\"");
    step("close popups");
    // The count goes from 5 to 8 while he is logged in, so 3 are announced. The 5 he came with
    // were not news, and a second opening of the popup tells of nothing.
    order("set collect_challenge.tokens 8");
    play(11);  // until the next keep-alive
    step("popup collect_challenge_popup");
    step("expect text \"New hearts: 3\"");
    step("close popups");
    step("popup collect_challenge_popup");
    step("expect no text \"New hearts\"");
    step("close popups");

    // The activity goes off and on again, with a second of server time for each change to reach
    // the client.
    for (const char* each : {"activity off collect_challenge", "activity on collect_challenge"}) {  // the next run
        order(each);
        step("server clock 1");
        play(2);
    }
    // The new run counts from 0 and not from the 8 of the last one, so 2 hearts are 2 new ones and
    // not a loss of 6.
    order("set collect_challenge.tokens 2");
    play(11);
    step("popup collect_challenge_popup");
    step("expect text \"New hearts: 2\"");
}

TEST_F(FestivalPackTest, AnUnconfirmedPickComesBackAfterARestart) {
    logIn(runOf("collect_challenge", R"({"tokens": 100})"));
    play(2);
    tap("choice6");
    play(1);
    // The pick was tapped but not confirmed, so the server has not heard of it. It can come back
    // only from what the client itself has saved.
    logIn();
    play(2);
    step("expect popup collect_challenge_sure3");
    takePrize();
    // One command in all has gone out, with the pick made before the restart: choice6 is sent as
    // the pair [1, 1].
    EXPECT_THAT(sent("collect_hearty_party_challenge"), ElementsAre(json::parse(R"({"pos_list": [[1, 1]]})")));

    logIn();
    play(2);
    EXPECT_FALSE(popups().getDialog("collect_challenge_sure3"));
    tap("choice1");
    step("expect popup collect_challenge_sure3");
    step("account new");
    // Gives the new account the same tokens, so that the same choice would be open to it. What
    // must keep the old pick away is the change of player and not a lack of hearts.
    order(R"(set collect_challenge {"tokens": 100})");
    logIn();
    play(2);
    step("expect popup collect_challenge_popup");
    EXPECT_FALSE(popups().getDialog("collect_challenge_sure3")) << "another player has picked that";
}

TEST_F(FestivalPackTest, PacksAddUpToOneWildStamp) {
    logIn();
    // Packs are joined in their order, and the bare 5 between them is passed over. Each pack has a
    // wild stamp, but the result holds a single entry for it, at the place of the first, while
    // ordinary stamps stay separate.
    pack().prizeHunt.setPrizeHuntCollectAllPrize(json::parse(R"([
        {"stamp_config": {"stamp_list": [{"id": 1}, {"wild_stamp": 1}], "genie_stamp_list": [7]}}, 5,
        {"stamp_config": {"stamp_list": [{"wild_stamp": 2}, {"id": 2}]}}])"));
    EXPECT_EQ(pack().prizeHunt.getPrizeHuntCollectAllPrize(),
              json::parse(R"({"stamp_list": [{"id": 1}, {"wild_stamp": 2}, {"id": 2}], "genie_stamp_list": [7]})"));
}

TEST_F(FestivalPackTest, OnlyAStepOfOneAnnouncesACoupon) {
    logIn();
    note({EVENTNAMES::LABOR_DAY_COUPON::REFRESH, EVENTNAMES::LABOR_DAY_COUPON::HIDE_LOBBY});
    // The listeners are there already, yet this first index is not announced, since it is no step
    // of one from a known state.
    hand(R"({"festival_coupon21020": {"index": 2}})");
    EXPECT_FALSE(pack().coupon.needShow21020UnlockCouponSpine());
    // The steps from 2 to 3 and from 3 to 4 give the two REFRESH events. Index 4 means that no
    // coupon is left, and as it arrives twice, HIDE_LOBBY is heard twice.
    for (const int index : {3, 4, 4}) hand(R"({"festival_coupon21020": {"index": )" + std::to_string(index) + "}}");
    EXPECT_TRUE(pack().coupon.needShow21020UnlockCouponSpine());
    EXPECT_THAT(events, ElementsAre("REFRESH", "REFRESH", "HIDE_LOBBY", "HIDE_LOBBY"));
}

TEST_F(FestivalPackTest, TheLastGiftOfAKindClearsTheChoice) {
    logIn(runOf("santas_gift", R"({"bag": {"2": 1}})"));
    // Registered after the login, so that events of the login's own record are not counted.
    note({EVENTNAMES::SANTAS_GIFT::UPDATE_GIFT_ITEM, EVENTNAMES::SANTAS_GIFT::UPDATE_GIFT_BLOCK});
    step("popup santas_gift_popup");
    tap("line1.btn");
    play(1);
    EXPECT_EQ(pack().santasGift.getLastChosenGiftIndex(), 0);
    // One event in all is expected from the two names. The bag held a single gift, so the choice
    // falls back to 0 once that is given away.
    EXPECT_THAT(events, ElementsAre(testing::EndsWith(R"("need_guide":false,"not_all":false})")));
    takePrize("line1.btn");
}

TEST_F(FestivalPackTest, AFinishedMissionOfTheTrailIsAnnouncedInTheSlot) {
    // With 9 spins on the record, the one spin made below is the tenth and completes the mission.
    logIn(runOf("independence_day_push", R"({"spin": 9})"));
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    tap("btn_spin");
    step(R"(wait text "MISSION COMPLETE" within 20)");
}

}
