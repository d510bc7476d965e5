/*
 * Checks the daily slot from its bare rules up to whole visits. The first three tests call the
 * rule functions with small JSON records and need no game. The others run a client against a
 * server: logIn sets up the account, order changes the server's side, step waits for nodes or
 * moves the clock, and play lets game time pass. Order matters in them, since a server order has
 * to come before the request it should affect, and taps come after a wait for their node. The last
 * two tests use the same fixture for the pachinko and the spinup rules.
 */
#include "engine/storage/Files.h"
#include "src/Absent/LuckySmashController.h"
#include "src/Absent/Pachinko.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Network/Socket.h"
#include "src/Systems/DailyBonus/DailyBonusController.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/Systems/DailyBonus/Slot/GameController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

using namespace dailySlotRules;

// Row 1 takes the last entry of the paytable and row 13 the first, so 2000000 times 3 reads 6M and
// 5000 times 1.15 gives 5750.
TEST(DailySlotRulesTest, RowsRunBackwardsAndTheTotalHasFourDecimals) {
    const Value paytable = json::parse("[5000, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 2000000]");
    EXPECT_EQ(rowText(1, rowValue(paytable, 1, 3)), "6M");
    // The factor is rounded to 1.0000 before it multiplies; unrounded it would add nearly 100
    // coins to the 2,000,000.
    EXPECT_EQ(rowValue(paytable, 1, 1.00004999), 2'000'000);
    EXPECT_EQ(rowValue(paytable, 13, 1.15), 5750);
    // The product is 2.15625, which lies exactly between two values of four decimals. A last-bit
    // difference from the order of the factors could tip the rounding, so both orders must give
    // the same coins.
    EXPECT_EQ(rowValue(paytable, 1, 1.15 * 1.25 * 1.5), rowValue(paytable, 1, 1.5 * 1.25 * 1.15));
    // 1.2 minus 1 falls slightly below 0.2 in binary, so cutting off the fraction would print 19.
    EXPECT_EQ(percentText(1.2), "+20%");
}

TEST(DailySlotRulesTest, TheWinIndexIsTheRowPlusOne) {
    // Index 2 stands for row 1 and index 14 for row 13. Index 1 and index 15 lie just outside the
    // thirteen rows and light nothing.
    const std::pair<int, std::optional<Highlight>> cases[] = {
        {1, std::nullopt}, {2, Highlight{1, 2}}, {5, Highlight{4, 3}}, {14, Highlight{8, 4}}, {15, std::nullopt}};
    Value record = json::parse(R"({"result": {"item_list": [[1], [2], [3]]}})");
    for (const auto& [index, highlight] : cases)
        EXPECT_EQ(highlightOf(*SpinResult::read(record.set("win_index", index))), highlight) << index;
    EXPECT_EQ(highlightOf(*SpinResult::read(record.set("is_jp", 1))), (Highlight{0, 1}));
    // Two item lists are not enough for a result: read returns nothing, although total_win is
    // present.
    EXPECT_FALSE(SpinResult::read(json::parse(R"({"total_win": 5, "result": {"item_list": [[1], [2]]}})")));
}

TEST(DailySlotRulesTest, TheCharmBubbleIsForAPurchaseThatFillsTheCard) {
    // 2 plus 2 and 3 plus 1 both fill a card of four.
    EXPECT_TRUE(completesLuckyCharms(2, json::parse(R"({"lucky_charms_gold_benefit": 2})")));
    // A gold benefit of 0 must not hide the ordinary benefit beside it.
    EXPECT_TRUE(completesLuckyCharms(3, json::parse(R"({"lucky_charms_gold_benefit": 0, "lucky_charms_benefit": 1})")));
    // A card that already holds four is not completed again by one more.
    EXPECT_FALSE(completesLuckyCharms(4, json::parse(R"({"lucky_charms_benefit": 1})")));
}

