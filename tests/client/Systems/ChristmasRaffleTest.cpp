/*
 * Plays the raffle from login to payout and compares what the player sees with what the server
 * account holds. start switches the activity on and fetches its package, so further account orders
 * go into a second login. From there the tests open the machine themselves or let the login resume
 * draws held by the server, then collect and count the requests sent.
 */
#include "engine/audio/Audio.h"
#include "server/Account.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/ChristmasRaffle/RaffleReel.h"
#include "src/Systems/ChristmasRaffle/c60036Controller.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

#include <SDL_mixer.h>

namespace ravo {
namespace {

struct ChristmasRaffleTest : LiveGame {
    /// The first login fetches its package.
    void start() {
        logIn({"level 20", "activity on christmas_raffle"});
        play(2);
    }
    void openMachine() {
        christmasRaffle().showScreen(RAFFLE_SCREEN::MACHINE);
        play(2);
    }
    bool isOpen(const char* key) { return popups().getDialog(key) != nullptr; }
    /// Plays to the end of the next draw. Returns the reward under the pointer.
    int nextStop() {
        const auto* reel = dynamic_cast<RaffleReel*>(shown("raffle_reel"));
        // Waits for busy first and idle second; waiting for idle alone would end at once if the
        // draw had not begun. Each wait stops after 200 steps of 0.05, 10 seconds, so a stuck draw
        // cannot hang the run.
        for (const bool busy : {true, false})
            for (int i = 0; i < 200 && christmasRaffle().draw.isBusy() != busy; ++i) play(0.05);
        return reel ? reel->middle() : 0;
    }
};

TEST_F(ChristmasRaffleTest, TheMachinesMusicEndsWithItAndBeginsAgain) {
    start();
    const auto lobbyMusic = [] { return app().audio().musicVolume(); };
    const float usual = lobbyMusic();
    openMachine();
    EXPECT_EQ(lobbyMusic(), 0);
    step("server kick");
    step("wait text \"another device\" within 15");
    play(1);
    tap("btn");
    step("wait scene LoginScene within 5");
    // -1 asks about all mixer channels, so no sound of the machine may outlive the kick.
    EXPECT_EQ(Mix_Playing(-1), 0);
    step("wait scene LobbyScene within 10");
    play(2);
    EXPECT_EQ(lobbyMusic(), usual);
    openMachine();
    EXPECT_EQ(lobbyMusic(), 0);
    popups().getDialog(RAFFLE_SCREEN::MACHINE)->hide();
    play(2);
    EXPECT_EQ(lobbyMusic(), usual);
}

TEST_F(ChristmasRaffleTest, HeldDrawsStopOnTheirRewardsWithoutARequest) {
    start();
    logIn({"set christmas_raffle.held [7,0,4]"});
    step("wait node raffle_reel");
    // Held rewards count from 0 and the reel from 1, so 7, 0, 4 stop on 8, 1, 5.
    for (const int place : {8, 1, 5}) EXPECT_EQ(nextStop(), place);
    play(3);
    tap("btn_collect");
    play(2);
    EXPECT_TRUE(sent("christmas_lottery_spin").empty());
    EXPECT_EQ(sent("christmas_lottery_collect").size(), 1u);
    EXPECT_EQ(christmasRaffle().countPieces("gold"), 1);
    step("expect ledger");
}

TEST_F(ChristmasRaffleTest, WhatWasDrawnIsPaidThoughTheReelHasChanged) {
    start();
    logIn({"on atw", "set christmas_raffle.held [0]", R"(set christmas_raffle.held_rewards [{"bag_rare": 2}])"});
    step("wait node btn_collect");
    play(1);
    tap("btn_collect");
    play(2);
    // The reward was held together with the draw, so it pays two bag_rare whatever the reel offers
    // now. Server and client must both show them.
    EXPECT_EQ(account()["atw"]["atw_bag_list"][1], 2);
    EXPECT_EQ(atwModel().getATWBagNum()[1], 2);
    EXPECT_GT(christmasRaffle().getAllRewardNums(), 1);
}

TEST_F(ChristmasRaffleTest, TheLoginOpensWhatIsOwed) {
    start();
    logIn({"set christmas_raffle.silver 4"});
    play(2);
    EXPECT_TRUE(isOpen(RAFFLE_SCREEN::JIGSAW));

    logIn({"set christmas_raffle.push_graph 20"});
    play(3);
    EXPECT_FALSE(isOpen(RAFFLE_SCREEN::JIGSAW));
    tap("btn_graph");
    play(2);
    tap("btn");
    play(2);
    EXPECT_FALSE(christmasRaffle().canCollectPushGraph());
    step("expect ledger");
}

TEST_F(ChristmasRaffleTest, AMissionGivesTheTokenThatItPromises) {
    start();
    logIn({"on razodod", R"(set razodod.missions [{"type": 1, "progress": 1, "target": 1, "exp": 5}])"});
    EXPECT_FALSE(christmasRaffle().getRazododUzederezuTokenByIndex(5));
    const int64_t promised = christmasRaffle().getRazododUzederezuTokenByIndex(1)["christmas_token"].asInt();
    razodod().sendCollectMission(1);
    play(2);
    EXPECT_EQ(promised, 1);
    EXPECT_EQ(christmasRaffle().getTokenNum(), 3 + promised);
}

TEST_F(ChristmasRaffleTest, ADrawThatFailsEnds) {
    start();
    openMachine();
    for (const char* failure : {"set christmas_raffle.token 0", "activity off christmas_raffle"}) {
        // Gives the client a token that the server does not count, so the draw is sent and then
        // refused, first for want of tokens and then because the activity is off.
        christmasRaffle().collectToken(Value::map({{"token", 1}}));
        order(failure);
        tap("btn_draw1");
        play(1);
        EXPECT_FALSE(christmasRaffle().draw.isBusy()) << failure;
    }
    EXPECT_EQ(sent("christmas_lottery_spin").size(), 2u);
}

TEST_F(ChristmasRaffleTest, ADrawOutlastsACutLineAndAClosedMachine) {
    start();
    openMachine();
    // The line breaks around the draw and the machine is closed at once. The 15 seconds are for
    // the line to come back, and the draw has to be waiting in the reopened machine.
    order("cut after christmas_lottery_spin");
    tap("btn_draw1");
    tap("btn_close");
    play(15);
    openMachine();
    step("wait node btn_collect");
    play(1);
    order("repeat christmas_lottery_collect");
    step("back");
    play(2);
    // One token spent of the 3 at the start, though the line broke and the collect was repeated.
    EXPECT_EQ(christmasRaffle().getTokenNum(), 2);
    EXPECT_FALSE(christmasRaffle().getDisconnectSpin());
    step("expect ledger");
}

}
}
