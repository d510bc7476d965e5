/*
 * Puts a real Footer on the rig and checks what the player sees of it: the text on the spin
 * button, the win meter and which buttons can be pressed. The footer is in the scene and known to
 * ctl->bars() before open(), so the slot opens with it. Tests tap its buttons or touch the screen,
 * answer spins with replySpin(), fire the dialogs' callbacks by hand and let time pass with
 * play(). rests() is the state that the roads through a spin have to come back to.
 */
#include "src/Hosts/Theme/View/Footer.h"

#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/Hosts/Theme/View/BigWin.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

namespace ravo {

namespace {

struct FooterTest : SlotRig {
    FooterTest() {
        theme->spinLayer = theme->addChild(std::make_unique<NoReels>());
        deck = scene()->layer().addChild(std::make_unique<Footer>(*ctl), 1);
        ctl->bars().setFooter(deck);
        open();
        frames();
    }
    Button& button(const char* path) { return *deck->item<Button>(path); }
    Button& spinButton() { return button("root.spin.btn_spin"); }
    std::string spinText() { return deck->item<Label>("root.spin.btn_spin.label")->text(); }
    std::string meter() { return deck->item<Label>("root.win.label")->text(); }
    /// At rest nothing is locked: another spin and another bet can follow.
    bool rests() {
        // btn_max is disabled at the highest bet, so this holds only while a higher bet is left to
        // choose.
        return spinButton().enabled() && spinText() == "SPIN" && button("root.bet.btn_minus").enabled() &&
               button("root.bet.btn_plus").enabled() && button("root.btn_max").enabled();
    }

    // Owned by the scene's layer. One road below removes it from there, and its labels must not be
    // read after that.
    Footer* deck;
    const Vec2 elsewhere{640, 400};
};

}

TEST_F(FooterTest, TurboStaysAsThePlayerHasLeftIt) {
    EXPECT_TRUE(deck->getTurboStatus() && theme->isTurbo);
    button("root.btn_turbo").tap();
    EXPECT_FALSE(deck->getTurboStatus() || theme->isTurbo);
    // A second footer made from the same controller starts with turbo off, so the choice has to be
    // kept outside the footer object.
    EXPECT_FALSE(Footer(*ctl).getTurboStatus()) << "the next slot";
}

TEST_F(FooterTest, AWinEndsOnceHoweverItEnds) {
    int ended = 0, shows = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::STOP_BIG_WIN, "test", [&] { ++shows; });
    // The meter starts at 50, so a win of 300 ends at 350. The size is judged against totalBet:
    // 900 is 9 times the bet and gets no show, 3000 is 30 times and does. 0.2 seconds leave the
    // count under way.
    const auto roll = [&](double coins, bool faster = false) {
        ended = shows = 0;
        deck->setWinCoinsEffect({.coins = coins, .start = 50, .totalBet = 100, .faster = faster}, [&] { ++ended; });
        play(0.2);
    };
    const auto touch = [&] {
        app.input().touchBegan(elsewhere);
        app.input().touchEnded(elsewhere);
        play(0.1);
    };
    // Turning must not finish the win by itself: ended is still 0 just after the turn, and the
    // count then runs to its end.
    const auto turn = [&](bool upright, double seconds) {
        app.view().setPortrait(upright);
        play(0.1);
        EXPECT_EQ(ended, 0) << "it counts on";
        play(seconds);
    };
    // leave is what ends the win, shows is how many STOP_BIG_WIN events are expected, and an empty
    // meter means the footer is gone and cannot be read.
    struct Road {
        const char* name;
        double coins;
        bool faster;
        std::function<void()> leave;
        std::string meter;
        int shows;
    };
    // The order matters for the turns: the small win leaves the device upright, and the big one
    // after it turns the device back.
    const Road roads[] = {
        {"small, by itself", 300, false, [&] { play(3); }, "350", 0},
        {"big, by itself", 3000, false, [&] { play(12); }, "3,050", 1},
        {"colossal, in quick auto spin", 9000, true, [&] { play(6); }, "9,050", 1},
        {"small, hurried", 900, false, [&] { touch(), touch(); }, "950", 0},
        {"big, hurried", 3000, false, [&] { touch(), touch(); }, "3,050", 1},
        {"big, another win comes", 3000, false, [&] { deck->setWinCoins(70); }, "70", 1},
        {"small, the device is turned", 300, false, [&] { turn(true, 3); }, "350", 0},
        {"big, the device is turned", 3000, false, [&] { turn(false, 12); }, "3,050", 1},
        {"counted, the device is turned", 300, false, [&] { play(3), app.view().setPortrait(true), play(1); }, "350",
         0},
        {"big, the player leaves", 3000, false, [&] { deck->removeFromParent(); }, "", 1},
    };
    for (const Road& road : roads) {
        SCOPED_TRACE(road.name);
        roll(road.coins, road.faster);
        EXPECT_EQ(ended, 0);
        road.leave();
        if (!road.meter.empty()) EXPECT_EQ(meter(), road.meter);
        // Long enough for a leftover timer to end the win a second time, which would make ended 2.
        play(15);
        EXPECT_EQ(ended, 1);
        EXPECT_EQ(shows, road.shows);
        EXPECT_FALSE(scene()->childByName("big_win"));
    }
}