struct DailySlotTest : LiveGame {
    // Needs the machine to be open or on its way. It returns with the win on screen and still
    // uncollected, after another 1.5 seconds in which the win can settle before a test reads or
    // taps it.
    void spin() {
        step("wait node top_normal.spin_spine");
        tap("top_normal.spin_btn");
        step("wait node win_normal.btn_collect");
        play(1.5);
    }
};

// Forces each row in turn and compares three things: the lines in the server's config, the row the
// client reports, and the coins the client works out from paytable and multipliers.
TEST_F(DailySlotTest, EveryLineOfTheServerCanBeShownAndPaysWhatItsRowPromises) {
    logIn({"on daily", "level 37", "set vip_level 2"});
    const Value machine = json::parse(app().files().read("config/daily_slot.json").value_or(""));
    for (int row = 1; row <= kRows; ++row) {
        for (const Value& line : machine["rows"][row - 1]["lines"].items())
            for (size_t reel = 0; reel < kReels; ++reel) {
                int places = 0;
                // Counts how often the line's symbol occurs on its reel. With 0 places the line
                // could not be shown, and with 2 its stop would be ambiguous.
                for (const Value& key : machine["reels"][reel].items()) places += key == line[reel];
                EXPECT_EQ(places, 1) << "row " << row;
            }
        order("daily win " + std::to_string(row));
        // 86400 seconds are one day. Without this step the next collect would fall on a day whose
        // spin is used, as the check after the loop shows.
        step("server clock 86400");
        dailySlot().collectDailyBonus();
        play(1);
        const auto result = dailySlot().getSocWinInfo(false);
        ASSERT_TRUE(result);
        EXPECT_EQ(result->row, row);
        const double total = dailyBonus().getSocLevelMultiplier() * dailyBonus().getSocVipMul();
        EXPECT_EQ(result->win, rowValue(dailySlot().daily_bonus_paytable(), row, total));
        dailySlot().collectSOC(false, *result, nullptr);
        play(1);
        dailySlot().collectSOC(false, *result, nullptr);  // refused, and taken back
        step("expect ledger");
    }
    // The clock is not moved this time, so the server has to refuse.
    dailySlot().collectDailyBonus();
    play(1);
    EXPECT_TRUE(dailySlot().hasFailed(false)) << "one spin a day";
}

TEST_F(DailySlotTest, ThePopsComeInTheirOrderAndRaiseTheRowsOnArrival) {
    logIn({"on daily"});
    // The three factors differ, so the label tells which of them have been applied: 25K times 1.5
    // is 37.5K, times 1.2 is 45K, times 2 is 90K.
    dailySlot().setNewSocData(json::parse(R"({"factors": {"slot_blast": 1.5, "vip": 1.2, "spin": 2}})"));
    popups().popupDialogDirectly("wheel");
    step("wait node slot_node");
    // Each text is what the row shows while that pop is on screen, before its own factor has
    // arrived.
    const std::pair<const char*, const char*> pops[] = {
        {"slot_blast_node", "25K"}, {"vip.label_mul", "37.5K"}, {"spin_mul_node", "45K"}};
    for (const auto& [node, before] : pops) {
        step(std::string("wait node ") + node + " within 3");
        // A second into the pop the row must still hold the old value; raising it when the pop
        // appears would fail here.
        play(1);
        EXPECT_EQ(textOf("coin_node.label_1"), before);
        EXPECT_FALSE(shown("bg_normal.logo_spine"));
    }
    step("wait node top_normal.spin_spine within 2");
    EXPECT_EQ(textOf("coin_node.label_1"), "90K");
    EXPECT_TRUE(shown("bg_normal.logo_spine"));
}

