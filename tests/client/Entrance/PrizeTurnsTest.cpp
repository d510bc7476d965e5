// A prize that arrives while a slot is played: the spin before it is seen, and so is the prize.

#include "src/Common/ThemePause.h"
#include "src/UI/Dialog.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

namespace {

struct PrizeTurnsTest : LiveGame {
    // The reward waits on the server from the login on; a test fetches it with "reward collect" at
    // the moment it needs. The body ends in slot 102, ready to spin.
    PrizeTurnsTest() {
        logIn({"on reward vip", "level 20", R"(reward give {"coins": 500000})"});
        step("tap theme_102");
        step("wait node btn_spin");
        play(3);
    }
    /// The answer comes while the reels turn.
    void winDuringTheSpin() {
        // Plays in steps of 0.02 seconds until the reels are in the wanted state or the time is
        // up, and tells whether they got there. Small steps matter, as the prize must be looked
        // for right when the reels stop.
        const auto turnsWithin = [](double seconds, bool turns) {
            for (double left = seconds; left > 0 && playedTheme()->areReelsTurning() != turns; left -= 0.02)
                ravo::app().play(0.02);
            return playedTheme()->areReelsTurning() == turns;
        };
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(turnsWithin(20, true));
        step("reward collect");
        ASSERT_TRUE(turnsWithin(20, false));
        EXPECT_FALSE(shown(kPrize));
    }
    /// The answer leads into the lobby, two seconds later.
    void refuseTheSpin() {
        // Without coins the spin is refused, and the two seconds of delay leave time to act while
        // the reels still turn.
        order("coins 0");
        order("late 2 batch_spin");
        tap("btn_spin");
    }
    static constexpr const char* kPrize = "node_coins";
};

}

TEST_F(PrizeTurnsTest, ComesAfterTheSpinAndBeforeTheQueue) {
    order("slot win");
    tap("btn_spin");
    // The popup is queued before the prize is even asked for, and the prize must still come first.
    popups().addDialogToPopupTail("setting");
    winDuringTheSpin();
    step("wait node node_coins within 10");
    EXPECT_FALSE(popups().getDialog("setting"));
    play(1);
    tap("btn");
    play(3);
    EXPECT_TRUE(popups().getDialog("setting"));
    step("expect ledger");
}

TEST_F(PrizeTurnsTest, HoldsUpNeitherFreeGamesNorAutomaticSpins) {
    order("slot free");
    // Holding the button opens the choice of automatic spins, and btn_500 starts them. The free
    // games then interrupt these, and they must go on afterwards.
    step("hold btn_spin");
    tap("btn_500");
    step("wait text \"FREE GAMES\" within 30");
    play(15);
    winDuringTheSpin();
    step("wait node node_coins within 20");
    step("wait gone node_coins within 20");  // nobody answers: it is collected
    step("wait text \"FREE GAMES YOU WON\" within 200");
    play(30);
    EXPECT_TRUE(playedTheme()->isAutoSpinning());
    winDuringTheSpin();
}

TEST_F(PrizeTurnsTest, IsPaidWhenHeLeavesBeforeIt) {
    order("slot lose");
    tap("btn_spin");
    step("reward collect");
    play(0.5);
    ASSERT_TRUE(playedTheme()->areReelsTurning());
    // The reward has been asked for but not shown, since the reels still turn. Leaving now must
    // neither lose it nor pay it twice.
    step("relogin");
    step("expect ledger");
}

TEST_F(PrizeTurnsTest, WaitsForTheLobbyWhenTheSlotIsLeft) {
    // The order of the two cases matters: the first begins in the slot and ends in the lobby,
    // where the second needs to be to tap theme_103.
    for (const bool whileItLoads : {false, true}) {
        order(R"(reward give {"coins": 500000})");
        if (whileItLoads) {
            // The slot takes five seconds to answer, so the prize arrives on the loading screen
            // and the way back is taken before the slot opens.
            order("late 5 enter_theme");
            step("tap theme_103");
            step("wait node btn_back");
            step("reward collect");
            play(0.1);
            EXPECT_FALSE(shown(kPrize));
            tap("btn_back");
        } else {
            refuseTheSpin();
            step("reward collect");
            play(0.1);
            ASSERT_TRUE(playedTheme()->areReelsTurning());
        }
        step("wait scene LobbyScene");
        step("wait node node_coins within 10");
        play(1);
        tap("btn");
        play(5);
        EXPECT_TRUE(popups().isFree());
        step("expect ledger");
    }
}

TEST_F(PrizeTurnsTest, AMissionsPrizeThatLeavingDropsComesUpInTheLobby) {
    order("activity on mini_game_mania");
    order("set mini_game_mania.points 99");
    step("server clock 0");
    refuseTheSpin();
    play(0.2);
    order("set mini_game_mania.points 100");
    step("server clock 0");
    // Only 0.4 seconds have passed since the spin, well within the two of the late answer, so the
    // mission is completed while the slot is still on screen.
    play(0.2);
    EXPECT_FALSE(showsText("100 / 100"));
    step("wait scene LobbyScene");
    step("wait text \"100 / 100\" within 10");
}

}
