/*
 * Checks the Around the World features that other activities lead into: bet tips, the timing of an
 * offer, and goods that are bought. The bet rules are computed from plain values and need no game,
 * while the other tests run in a logged-in one. The purchase tests go from popup to payment to
 * collect, then compare the client's totals with fixed values or with the account. Logging in
 * again shows what survives a restart.
 */
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/ATW/ActivityComponent_ATW.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

TEST(LinkedToAtwRules, TheBoostDaysTipFollowsTheBet) {
    // The bounds are 1000 and 5000. A rise from below 1000 gives a negative type, so 500 to 2000
    // is -2 where the room allows 10000 and -1 where it stops at 3000. An empty type is not the
    // same as 0: 6000 to 8000 has none, 8000 to 6000 has 0.
    const struct {
        double roomMax;
        std::optional<double> last;
        double bet;
        std::optional<int> type;
    } cases[] = {{3000, 500, 2000, -1},  {3000, 2000, 2500, 1},  {3000, 2500, 800, 0},    {10000, 500, 2000, -2},
                 {10000, 500, 6000, -3}, {10000, 2000, 6000, 3}, {10000, 6000, 8000, {}}, {10000, 8000, 6000, 0},
                 {10000, 6000, 3000, 2}, {10000, {}, 600, 0},    {10000, {}, 3000, 2},    {10000, 3000, 3000, 0}};
    // The extra parentheses keep the commas inside the braces from splitting the macro's
    // arguments. A missing last bet is printed as 0.
    for (const auto& [roomMax, last, bet, type] : cases)
        EXPECT_EQ((BoostDayBets{1000, 5000, roomMax}.tipType(last, bet)), type) << last.value_or(0) << " to " << bet;
}

struct LinkedToAtwTest : LiveGame {};

TEST_F(LinkedToAtwTest, TheOfferPopsOnceADayAndHourlyAfterAPurchase) {
    logIn();
    const WildOfferGate gate("atw_wild_bag");
    // Five o'clock UTC on a whole day, where the offer's day turns: the first two checks lie two
    // seconds apart and both pass.
    const int64_t five = 20000 * int64_t{86400} + 5 * 3600;
    EXPECT_TRUE(gate.isPopEnabled(true, five - 1));
    EXPECT_TRUE(gate.isPopEnabled(true, five + 1)) << "a new day";
    EXPECT_FALSE(gate.isPopEnabled(true, five + 3 * 3600));
    gate.savePurchaseTs(five + 1800);
    EXPECT_FALSE(gate.isPopEnabled(true, five + 3600));
    // Passing false asks without using up the pop, so the same second still passes with true, and
    // that call then blocks the next second. It is 3600 seconds after the pop at five + 1, but
    // only 1801 after the purchase.
    EXPECT_TRUE(gate.isPopEnabled(false, five + 3601));
    EXPECT_TRUE(gate.isPopEnabled(true, five + 3601));
    EXPECT_FALSE(gate.isPopEnabled(true, five + 3602));
}

TEST_F(LinkedToAtwTest, ABoughtWildBagWaitsAcrossARestartAndComesOnce) {
    logIn({"on atw store", "level 20", "set atw.guide 7", "activity on atw_wild_bag_game"});
    step("popup atw_wild_bag_game_popup");
    for (const char* button : {"line1.btn", "btn_pay", "btn_collect"}) {
        step(std::string("wait node ") + button);
        play(1);
        tap(button);
    }
    play(5);
    // The bag is paid for but nothing has been chosen from it, so the choice has to come back by
    // itself after this login.
    logIn();
    step("wait node line1");
    play(1);
    tap("btn_collect");
    // A long wait, so that a second offer or a repeated request would have time to appear before
    // the checks.
    play(25);
    EXPECT_EQ(sent("collect_choose_one").size(), 1u);
    EXPECT_EQ(atw().wild().getWildBagTotalPoint(), 5000);
    EXPECT_FALSE(shown("line1"));
}

TEST_F(LinkedToAtwTest, TheUpgradedWildBagIsSold) {
    logIn({"on atw store", "level 20", "set atw.guide 7", "activity on wild_bag_upgrade"});
    step("popup wild_bag_upgrade_popup");
    for (const char* button : {"btn_buy", "btn_pay", "btn_collect"}) {
        step(std::string("wait node ") + button);
        play(1);
        tap(button);
    }
    play(8);
    EXPECT_EQ(atw().wild().getWildBagTotalPoint(), 10000);
    // The total must be kept by the account, and the login must not add the 10000 again.
    logIn();
    EXPECT_EQ(atw().wild().getWildBagTotalPoint(), 10000);
}

TEST_F(LinkedToAtwTest, ABoosterOfTheChallengeShowsTheGoodsThatItBringsOnce) {
    // The same deal is bought at level 20 and at level 8. The extras and the bag dialog may appear
    // only in the first case.
    for (const bool isOpen : {false, true}) {
        SCOPED_TRACE(isOpen ? "Around the World is open" : "below its level");
        logIn({"on challenge atw store", isOpen ? "level 20" : "level 8", "set atw.guide 7", "challenge game bingo",
               "activity on bingo_booster_deal1"});
        step("close popups");
        step("popup bingo_booster_deal1_popup");
        play(1);
        EXPECT_EQ(shown("btn_extras") != nullptr, isOpen);
        for (const char* button : {"btn_buy", "btn_pay", "btn_collect", "root.btn"}) {
            step(std::string("wait node ") + button);
            play(12);  // a keep-alive tells of the goods, too
            tap(button);
        }
        play(1);
        EXPECT_EQ(popups().getDialog(ATW_POPUP::BAG_PRIZE_SINGLE) != nullptr, isOpen);
        // Goods added both by the purchase and by a keep-alive would put the client's amounts
        // above those of the account.
        EXPECT_EQ(atwModel().getAllCommodityData(), account()["atw"]["all_shop_goods"]);
    }
}

}
}
