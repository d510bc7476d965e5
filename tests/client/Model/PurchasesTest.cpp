/*
 * Checks what a verified purchase does to the player and which module or popup is told of it. The
 * fixture logs player 7 in with a purchase history of 10, stands in the lobby and sets no header,
 * so an iab_verify reply waits until a test calls setHeader() and applyWaitingPurchases(). With
 * the header set first, the reply is paid at once. Amounts are read from User, and the dialogs
 * from the calls that the modules note. The last tests turn to offers and booster tips, which
 * depend on the purchase history and the level.
 */
#include "src/Common/GameScene.h"
#include "src/UI/PopupController.h"
#include "tests/client/Model/PlayerFixture.h"

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::SizeIs;

class PurchasesTest : public PlayerFixture {
protected:
    PurchasesTest() {
        noteCalls();
        enterScene(std::make_unique<GameScene>("LobbyScene"));
        // These popups get creators that note their key and return no dialog, so a test sees the
        // request without the real popup being built.
        for (const std::string key : {"pick_bonus", "wheel", "emeralds_dialog"}) {
            const auto note = [this, key](const Value&) -> Own<Dialog> {
                return calls.push_back("popup " + key), nullptr;
            };
            popups().mergePopupConfig({{key, {note, {}}}});
        }

        login(
            R"({"user_id": 7, "total_purchase": 10, "last_purchase": 10, "max_purchase": 10, "last_purchase_time": 5})");
        // The login makes the modules note calls of its own, and the tests count from an empty
        // list.
        calls.clear();
    }
    std::vector<std::string> shown() const { return callsOf("StoreControl.showFinish"); }
};

TEST_F(PurchasesTest, WaitsUntilAHeaderShows) {
    noteEvents({EVENTNAMES::PURCHASE::NEW_PAY});
    // Receipt a comes twice with b between, and the two login rewards carry no p_identify, so the
    // waiting list has to decide which of the five stay.
    reply("iab_verify", R"({"p_identify": "a", "type": "store", "buy_coins": 1, "last_purchase": 5})");
    reply("iab_verify", R"({"p_identify": "b", "type": "bundle", "buy_coins": 1, "last_purchase": 20})");
    reply("iab_verify", R"({"p_identify": "a", "type": "store", "buy_coins": 1, "last_purchase": 5})");
    reply("iab_verify", R"({"isLoginReward": 1, "type": "store", "buy_coins": 3})");
    reply("iab_verify", R"({"isLoginReward": 1, "type": "store", "buy_coins": 4})");
    EXPECT_EQ(user.total_purchase, 10);
    EXPECT_THAT(events, IsEmpty());
    // Asking without a header neither shows nor drops anything: the purchases are still there for
    // the calls below.
    user.applyWaitingPurchases();
    EXPECT_THAT(calls, IsEmpty());

    login(R"({"user_id": 8})");
    user.setHeader(&header);
    user.applyWaitingPurchases();
    EXPECT_THAT(shown(), IsEmpty()) << "they belong to another player";

    login(R"({"user_id": 7, "total_purchase": 10})");
    user.applyWaitingPurchases();
    // The repeat of a stands behind b, and the second login reward has replaced the first, so
    // buy_coins 4 is shown and 3 is not.
    EXPECT_THAT(shown(), ElementsAre(HasSubstr(R"("b")"), HasSubstr(R"("a")"), HasSubstr(R"("buy_coins":4)")));
    // 10 from the login, 20 for b and 5 for a, which counts once although it came twice. The login
    // reward adds nothing.
    EXPECT_EQ(user.total_purchase, 35);
    EXPECT_EQ(user.max_purchase, 20);
    // What was applied has left the list, so the number shown stays at three.
    user.applyWaitingPurchases();
    EXPECT_THAT(shown(), SizeIs(3));
}

TEST_F(PurchasesTest, OneThatFailsTakesNoOtherAlong) {
    faults.expect("oops");
    for (const char* id : {"a", "b"})
        reply("iab_verify", (R"({"type": "store", "buy_coins": 1, "p_identify": ")" + std::string(id) + "\"}").c_str());
    // Lets the receiver throw on its first call alone: failures is 1 then, and 0 or less
    // afterwards.
    int failures = 1;
    EventCenter::getInstance().registerEvent(EVENTNAMES::PURCHASE::NEW_PAY, "broken", [&] {
        if (failures-- > 0) throw std::runtime_error("oops");
    });
    user.setHeader(&header);
    user.applyWaitingPurchases();
    // The event for a throws before its dialog is shown, so a is missing here while b still gets
    // through.
    EXPECT_THAT(shown(), ElementsAre(HasSubstr(R"("b")")));
}

