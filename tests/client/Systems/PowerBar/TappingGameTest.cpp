// The tapping game that the player has bought: he has its whole time.

#include "rig/PopupSteps.h"
#include "src/UI/Dialog.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

struct TappingGameTest : LiveGame {
    // The time is parsed from the first five characters of the label, so a test sees what the
    // player sees; the comparisons allow 0.1 for it.
    double clock() const { return Value(textOf("label_countdown_deluxe").substr(0, 5)).asNumber(); }
    // The first check matters when no dialog has this key: without it a missing dialog would equal
    // a missing front dialog.
    static bool isInFront(std::string_view key) {
        return popups().getDialog(key) && frontDialog() == popups().getDialog(key);
    }
    void runSteps(std::initializer_list<const char*> lines) {
        for (const char* line : lines) step(line);
    }
};

}

TEST_F(TappingGameTest, TheBoughtGameBeginsAfterWhatElseThePurchaseHasWon) {
    logIn({"on challenge store", "level 30", "vip points 1000000", "activity on store_blast",
           "activity on lucky_winnerII", "challenge power_bar"});
    order("set challenge.power_bar.bought true");  // the first is too cheap for a blast
    runSteps({"wait node btn_ready", "tap btn_ready", "wait node collect_node", "wait 1",
              "tap collect_node.btn_collect", "wait node buy_node.btn_buy", "wait 3", "tap buy_node.btn_buy", "wait 1",
              "tap btn_pay", "wait node btn_collect", "wait 1", "tap btn_collect"});
    play(15);
    // The wheel that the purchase has won comes first and holds the bought game back. The
    // assertion must stop the test here, since the dialog is used just below.
    ASSERT_TRUE(isInFront("store_blast_wheel"));
    EXPECT_FALSE(shown("btn_cannon"));
    popups().getDialog("store_blast_wheel")->hide();
    step("wait node btn_cannon within 10");
    // The game starts without another tap on btn_ready, and none of its 20 seconds has run out
    // behind the wheel.
    EXPECT_NEAR(clock(), 20, 0.1);
    runSteps({"wait node collect_node.btn_collect", "wait 2", "tap collect_node.btn_collect", "wait gone btn_cannon"});
    play(5);
    EXPECT_TRUE(isInFront("lucky_winnerII_ticket")) << "what waited for the game";
}

TEST_F(TappingGameTest, ABoughtGameThatIsBookedDuringAnotherOneComesNext) {
    logIn({"on challenge", "level 30", "challenge power_bar"});
    runSteps({"wait node btn_ready", "tap btn_ready", "wait node btn_cannon"});
    // Both orders arrive while the first game is still running, so the bought one has to wait for
    // its prize to be collected.
    order(R"(set challenge.power_bar.resume {"paid": 2, "progress": 0.4})");
    order("challenge power_bar premium");
    runSteps({"wait node collect_node.btn_collect", "wait 2", "tap collect_node.btn_collect",
              "wait node btn_ready within 10"});
    // Two paid milestones and a fill of 0.4 make the next game open with its second stage reached
    // instead of empty.
    EXPECT_TRUE(shown("stage2.num_reach_node")) << "it goes on where he bought it";
}

TEST_F(TappingGameTest, ABoughtGameThatIsBookedDuringTheNextOnesOfferBeginsThere) {
    // Two games are queued because the second one has to reach its own offer before the purchase
    // of the first is booked.
    logIn({"on challenge store", "level 30", "challenge power_bar", "challenge power_bar"});
    // Nobody taps the cannon here: the game runs out by itself, and the steps end at its offer,
    // ready to buy.
    const auto playToOffer = [this] {
        runSteps({"wait node btn_ready", "tap btn_ready", "wait node collect_node.btn_collect", "wait 2",
                  "tap collect_node.btn_collect", "wait node buy_node.btn_buy", "wait 3"});
    };
    playToOffer();
    // The answer to the purchase is held back, so he leaves the first offer with the payment
    // pending and it is booked only while the second offer is open.
    for (int resent = 0; resent < 5; ++resent) order("late 75 new_pay");
    runSteps({"tap buy_node.btn_buy", "wait 1", "tap btn_pay", R"(wait text "Your purchase is kept")", "wait 1", "back",
              "wait 2", "back", "wait 2", "back"});
    playToOffer();
    runSteps({R"(wait text "THANK YOU!")", "wait 1", "tap btn_collect", "wait node btn_cannon within 10"});
    EXPECT_NEAR(clock(), 20, 0.1);
}

TEST_F(TappingGameTest, TheClockStandsStillWhileHeCannotTap) {
    logIn({"on challenge reward", "level 30", R"(reward give {"coins": 500000})", "challenge power_bar premium"});
    runSteps({"wait node btn_ready", "tap btn_ready", "wait node btn_cannon"});
    // A dialog and a prize are both lined up behind the running game, and neither may come in
    // front of crazy_click.
    popups().addDialogToPopupTail("setting");
    step("reward collect");
    play(5);
    EXPECT_TRUE(isInFront("crazy_click")) << "neither an offer nor a prize takes his taps";

    // Forty seconds follow, twenty in the background and twenty beneath vip_detail. That is twice
    // the length of the game, so a clock that ran on would have ended it.
    const double before = clock();
    step("background");
    play(20);
    step("foreground");
    popups().popupDialogDirectly("vip_detail");
    step("wait node node_coins within 5");  // the game no longer holds up the prize
    play(20);
    EXPECT_NEAR(clock(), before, 0.1);
    tap("btn");
    play(5);
    // The clock goes on only once the dialog is hidden. Two seconds later it stands exactly two
    // lower, so the five seconds after the tap were not charged either.
    popups().getDialog("vip_detail")->hide();
    play(2);
    EXPECT_NEAR(clock(), before - 2, 0.1);

    runSteps({"wait node collect_node.btn_collect", "wait 2", "tap collect_node.btn_collect", "wait gone btn_cannon"});
    play(5);
    // The dialog that was queued during the game gets its turn after the prize is collected.
    EXPECT_TRUE(isInFront("setting"));
}

}