TEST_F(FooterTest, ABigWinStepsUpWhileItCounts) {
    deck->setWinCoinsEffect({.coins = 6000, .totalBet = 100}, [] {});
    std::vector<std::string> titles;
    // Looks ten times a second for ten seconds and notes a title only when it differs from the
    // last. The result is the order of the steps without repeats; a missing show or label is
    // skipped.
    for (int i = 0; i < 100; ++i) {
        play(0.1);
        const Node* show = scene()->childByName("big_win");
        const auto* title = show ? show->item<Label>("root.label_title") : nullptr;
        if (title && (titles.empty() || titles.back() != title->text())) titles.push_back(title->text());
    }
    EXPECT_THAT(titles, testing::ElementsAre("BIG WIN!", "MEGA WIN!", "COLOSSAL WIN!"));
}

TEST_F(FooterTest, ALongPressChoosesAndBuysNoSpin) {
    app.input().touchBegan(middleOf(spinButton()));
    // Holding for 1.1 seconds opens the chooser. The release over the same button must then not
    // count as a tap, or a spin would be bought.
    play(1.1);
    const Node* chooser = deck->item("auto_spin");
    ASSERT_TRUE(chooser);
    app.input().touchEnded(middleOf(spinButton()));
    play(0.5);
    EXPECT_FALSE(ctl->spin().inSpinProcessing());

    // Choosing 25 starts the first spin at once, so the button shows the 24 that remain.
    tap(*chooser->item("root.btn_25"));
    EXPECT_TRUE(ctl->spin().inSpinProcessing());
    EXPECT_EQ(spinText(), "24");
    play(0.5);
    EXPECT_FALSE(deck->item("auto_spin"));
    replySpin(R"({"total_win": 0})");
    play(0.2);
    // During auto spin a tap on the button stops it instead of buying a spin. No reply follows, so
    // the footer can only rest if no further spin was started.
    tap(spinButton());
    EXPECT_FALSE(ctl->spinButton().isAutoSpin());
    play(3);
    EXPECT_TRUE(rests());
}

TEST_F(FooterTest, NoRoadThroughASpinLeavesAButtonLocked) {
    EXPECT_TRUE(rests());
    tap(spinButton());
    EXPECT_FALSE(spinButton().enabled());
    EXPECT_FALSE(button("root.bet.btn_plus").enabled());
    replySpin(R"({"total_win": 0})");
    play(3);
    EXPECT_TRUE(rests()) << "after a spin";

    // Two free games, the second in the middle of the first ones' dialogs.
    tap(spinButton());
    replySpin(R"({"total_win": 200, "base_win": 200, "free_spins": 1})");
    play(3);
    theme->start.enter_event();
    EXPECT_FALSE(spinButton().enabled()) << "a dialog is open";
    theme->start.click_event();
    theme->start.end_event();
    play(1);
    EXPECT_EQ(spinText(), "0") << "the only free game runs";
    EXPECT_FALSE(button("root.bet.btn_plus").enabled());
    replySpin(R"({"total_win": 0})");
    play(3);
    theme->collect.enter_event();
    theme->collect.click_event();
    theme->collect.changeLayer_event();

    // The layer has changed but the dialog has not ended. Unlocking here would let a new spin
    // start before the win is paid.
    EXPECT_FALSE(spinButton().enabled()) << "its win is still to come";
    theme->collect.end_event();
    play(5);
    EXPECT_TRUE(rests()) << "after free games";

    // He can't pay.
    user.setCoins(10);
    // 10 coins do not cover the bet. No reply comes for a refused spin, so the buttons must be
    // free again without one.
    tap(spinButton());
    play(1);
    EXPECT_TRUE(rests()) << "after a refused spin";
}

TEST_F(FooterTest, TipsHaveTheirPlaceAboveTheBetHoweverTheDeviceIsHeld) {
    // The last turn goes back to the first position, so the place must be found again and not only
    // once for each way of holding.
    for (const bool upright : {false, true, false}) {
        app.view().setPortrait(upright);
        play(0.1);
        EXPECT_TRUE(ctl->bars().betTips()) << upright;
    }
}

TEST_F(FooterTest, BetsFollowTheButtons) {
    tap(button("root.bet.btn_plus"));
    EXPECT_EQ(deck->item<Label>("root.bet.label")->text(), "200");
    tap(button("root.btn_max"));
    EXPECT_EQ(deck->item<Label>("root.bet.label")->text(), "500");
    EXPECT_FALSE(button("root.btn_max").enabled());

    // Auto spin starts a spin of its own, which is answered further down, and it keeps btn_max
    // locked.
    ctl->spinButton().enableAuto(true);
    // The higher list waits for the next level. 1000 now lies above the current 500, so btn_max
    // has to open, but not before auto spin is off and its last spin is over.
    ctl->bets().setNextBets({500, 1000}, 500);
    ++user.level;
    ctl->bets().refreshBetList();
    EXPECT_FALSE(button("root.btn_max").enabled());
    ctl->spinButton().enableAuto(false);
    frames();
    replySpin(R"({"total_win": 0})");
    play(3);
    EXPECT_TRUE(button("root.btn_max").enabled()) << "a new level, and higher bets, while auto spin ran";
}

}
