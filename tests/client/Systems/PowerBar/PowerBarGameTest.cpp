/*
 * Plays the tapping game at a fixed pace without a screen and compares its coins, fill and
 * milestones across tap rates, frame rates and resumed states.
 */
#include "src/Systems/PowerBar/PowerBarGame.h"

#include "engine/base/Clock.h"

#include <gtest/gtest.h>

namespace ravo {

namespace {

// Taps come before the frames of each half-second tick. Only 39 of the 44 ticks pay: at one tap
// each that is 39 * 625 = 24,375 coins.
PowerBarGame tappedSteadily(int taps, int framesATick, int strikes = 0) {
    Random dice;
    PowerBarGame game;
    game.start({.critical_strike_count = strikes}, dice);
    game.advance(0.5);
    for (int tick = 0; tick < 44; ++tick) {
        for (int tap = 0; tap < taps; ++tap) game.tap();
        for (int frame = 0; frame < framesATick; ++frame) game.advance(0.5 / framesATick);
    }
    return game;
}

}

TEST(PowerBarGame, SteadyTappingReachesItsMilestonesAtAnyFrameRate) {
    for (const int taps : {1, 2, 3}) {
        const PowerBarGame game = tappedSteadily(taps, 30);
        EXPECT_EQ(game.reached(), taps);
        EXPECT_NEAR(game.coins(), 39 * 625 * taps, 0.01);
        EXPECT_EQ(game.fill(), tappedSteadily(taps, 7).fill());
    }
    EXPECT_NEAR(tappedSteadily(1, 30).fill(), 0.40, 0.02);
    EXPECT_NEAR(tappedSteadily(2, 30).fill(), 0.78, 0.02);
}

TEST(PowerBarGame, TapsAndCoinsAreCapped) {
    // Ten taps a tick pay no more than five, yet all of them are counted: 39 * 10 = 390.
    EXPECT_EQ(tappedSteadily(10, 1).coins(), tappedSteadily(5, 1).coins());
    EXPECT_EQ(tappedSteadily(10, 1).totalClickCount(), 390);
    EXPECT_EQ(tappedSteadily(5, 1, 20).coins(), 100000);
}

TEST(PowerBarGame, TheFillSentKeepsTheMilestonesReached) {
    PowerBarGame game;
    game.resume(0.9, 2);
    // 0.9 is sent as 0.54, six tenths of it. The same ratio would turn 0.5 into 0.3, but with two
    // milestones reached 0.4 is sent.
    EXPECT_NEAR(game.fillToSend(), 0.54, 1e-9);
    game.resume(0.5, 2);
    EXPECT_NEAR(game.fillToSend(), 0.4, 1e-9);
}

}
