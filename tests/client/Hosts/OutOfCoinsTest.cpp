/*
 * Tests which offers a player sees when his coins run out, and in what order. Each offer's source
 * is replaced by one that notes the offer in seen and goes on at once, so a chain started by run
 * is complete when the call returns. The set applying decides what the sources say about their own
 * condition. The later tests play real spins and check that the chain starts only when no prize
 * can still help the player.
 */
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <gmock/gmock.h>

namespace ravo {

namespace {

/// Every offer notes that it was shown, and closes at once.
struct OutOfCoinsTest : LiveGame {
    using Offer = DialogControl::Offer;
    using enum DialogControl::Offer;
    using Offers = std::vector<Offer>;

    OutOfCoinsTest() { begin(); }
    void begin(const std::vector<std::string>& orders = {}) {
        logIn(orders);
        // In group 1 the chain also offers the extra popups and open_rwc; the tests that set 0 see
        // neither.
        User::getInstance().setOOCPopABTest(1);
        // The first function answers whether the offer applies, the second stands for showing it.
        // Without the call of next the chain would stop at that offer.
        for (const Offer offer : chain().getHandleProcess())
            chain().setSource(offer, {[this, offer] { return applying.contains(offer); },
                                      [this, offer](Once<> next) {
                                          seen.push_back(offer);
                                          next();
                                      }});
    }
    static DialogControl& chain() { return DialogControl::getInstance(); }

    // The store's list is set anew for each run, so an earlier one has no effect. The exchange
    // empties seen for the next run.
    Offers run(const char* storeInfo = "{}", LowestFreeData bet = {}) {
        StoreControl::getInstance().updatePurchaseItems(json::parse(storeInfo));
        chain().outofcoins(false, bet);
        return std::exchange(seen, {});
    }

    void enterSlot() {
        step("close popups");
        tap("theme_101");
        step("wait node btn_spin");
        play(3);
        step("close popups");
    }

    std::set<Offer> applying;
    Offers seen;
};

TEST_F(OutOfCoinsTest, TakesOneEntryOfTheStoresListAStep) {
    // The entry of type 5 brings promotion although that is not in applying. The entry piggy falls
    // back to the store until piggy applies.
    const char* info = R"({"out_of_coins": [{"type": 5}, {"type": "piggy"}]})";
    EXPECT_EQ(run(info), (Offers{promotion, store, multi_share_invite_popup, open_rwc})) << "without a money bank";
    applying = {piggy, special_grade_bundle, show_reward_ad};
    EXPECT_EQ(run(info),
              (Offers{promotion, piggy, special_grade_bundle, multi_share_invite_popup, show_reward_ad, open_rwc}));
    // Outside the test group, and with an empty list, piggy and special_grade_bundle stay away
    // although they still apply.
    User::getInstance().setOOCPopABTest(0);
    EXPECT_EQ(run(), Offers{show_reward_ad});
}

TEST_F(OutOfCoinsTest, TheTestGroupSeesTheUpgradeAfterTheDeal) {
    User::getInstance().setOOCPopABTest(0);
    applying = {welcome_back_upgrade, promotion};
    EXPECT_EQ(run(), (Offers{welcome_back_upgrade, promotion}));
    chain().is30304ABtest = [] { return true; };
    EXPECT_EQ(run(), (Offers{promotion, welcome_back_upgrade}));
}

TEST_F(OutOfCoinsTest, TheExtraPopupRotatesFromChainToChain) {
    applying = {turn_on_notification, collect_user_email};
    // One extra popup per chain: the place in the rotation outlives the run, and the fourth chain
    // starts over with the first popup.
    for (const Offer extra :
         {multi_share_invite_popup, turn_on_notification, collect_user_email, multi_share_invite_popup})
        EXPECT_EQ(run(), (Offers{extra, open_rwc}));
}

TEST_F(OutOfCoinsTest, DeclinedFreeCoinsComeOnceAndNeverInAHighRoom) {
    const char* info = R"({"lowest_free": {"coins": 100}, "out_of_coins": [{"type": "store"}]})";
    applying = {turn_on_notification};
    EXPECT_EQ(run(info, {.isMinBet = true}),
              (Offers{lowest_free, store, turn_on_notification, multi_share_invite_popup, open_rwc}));
    // Looking at the front is enough, since the free coins would come before the store.
    EXPECT_EQ(run(info, {.isMinBet = true, .isHigh = true}).front(), store);
}

TEST_F(OutOfCoinsTest, NothingIsOfferedBeforeThePrizesOfTheLastSpinAreTaken) {
    // One losing spin takes everything, so the chain is due as soon as it ends.
    order("coins 100");  // the lowest bet
    tap("theme_101");
    step("wait node btn_spin");
    play(3);
    // First the player gets coins while the popup is open, and closing it starts no chain. These
    // 100 also pay for the spin of the second round, where nothing helps and the chain must
    // follow.
    for (const bool prizeHelps : {true, false}) {
        order("slot lose");
        tap("btn_spin");
        popups().addDialogToPopupTail("store");
        play(6);
        ASSERT_TRUE(popups().getDialog("store"));
        EXPECT_TRUE(seen.empty());
        if (prizeHelps) {
            // The server's account and the client's display are changed separately, so both need
            // the new coins.
            order("coins 100");
            step("player coins 100");
        }
        step("back");
        play(2);
        EXPECT_EQ(seen.empty(), prizeHelps);
    }
}

TEST_F(OutOfCoinsTest, TheLastCoinsMayWinAnActivitysPrize) {
    // With 29 points this one spin is enough to reach the prize, and it also uses up the last
    // coins.
    begin({"level 10", "activity on ultimate_quest tid=101", "set ultimate_quest.points 29", "coins 100"});
    enterSlot();
    order("slot lose");
    tap("btn_spin");
    step("wait node btn_collect within 10");
    play(3);
    EXPECT_TRUE(seen.empty());
    tap("btn_collect");
    play(5);
    EXPECT_TRUE(seen.empty()) << "it has brought new coins";
}

TEST_F(OutOfCoinsTest, WhoTapsSpinWithoutCoinsIsOfferedThemOnce) {
    order("coins 100");
    enterSlot();
    order("slot lose");
    tap("btn_spin");
    // The taps go on for up to ten seconds, during the spin and after it, until the first offer is
    // seen. However many fell in between, one chain may run.
    for (int taps = 0; taps < 100 && seen.empty(); ++taps) {
        play(0.1);
        tap("btn_spin");
    }
    play(5);
    EXPECT_EQ(std::ranges::count(seen, open_rwc), 1);
}

}

}
