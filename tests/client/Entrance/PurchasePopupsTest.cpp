// What a purchase has won beside its goods: each popup is seen, one after the other, and pays what it shows.

#include "rig/PopupSteps.h"
#include "server/Account.h"
#include "server/Shop.h"
#include "src/Hosts/ActivityCenter/PrizeBoard.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

struct PurchasePopupsTest : LiveGame {
    static bool isOpen(std::string_view key) { return popups().getDialog(key) != nullptr; }
    // Asking isOpen first matters: with no dialog at all, both sides of the comparison would be
    // null and equal.
    static bool isInFront(std::string_view key) { return isOpen(key) && frontDialog() == popups().getDialog(key); }

    void start(std::initializer_list<const char*> activities) {
        std::vector<std::string> orders{"on store", "level 30", "vip points 1000000"};
        for (const char* name : activities) orders.push_back(std::string("activity on ") + name);
        logIn(orders);
        // Clears what the login itself has brought up, so that what opens later comes from the
        // purchase.
        step("close popups");
    }
    void startAutomaticSpins() {
        for (const char* line : {"tap theme_102", "wait node btn_spin", "wait 3", "close popups", "hold btn_spin"})
            step(line);
        tap("btn_500");
        play(2);
    }
    // Reads the prize from the first child of the board's place, which must have one when it is
    // shown. If the place is missing or holds something else, the result is an empty Value, which
    // no real prize equals.
    Value shownPrize() const {
        const Node* place = shown("root.body.board");
        const auto* board = place ? dynamic_cast<PrizeBoard*>(place->children().front().get()) : nullptr;
        return board ? board->shownPrize() : Value();
    }
    // Goes through the whole purchase, including the collect button of the goods. Tests that need
    // to see the goods' own popup call pay alone.
    void buy(int item) {
        step("buy " + std::to_string(item));
        pay();
        tap("btn_collect");
        play(3);
    }
    void pay() {
        play(1);
        tap("btn_pay");
        play(1.5);
    }
};

}

TEST_F(PurchasePopupsTest, TheNextOneWaitsForTheGiftThatHePicks) {
    for (const bool isRefused : {false, true}) {
        SCOPED_TRACE(isRefused);
        start({"2020_bonus", "balloon_challenge"});
        buy(11);
        // Emptying coin_rush makes the pick fail, while the other case lets it succeed after three
        // seconds, within the five that are played. A picked gift shows its own popup first; a
        // refused one leads straight to the next in the queue.
        order(isRefused ? "set coin_rush {}" : "late 3 pick_or_send_inbox");
        tap("choice2");
        play(5);
        if (!isRefused) {
            ASSERT_TRUE(isInFront("new_year_bonus"));
            tap("btn_collect");
            play(2);
        }
        EXPECT_TRUE(isInFront("balloon_challenge_buy_popup"));
    }
}

TEST_F(PurchasePopupsTest, WhatTheReplyQueuesComesAfterABlast) {
    start({"birthday_challenge", "store_blast_deluxe"});
    buy(11);
    ASSERT_TRUE(isInFront("store_blast_deluxe_wheel"));
    // The tip is already queued by the reply but has to stay back until the wheel has been spun
    // and collected.
    EXPECT_FALSE(isOpen("birthday_challenge_tip_popup"));
    for (const char* button : {"btn_spin", "btn_collect"}) {
        tap(button);
        play(6);
    }
    EXPECT_TRUE(isInFront("birthday_challenge_tip_popup"));
}