// Works out the mean win of a spin from the server's weights, multiplies it by the deluxe factor
// and compares it with the coins the store sells for the same price. A change to weights, paytable
// or prices that moves the ratio by more than 5 percent fails.
TEST_F(DailySlotTest, ABoughtDeluxeSpinIsWorthItsPriceAndOneForAVideoLess) {
    for (const int level : {1, 12, 30}) {
        logIn({"on daily store ads", "level " + std::to_string(level)});
        const Value machine = json::parse(app().files().read("config/daily_slot.json").value_or(""));
        const Value paytable = dailySlot().daily_bonus_paytable();
        // The jackpot opens both sums: its weight counts among the weights, and its 25,000,000
        // coins enter the average by that weight.
        double weights = machine["jackpot"]["weight"].asNumber(), average = 25'000'000 * weights;
        for (int row = 1; row <= kRows; ++row) {
            const double weight = machine["rows"][row - 1]["weight"].asNumber();
            weights += weight;
            // The paytable runs backwards, so row 1 reads index kRows - 1 and the last row index
            // 0.
            average += weight * paytable[kRows - row].asNumber();
        }
        const double plain = average / weights * dailyBonus().getSocLevelMultiplier() * dailyBonus().getSocVipMul();
        const double price = machine["deluxe"]["price"].asNumber();
        const Value& pack = StoreControl::getInstance().getStoreInfo()["coin_items"][0];  // at the plain rate
        const double store = pack["coins"].asNumber() / pack["price"].asNumber() * price;
        EXPECT_NEAR(plain * dailySlot().getDeluxeWheelMul() / store, 1, 0.05) << "level " << level;
        step("ads ready");
        // Once an ad is ready the factor drops to 2, checked here for levels 12 and 30; level 1 is
        // left out by the condition.
        if (level >= 4) EXPECT_EQ(dailySlot().getDeluxeWheelMul(), 2) << "for a video";
    }
}

TEST_F(DailySlotTest, ANewPlayersFirstCollectBringsHammersButNoDeluxeOffer) {
    struct Beginner : UserGuideControl {
        bool isNewUser() const override { return true; }
    };
    struct Hammers : LuckySmashController {
        bool canShowSocHammers() const override { return true; }
    };
    logIn({"on daily", "daily win 13"});
    app().replace<Beginner>();
    app().replace<Hammers>();
    bool isClosed = false;
    dailySlot().play(Value::map(), [&] { isClosed = true; });
    spin();
    // Row 13 pays 275; the trailing plus sign leads over to the hammers shown beside the coins.
    EXPECT_EQ(textOf("win_normal.coins.label_coins"), "275 + ");
    EXPECT_TRUE(shown("win_normal.coins.chuizi"));
    tap("win_normal.btn_collect");
    play(4);
    EXPECT_FALSE(isClosed) << "the hammers are shown first";
    play(6);
    // The visit ends without another tap, so no deluxe offer was waiting for an answer.
    EXPECT_TRUE(isClosed);
    EXPECT_EQ(libMM::getIntegerForKey("UserGuide_WheelOfCash"), 1);
}

TEST_F(DailySlotTest, ARefusedResultClosesTheLoadingScreenAndTurnsTheDeviceBack) {
    logIn({"on daily"});
    // Held upright at first, so that the turn for the slot and the turn back can both be seen.
    step("turn");
    order("off daily");
    bool isClosed = false;
    dailySlot().play(Value::map(), [&] { isClosed = true; });
    EXPECT_FALSE(ScreenControl::getInstance().isPortrait);
    play(2);
    EXPECT_TRUE(isClosed);
    EXPECT_TRUE(showsText("could not be loaded"));
    EXPECT_TRUE(ScreenControl::getInstance().isPortrait);
}

// A visit that fails for lack of its package must use up neither the day's spin nor the boost
// bought afterwards.
TEST_F(DailySlotTest, SlotBlastCountsForASpinThatCouldNotBeLoadedBefore) {
    logIn({"on daily", "daily win 13"});
    GameController::wheelLoading().downloadResource();
    play(2);
    order("packages gone");
    dailySlot().play(Value::map());
    step("wait text \"could not be loaded\"");
    play(1);
    tap("btn");
    order("packages well");
    step("buy " + dailySlot().getBoosterSale()["item_id"].asText());
    step("wait node btn_pay");
    play(1);
    tap("btn_pay");
    step("wait node btn_collect");
    play(1);
    tap("btn_collect");
    play(5);
    tap("btn");
    play(2);
    dailySlot().play(Value::map());
    spin();
    // Twice the 275 that row 13 pays without the boost.
    EXPECT_EQ(textOf("win_normal.coins.label_coins"), "550");
}

