// The way into a slot and back, with the smallest machine there is.

#include "rig/Journey.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Music.h"
#include "src/Common/ThemePause.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Hosts/Theme/View/ThemeScene.h"
#include "src/Model/User.h"
#include "tests/client/LiveGame.h"
#include "tests/client/Network/TestServer.h"

namespace ravo {

namespace {

// Logs in and asks for slot 101, but the server only notes the request. Nothing opens until a test
// sends the answer, with a stamp of its choice.
struct ThemeSceneTest : NetworkFixture {
    TestLogin login;
    std::vector<int64_t> asked;  ///< time stamps of "enter_theme"
    int64_t earlier = 0;         ///< one from before he came

    ThemeSceneTest() {
        // Set before the connection is made, so that no request is missed.
        server.answer = [this](const Value& message) {
            if (message[0] == ENTER_THEME) asked.push_back(message[2]["_timestamp"].asInt());
        };
        connect();
        logIn(7);
        // Sent by hand, outside any scene, to get a real stamp that the scene entered next is not
        // waiting for.
        earlier = potp().send(ENTER_THEME, Value::map({{"theme_id", 101}}));
        ThemeScene::enter(101);
        app.play(1);
    }
    void answer(int themeId, int64_t stamp) {
        server.send(ENTER_THEME,
                    Value::map({{"theme_id", themeId},
                                {"coins", 5000},
                                {"default_bet", 100},
                                {"bet_per_line", Value::list({100, 200})},
                                {"max_lines", 5}}),
                    stamp);
        // Time for the slot to open. Where a test expects that it does not, this makes sure it is
        // not merely slow.
        app.play(4);
    }
    // There may be no slot at all, for instance after the way back to the lobby, hence the first
    // half.
    bool entered() const { return themeCtl() && themeCtl()->isFinishTryingEnter(); }
};

}

TEST_F(ThemeSceneTest, OnlyTheAnswerForThisSlotOpensItAndOnlyOnce) {
    // One request was sent by hand in the constructor, the other by the scene.
    ASSERT_EQ(asked.size(), 2u);
    // The right slot with the wrong stamp, then another slot with a stamp that is new: neither
    // opens it. Only the two together do.
    answer(101, earlier);
    EXPECT_FALSE(entered());
    answer(102, asked.back() + 1);
    EXPECT_FALSE(entered());
    answer(101, asked.back());
    ASSERT_TRUE(entered());
    // The answer carries 5000 coins. If the repeated one were taken, the 7 would be gone.
    User::getInstance().serverCoins = 7;
    answer(101, asked.back());
    EXPECT_EQ(User::getInstance().serverCoins, 7);
}

TEST_F(ThemeSceneTest, WhoIsRefusedIsToldAtOnce) {
    // One second is far less than the wait for an answer, so a return to the lobby within it comes
    // from the refusal and not from the time running out.
    const auto refuse = [this](std::string_view cmd, int64_t stamp) {
        server.send("error", Value::map({{"cmd", cmd}, {"msg", "the player's level is too low"}}), stamp);
        app.play(1);
    };
    // An error counts only if both its command and its stamp are those of the entry.
    refuse("enter_lobby", asked.back());
    refuse(ENTER_THEME, earlier);  // another slot, that he has given up
    EXPECT_TRUE(inTheme());
    refuse(ENTER_THEME, asked.back());
    EXPECT_TRUE(isInLobby());
    EXPECT_THAT(shownTexts(), testing::Contains(testing::HasSubstr("not available")));
}

TEST_F(ThemeSceneTest, WhoGetsNoAnswerIsBackInTheLobbyAndTold) {
    // With the second from the constructor, 21 seconds have passed here and 29 after the next
    // step; the patience ends in between. An answer after that must not pull the player back into
    // the slot.
    app.play(20);
    EXPECT_TRUE(inTheme());
    app.play(8);
    EXPECT_TRUE(isInLobby());
    EXPECT_THAT(shownTexts(), testing::Contains(testing::HasSubstr("does not answer")));
    answer(101, asked.back());
    EXPECT_TRUE(isInLobby());
}

// Entering the second slot also has to tell the server that the first is left.
TEST_F(ThemeSceneTest, FromSlotToSlotTheFirstIsLeft) {
    answer(101, asked.back());
    server.takeCommands();
    ThemeScene::enter(102);
    app.play(1);
    EXPECT_THAT(server.takeCommands(), testing::IsSupersetOf({"out_of_theme", "enter_theme"}));
    // The scene has asked again by now, so the last stamp is the one for slot 102.
    answer(102, asked.back());
    EXPECT_TRUE(entered());
    EXPECT_EQ(themeCtl()->getThemeId(), 102);
}

// The picture stands for all those of the slot: it is there after the entry and has to be gone
// soon after the login scene takes over.
TEST_F(ThemeSceneTest, ANewLoginOutOfASlotKeepsNoneOfItsPictures) {
    answer(101, asked.back());
    const auto hasPictures = [this] { return app.frames().find("theme_loading/theme101/textures/board/frame.png"); };
    ASSERT_TRUE(hasPictures());
    enterScene(std::make_unique<GameScene>("LoginScene"));
    app.play(0.1);
    EXPECT_FALSE(hasPictures());
}

// Leaves in the middle of a roll of 300 during free games, and presses spin in the same frame. The
// balance stays at 5000: no 300 added, no bet taken, and no spin sent.
TEST_F(ThemeSceneTest, WhoLeavesIsNeitherPaidNorAskedToPayWhatTheServerDoesNotBook) {
    answer(101, asked.back());
    server.takeCommands();
    ThemeControl& slot = *themeCtl();
    slot.round().changeSpinOrFeatureState(true);
    slot.freeGames().updateFreeSpinCount(false, 0);  // free games: their win stays with the server
    slot.wins().startRollup(300, {});
    app.play(0.1);
    ThemeScene::leave();
    slot.spin().toSpin();  // the other hand, in the same frame
    EXPECT_EQ(User::getInstance().coins, 5000);
    app.play(1);
    // Searched for in the whole list, as other messages may have followed it.
    const auto entry = std::ranges::find(server.got, "enter_lobby", [](const Value& each) { return each[0].text(); });
    ASSERT_NE(entry, server.got.end());
    EXPECT_EQ((*entry)[1]["from"], LobbyFrom::Theme) << "he is told his balance";
    EXPECT_THAT(server.takeCommands(), testing::Not(testing::Contains("batch_spin")));
}

struct SlotMusicTest : LiveGame {
    void enter(int themeId) {
        ThemeScene::enter(themeId);
        // Waits for the button that the slot shows once it is open, then gives its music time to
        // start.
        step("wait node btn_spin");
        play(2);
    }
    // Empty when nothing plays.
    static std::string track() {
        const auto playing = AudioControl::getInstance().getCurMusicParams();
        return playing ? playing->audioFile : "";
    }
};

/// A popup whose button leads out of the slot gives the music back, and that slot never goes on.
TEST_F(SlotMusicTest, StaysInItsSlot) {
    logIn({"level 20"});
    enter(102);
    const std::string first = track();
    Node* popup = scene()->layer().addChild(Node::create());
    // The popup plays its own track and gives the slot's back, but stays open while the player
    // goes on to the next slot.
    playBgMusic({popup, "b_zone/sounds/bgm"});
    recoverLastMusic(popup);
    ASSERT_EQ(track(), first);

    enter(103);
    const std::string second = track();
    // Without two different tracks the last check would prove nothing.
    ASSERT_NE(second, first);
    // Pausing and going on must bring back the track of the present slot, and not the one that the
    // popup had kept from the first.
    pauseTheme();
    resumeTheme();
    EXPECT_EQ(track(), second);
}

}