TEST_F(PurchasesTest, ReadsTheOneRecordOfOlderInstalls) {
    // A single record under this key, not a list. It is put straight into the store and has to be
    // shown before the purchase that came later.
    JsonStore("spinindex.db").set("finish_buy_iab_verify", json::parse(R"({"type": "store", "buy_coins": 1})"));
    reply("iab_verify", R"({"p_identify": "b", "type": "store", "buy_coins": 2})");
    user.setHeader(&header);
    user.applyWaitingPurchases();
    EXPECT_THAT(shown(), ElementsAre(HasSubstr(R"("buy_coins":1)"), HasSubstr(R"("buy_coins":2)")));
}

TEST_F(PurchasesTest, AReceiptIsPaidOnce) {
    const char* bought = R"({"p_identify": "a", "type": "store", "buy_coins": 1, "last_purchase": 5})";
    user.setHeader(&header);
    reply("iab_verify", bought);
    reply("iab_verify", bought);
    EXPECT_THAT(shown(), SizeIs(1));
    // 10 + 5, counted once. Paying the repeat as well would make 20.
    EXPECT_EQ(user.total_purchase, 15);

    // After a login the server knows what is still to be collected.
    login(R"({"user_id": 7, "total_purchase": 15})");
    // The login lets the same p_identify through again, so it is shown a second time. The reward
    // brings no last_purchase, and the total stays at the 15 that the login gave.
    reply("iab_verify", R"({"isLoginReward": 1, "p_identify": "a", "type": "store", "buy_coins": 1})");
    EXPECT_THAT(shown(), SizeIs(2));
    EXPECT_EQ(user.total_purchase, 15);
}

TEST_F(PurchasesTest, AReceiptPaidWhileItWaitedWaitsNoLonger) {
    const char* bought = R"({"p_identify": "a", "type": "store", "buy_coins": 1, "last_purchase": 5})";
    reply("iab_verify", bought);
    user.setHeader(&header);
    // There is a header now, so this copy is paid at once, and the one that was waiting has to go
    // with it.
    reply("iab_verify", bought);
    // A login lets a known receipt through again, so a copy still in the waiting list would be
    // shown a second time below.
    login();
    user.applyWaitingPurchases();
    EXPECT_THAT(shown(), SizeIs(1));
}

TEST_F(PurchasesTest, APrizeHuntThatComesBackIsCollectedAndNotPaidAgain) {
    user.setHeader(&header);
    reply(
        "iab_verify",
        R"({"p_identify": "a", "type": "prize_hunt", "buy_coins": 1, "last_purchase": 5, "prize_hunt": {"pull_prize": 1}})");
    // The repeat comes without the prize_hunt field. It leads to a collect request instead of the
    // dialog, and the 5 is not added again: the total is 10 + 5.
    reply("iab_verify", R"({"p_identify": "a", "type": "prize_hunt", "buy_coins": 1, "last_purchase": 5})");
    EXPECT_EQ(callsOf("ActivityComponent_Festival"),
              (std::vector<std::string>{
                  R"(ActivityComponent_Festival.showStampGiftPackDialog[{"pull_prize":1,"p_identify":"a"}])",
                  R"(ActivityComponent_Festival.sendCollectStorePrizeHunt[{"p_identify":"a"}])"}));
    EXPECT_EQ(user.total_purchase, 15);
}