TEST_F(DailySlotTest, TheSaleClosesAfterItsPurchaseEvenWhenNoEventComes) {
    logIn({"on daily daily_sale", "set daily_slot.count 1"});
    dailySlot().play(Value::map());
    play(1);
    tap("btn_buy");
    step("wait node btn_pay");
    play(1);
    tap("btn_pay");
    play(10);
    EXPECT_TRUE(popups().getDialog("soc_booster_sale")) << "the purchase's result still shows";
    // The answer to collect_store is held back for 60 seconds while the wheel must come within 10,
    // so the sale cannot be waiting for that answer.
    order("late 60 collect_store");
    tap("btn_collect");
    step("wait node Node_wheel within 10");
}

TEST_F(DailySlotTest, AMiniGameMissionGivesASpinOnTopOfTheDays) {
    logIn({"on daily", "level 30", "activity on mini_game_mania", "daily win 13", "set daily_slot.count 1"});
    order("set mini_game_mania.points 100");
    // Sends the mission's request directly. The test never calls play on the slot, so the machine
    // has to open by itself for spin() to go on.
    potp().send("pick_or_send_inbox", Value::map({{"activity", "mini_game_mania"}}));
    spin();
    tap("win_normal.btn_collect");
    step("wait node deluxe_mul_node");
    EXPECT_TRUE(dailySlot().isReady());
}

// A pachinko whose download ends when the test says so and whose start is never answered. It
// records how often it was started and with what data it was opened.
struct SlowPachinko : Pachinko {
    bool isOpen() const override { return true; }
    bool hasDownloadedVeDiveRe() const override { return isThere; }
    void downloadVeDiveReResource(std::function<void(int)>, std::function<void(bool)> onDone) override {
        // Kept rather than called, which leaves the download pending until the test calls
        // endDownload with success or failure.
        endDownload = std::move(onDone);
    }
    bool isShowPlayDialog(std::string_view) const override { return true; }
    void reqeustStartBeQingGe(int) override { ++starts; }
    void showVeDiveReMainDialogs(const Value& data, Once<> closed) override {
        opened.push_back(data);
        // Closes at once, so the caller is not left waiting for a dialog that does not exist.
        closed();
    }
    bool isThere = false;
    int starts = 0;
    std::function<void(bool)> endDownload;
    std::vector<Value> opened;
};

TEST_F(DailySlotTest, ThePachinkoOpensOnceWithoutAnAnswerToItsStartButNotWithoutItsPackage) {
    logIn();
    SlowPachinko& game = app().replace<SlowPachinko>();
    dailyBonus().showVeDiveReDialogs(Value::map());
    game.endDownload(false);
    play(1);
    EXPECT_TRUE(showsText("could not be loaded"));
    EXPECT_TRUE(shown("theme_101"));
    EXPECT_TRUE(game.opened.empty());
    tap("btn");

    dailyBonus().showVeDiveReDialogs(json::parse(R"({"show_state": 1})"));
    // Set before the download is reported as done, so that a check for the package made in the
    // callback finds it.
    game.isThere = true;
    game.endDownload(true);
    play(10);
    // Counts over both calls, the one whose download failed included, while opened holds a single
    // entry.
    EXPECT_EQ(game.starts, 2);
    EXPECT_EQ(game.opened, std::vector{json::parse(R"({"show_state": 1, "isPortrait": false})")});
}

TEST_F(DailySlotTest, TheSpinupRulesTurnOnePageForTwoQuickTaps) {
    logIn();
    step(R"(popup spinup_info {"page": 3})");
    EXPECT_FALSE(shown("root.info"));
    tap("btn_right");
    // Comes while the first turn is still running and must be dropped; otherwise page 4 would be
    // passed over.
    tap("btn_right");
    play(1);
    EXPECT_TRUE(shown("page4"));
    tap("btn_right");
    play(1);
    EXPECT_TRUE(shown("info_super"));
    EXPECT_FALSE(shown("btn_right"));
}

}

}