TEST_F(PurchasePopupsTest, WhatIsBoughtIsSeenAloneAndThenWhatItHasWon) {
    constexpr int kEmeraldBank = 210;
    const struct {
        std::initializer_list<const char*> activities;
        int item;
        const char *bought, *won;
    } kCases[] = {
        {{"store_blast"}, kEmeraldBank, "emeralds_dialog", "store_blast_wheel"},
        {{"three_stage_promotion", "lucky_winnerII"},
         server::offerItem(21082, 1.99),
         "three_stage_promotion_prize_popup",
         "lucky_winnerII_ticket"},
        {{"one_plus_one_free_v2", "lucky_winnerII"},
         server::offerItem(21084, 4.99),
         "one_plus_one_free_v2_popup",
         "lucky_winnerII_ticket"},
        {{"new_year_combination_promotion", "purchase_blast"},
         server::offerItem(21095, 9.99, 1),
         "new_year_combination_promotion_collect_popup",
         "purchase_blast_res"},
    };
    for (const auto& each : kCases) {
        SCOPED_TRACE(each.bought);
        start(each.activities);
        order("set new_year_combination_promotion.bought 1");  // its first bundle is too cheap for a blast
        step("buy " + std::to_string(each.item));
        pay();
        std::vector<std::string> seen;
        // Watches for 30 seconds in steps of half a second. On every fourth step (i = 3, 7, 11),
        // thus every two seconds, back closes what is in front and lets the next one come.
        for (int i = 0; i < 60; ++i) {
            play(0.5);
            // A popup that stays open is noted once, but one that returns after the other is noted
            // again, so the final comparison also catches a repeat.
            for (const char* key : {each.bought, each.won})
                if (isOpen(key) && (seen.empty() || seen.back() != key)) seen.emplace_back(key);
            ASSERT_FALSE(isOpen(each.bought) && isOpen(each.won));
            if (i % 4 == 3 && frontDialog()) step("back");
        }
        EXPECT_EQ(seen, (std::vector<std::string>{each.bought, each.won}));
        step("expect ledger");
    }
}

TEST_F(PurchasePopupsTest, WhatHeHasBoughtDuringAutomaticSpinsWaitsForHim) {
    start({"store_blast", "limited_time_promotion"});
    startAutomaticSpins();
    buy(11);
    step("wait node root.body.board within 10");
    // The wheel stays in front for all of these 20 seconds: automatic spins don't close it on the
    // player's behalf.
    play(20);
    EXPECT_TRUE(isInFront("store_blast_wheel"));
}

TEST_F(PurchasePopupsTest, WhoHasLeftAfterAPurchaseHoldsTheSpinsForOneMinute) {
    start({"2020_bonus", "balloon_challenge"});
    startAutomaticSpins();
    buy(11);
    step("wait text \"Pick one!\" within 10");
    // After 50 seconds the choice is still open. It announces its end and is gone at most 30
    // seconds later, together with the popup that was queued behind it.
    play(50);
    ASSERT_TRUE(showsText("Pick one!"));
    step("wait text \"holds 25 more\" within 15");
    play(15);
    EXPECT_FALSE(frontDialog());
}

/// Its parameter is a blast, which both purchases win.
struct TwoPurchasesTest : PurchasePopupsTest, testing::WithParamInterface<const char*> {};

TEST_P(TwoPurchasesTest, TheWheelIsSeenThenEachBlastPaysWhatItShows) {
    const std::string blast = GetParam();
    start({"spinup", GetParam()});
    step("buy 11");
    pay();
    tap("btn_buy");  // the spin-up's wheel
    pay();
    // The result stays in front for ten seconds although two blasts are already waiting; neither
    // may cover it.
    for (int second = 0; second < 10; ++second) {
        ASSERT_TRUE(isInFront("spinup_result"));
        play(1);
    }
    EXPECT_TRUE(showsText("YOU WON!"));
    tap("btn_collect");
    play(4);

    for (int purchase = 0; purchase < 2; ++purchase) {
        SCOPED_TRACE(purchase);
        // Copied before the spin, because paying takes the first entry away. The list holds 2
        // entries in the first round and 1 in the second.
        const Value waiting = account()[blast]["waiting"];
        ASSERT_EQ(waiting.size(), 2u - purchase);
        // With equal prizes, a board that showed the wrong purchase would go unnoticed.
        if (waiting.size() == 2) ASSERT_NE(waiting[0]["prize"], waiting[1]["prize"]);
        // Not every blast has a wheel to start; the others open their board without it.
        if (shown("btn_spin")) tap("btn_spin");
        play(8);
        EXPECT_EQ(shownPrize(), waiting[0]["prize"]);
        // The first prize is left by closing and the second by collecting: both ways must pay.
        step(purchase == 0 ? "tap btn_close" : "tap btn_collect");
        play(6);
    }
    EXPECT_TRUE(popups().isFree());
    step("expect ledger");
}

// The last argument names each test after its blast, which works because the names consist of
// letters and underscores only.
INSTANTIATE_TEST_SUITE_P(Blasts, TwoPurchasesTest,
                         testing::Values("purchase_blast", "store_blast", "store_blast_deluxe",
                                         "purchase_blast_deluxe"),
                         [](const auto& blast) { return std::string(blast.param); });

}