TEST_F(PurchasesTest, EachKindShowsItsResult) {
    user.setHeader(&header);
    // Pairs the fields of a reply with the receivers that must hear of it, in order. The type
    // alone does not decide: spinup_item sends a store purchase to another dialog, and pull_prize
    // makes the difference between showing a prize hunt and collecting it. A type that is unknown,
    // or is no text, reaches nobody.
    const std::pair<const char*, const char*> kinds[] = {
        {R"("type": "store")", "StoreControl.showFinishBuyDialog"},
        {R"("type": "store", "spinup_item": {})", "StoreControl.showSpinupDialog"},
        {R"("type": "repeat_win_plus_deal", "spinup_item": {})", "StoreControl.showSpinupDialog"},
        {R"("type": "repeat_win_plus_deal")", "StoreControl.showFinishBuyDialog"},
        {R"("type": "sp_piggy")", "UserGuideControl.setInboxSalePurchaseFlag StoreControl.showFinishBuyDialog"},
        {R"("type": "dreamy_deals")", "ActivityComponent_CBO.showCboDialog"},
        {R"("type": "dreamy_deals_pay")",

         "ActivityComponent_CBO.showCBOCommonDialog"},
        {R"("type": "promotion")", "StoreControl.showFinishBuyDialog"},
        {R"("type": "special", "pick_bonus_result": {"pick_bonus": {}})",
         "PromotionControl.setPickBonusData popup pick_bonus"},
        {R"("type": "golden_wheel")", "PurchaseControl.sendCollectStore popup wheel"},
        {R"("type": "piggy")", "UserGuideControl.setMoneyBankPurchaseFlag StoreControl.showPiggyDialog"},
        {R"("type": "emerald_bank")", "popup emeralds_dialog PurchaseControl.sendCollectStore"},
        {R"("type": "megaball")", "DailyBonusController.showVeDiveReDialogs"},
        {R"("type": "prize_hunt", "prize_hunt": {"pull_prize": 1})",
         "ActivityComponent_Festival.showStampGiftPackDialog"},
        {R"("type": "prize_hunt")", "ActivityComponent_Festival.sendCollectStorePrizeHunt"},
        {R"("type": "burst")", "StoreControl.showFinishBuyBoosterDialog"},
        {R"("type": "pass")", "StoreControl.showFinishBuyDialog"},
        {R"("type": "bundle")", "StoreControl.showFinishBuyDialog"},
        {R"("type": "zorlex_matrix_pay")", "StoreControl.showFinishBuyZorlexMatrixDialog"},
        {R"("type": "who knows")", ""},
        {R"("type": {})", ""},
    };
    for (const auto& [fields, receivers] : kinds) {
        calls.clear();
        reply("iab_verify", (std::string(R"({"buy_coins": 1, )") + fields + "}").c_str());
        std::string names;
        for (const std::string& call : calls) {
            // The notes of popups have no bracket. find() then returns npos, and substr() keeps
            // the whole note.
            const std::string name = call.substr(0, call.find('['));
            // The attribution callback is left out, so the table names just the modules and popups
            // that show or collect something.
            if (name != "Adjust.trackCallback") names += (names.empty() ? "" : " ") + name;
        }
        EXPECT_EQ(names, receivers) << fields;
    }
}

TEST_F(PurchasesTest, ASpinupCountsTwiceInTheAttribution) {
    user.setHeader(&header);
    enterScene(std::make_unique<GameScene>("PlayScene"));
    // A last_purchase of 5 is reported as a price of 10, and PlayScene as the location subgame.
    // ElementsAre also holds the attribution to a single call.
    reply("iab_verify", R"({"type": "spinup", "buy_coins": 1, "last_purchase": 5})");
    EXPECT_THAT(callsOf("Adjust"),
                ElementsAre(HasSubstr(R"({"event_name":"spinup","location":"subgame","price":10})")));
}

TEST_F(PurchasesTest, OffersDependOnTheHistory) {
    const auto offer = [&](const char* history) {
        reply("login", history);
        return user.getFirstPurgeType();
    };
    EXPECT_EQ(offer("{}"), 1);
    EXPECT_TRUE(user.isFirstPurchase());
    // 259200 seconds are three days. The limit itself brings no offer yet, one second more does.
    EXPECT_EQ(offer(R"({"last_purchase": 3, "last_purchase_time": 259200})"), 0);
    EXPECT_EQ(offer(R"({"last_purchase": 3, "last_purchase_time": 259201})"), 2);
    // 777601 seconds are nine days and a second. That is enough after a purchase of 15, whereas 16
    // still brings no offer at 1944000, which is 22.5 days.
    EXPECT_EQ(offer(R"({"last_purchase": 15, "last_purchase_time": 777601})"), 2);
    EXPECT_EQ(offer(R"({"last_purchase": 16, "last_purchase_time": 1944000})"), 0);
    // The time inside store_info wins over the one beside last_purchase: 1944001 decides here, not
    // 1.
    EXPECT_EQ(offer(R"({"last_purchase": 16, "last_purchase_time": 1, "store_info": {"last_purchase_time": 1944001}})"),
              2);
}

TEST_F(PurchasesTest, BoosterTipsShowAtEveryTenthLevel) {
    const auto shows = [&](int level) {
        user.setLevel(level);
        return StoreControl::getInstance().displayBooster(1);
    };
    login(R"({"user_id": 7, "booster_tips": {"level_burst": 5}})");
    // With level_burst at 5 the tip shows at 35, which ends in 5, but neither at level 5 itself
    // nor at 36.
    EXPECT_TRUE(shows(35));
    EXPECT_FALSE(shows(5) || shows(36) || StoreControl::getInstance().displayBooster(2));
    // The same level that showed the tip above shows none while levelBurstLeft is 1.
    app.replace<noting::Store>().levelBurstLeft = 1;
    EXPECT_FALSE(shows(35));
}

}
}
