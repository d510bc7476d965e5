// Login, lobby and a slot on the live game, when something goes wrong around them.

#include "engine/storage/WholeFile.h"
#include "server/GameServer.h"
#include "src/Common/PackageFetch.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/JackpotBetDialog.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "tests/client/LiveGame.h"

namespace ravo {
namespace {

struct MainRoadTest : LiveGame {
    // Each test starts logged in, so one login has already been sent when its body begins.
    MainRoadTest() { logIn(); }

    void enterSlot() {
        ThemeScene::enter(102);
        play(10);
    }
};

TEST_F(MainRoadTest, AWrongCredentialIsForgottenAndThePlayerGetsIn) {
    const int64_t id = account().id();
    saveCredentialToCache("of another server");
    logIn();
    // One login from the constructor, one with the wrong credential, and a third after the server
    // has turned that down.
    EXPECT_EQ(sent("login").size(), 3u);
    // The credential that is now saved leads to the same account as before, so the player hasn't
    // been given a new one.
    EXPECT_EQ(gameServer().accounts().byCredential(loadCredentialFromCache()), gameServer().accounts().find(id));
}

TEST_F(MainRoadTest, AReconnectBringsTheCredentialAndWhatTheSlotIsPlayedAs) {
    enterSlot();
    // Set by hand, so that the reconnect below has something to report that differs from a plain
    // slot.
    static_cast<ThemeScene*>(scene())->is_mansion = true;
    order("cut before keepalive");
    play(20);
    ASSERT_EQ(sent("reconnect").size(), 1u);
    EXPECT_EQ(sent("reconnect")[0]["credential"].text(), loadCredentialFromCache());
    EXPECT_EQ(sent("reconnect")[0]["is_mansion_quest"], true);
    // Still only the first login: the connection was taken up again, not started anew.
    EXPECT_EQ(sent("login").size(), 1u);
}

TEST_F(MainRoadTest, AReturnFromTheBackgroundAsksTheServerAtOnce) {
    const size_t before = sent("keepalive").size();
    for (int i = 0; i < 3; ++i) {
        step("background");
        step("foreground");
    }
    play(0.2);
    // Each of the three returns must bring a keepalive within 0.2 seconds. More are allowed, as a
    // regular one may fall in between.
    EXPECT_GE(sent("keepalive").size(), before + 3);
}

TEST_F(MainRoadTest, ACollectThatWasLostIsSentAgain) {
    enterSlot();
    order("slot free");
    tap("btn_spin");
    step("wait node slot_dialog.root.btn");
    order("cut before collect_coins");
    // Free games run by themselves but their dialogs wait for a tap, so every fifth second (4, 9,
    // 14 and so on) the button is pressed if it is there. The loop ends with the first
    // collect_coins, which the cut loses, or after 300 seconds.
    for (int second = 0; second < 300 && sent("collect_coins").empty(); ++second) {
        play(1);
        if (second % 5 == 4 && shown("slot_dialog.root.btn")) tap("slot_dialog.root.btn");
    }
    play(20);
    // The lost message and its repeat. The ledger check then covers that sending it twice hasn't
    // upset the accounts.
    EXPECT_EQ(sent("collect_coins").size(), 2u);
    step("expect ledger");
}

TEST_F(MainRoadTest, WhatWasNotSavedIsToldAndLeavesTheScreen) {
    // Makes the server refuse the collect, whatever the state of the account.
    gameServer().commands().add("collect_jar", [](server::Request& request) { return request.refuse("not saved"); });
    enterSlot();
    step("player coins 500");
    potp().send("collect_jar", Value::map());
    play(2);
    EXPECT_TRUE(showsText("could not be saved"));
    tap("btn");
    step("wait scene LobbyScene");
    step("expect ledger");
}

/// The player sees no more of it than a longer loading screen.
TEST_F(MainRoadTest, ASlotThatTheDiskHasSpoiltIsFetchedAgain) {
    enterSlot();
    for (const char* file : {"machine.json", "textures/symbols.plist", "textures/board.png", "nopack/bg.png"}) {
        const std::string path = resourceRoot() + "theme_loading/theme102/" + file;
        // The sound content is kept to compare with at the end: equal bytes prove that the file
        // was fetched again and not merely passed over.
        const auto whole = readWhole(path);
        ASSERT_TRUE(whole) << path;
        writeWhole(path, "noise");
        logIn();
        enterSlot();
        ASSERT_TRUE(inTheme()) << file;
        EXPECT_TRUE(themeCtl()->isFinishTryingEnter()) << file;
        EXPECT_EQ(readWhole(path), whole) << file;
    }
}

TEST_F(MainRoadTest, ASlotThatCannotBeReadIsNotEnteredAndIsFetchedAgain) {
    enterSlot();
    tap("btn_lobby");
    step("wait scene LobbyScene");
    // Here the file is spoilt from the lobby with no new login before the next try. That try ends
    // in the lobby with a message, and the one after it gets in.
    writeWhole(resourceRoot() + "theme_loading/theme102/machine.json", "noise");
    enterSlot();
    EXPECT_TRUE(isInLobby());
    EXPECT_TRUE(showsText("could not be loaded"));
    step("back");
    play(1);
    enterSlot();
    ASSERT_TRUE(inTheme());
    EXPECT_TRUE(themeCtl()->isFinishTryingEnter());
}

TEST_F(MainRoadTest, ASlotHidesHeaderAndFooterAndTellsTheBetOfAJackpot) {
    enterSlot();
    // Off comes first and on last, so the header is visible again before setHeaderEnable is asked
    // to hide it.
    for (const bool on : {false, true}) {
        themeCtl()->bars().setFooterEnable(on, {});
        EXPECT_EQ(shown("footer") != nullptr, on);
        themeCtl()->bars().setHeaderEnableByPart(on);
        EXPECT_EQ(shown("btn_lobby") != nullptr, on);
    }
    themeCtl()->bars().setHeaderEnable(false, {});
    EXPECT_FALSE(shown("btn_lobby"));

    // The first map names the level and the second holds the bet for each level, so grand finds
    // 5000, written with a comma.
    JackpotBetDialog::show(Value::map({{"level", "grand"}}), Value::map({{"grand", 5000}}));
    play(1);
    EXPECT_TRUE(showsText("Bet 5,000 or more"));
}

}
}
