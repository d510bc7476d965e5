// What every slot machine does with a result, on the smallest of them.

#include "engine/audio/Audio.h"
#include "engine/render/View.h"
#include "src/Common/Music.h"
#include "src/Common/SettingControl.h"
#include "src/Common/ThemePause.h"
#include "src/Network/ConnectLost.h"
#include "src/Network/Socket.h"
#include "tests/client/Hosts/Theme/MachineRig.h"

namespace ravo {

namespace {

// Puts a header on the rig that notes whether the player was sent to the lobby and whether the
// lobby button is locked. `bar` is set up after the MachineRig base, so the scene is there to take
// it, and before the constructor body hands it to the controller.
struct Machine : MachineRig {
    struct LeavingHeader : TestHeader {
        bool left = false, locked = false;
        void toLobbyScene() override { left = true; }
        void lockLobbyBtn(bool lock) override { locked = lock; }
    };
    Handle<LeavingHeader> bar = scene()->layer().addChild(std::make_unique<LeavingHeader>());
    Machine() : MachineRig(101) { ctl->bars().setHeader(bar.get()); }
};

// Three columns of three rows. The symbol above each column comes from "item_list_up", which is
// why row 0 of the third reel shows 4 after the spin.
constexpr const char* kWin = R"({"item_list": [[1, 7, 3], [4, 7, 6], [2, 8, 1]], "item_list_up": [[2], [3], [4]],
    "item_list_down": [[1, 2, 3, 4, 5, 6, 7, 1, 2], [1, 2, 3, 4, 5, 6, 7, 1, 2], [1, 2, 3, 4, 5, 6, 7, 1, 2]],
    "total_win": 400, "base_win": 400, "win_pos_list": [[1, 2], [2, 2], [3, 2]],
    "win_lines": [{"line": 1, "count": 3, "symbol": 7, "reverse": 0, "win_pos": [[1, 2], [2, 2], [3, 2]]}]})";

TEST_F(Machine, ASpinEndsOnTheServersBoardAndShowsWhatHasWon) {
    for (const bool turbo : {false, true}) {
        machine->isTurbo = turbo;
        ctl->spin().toSpin();
        EXPECT_TRUE(bar->locked);
        frames();
        replySpin(kWin);
        play(6);
        EXPECT_EQ(board(), (std::vector<Symbols>{{1, 7, 3}, {4, 7, 6}, {2, 8, 1}}));
        EXPECT_EQ(machine->spinLayer->getRetCell(3, 0)->symbol, 4);
        EXPECT_FALSE(ctl->spin().inSpinProcessing());
        EXPECT_FALSE(bar->locked);
    }
    // Two spins, each with a bet of 100 and a win of 400: 10000 + 2 * 300 = 10600.
    EXPECT_EQ(user.coins, 10000 + 2 * (400 - 100));
}

TEST_F(Machine, MusicComesBackAfterAWinAndGoesWhenNobodyPlays) {
    // The footer keeps the end of its count until rolled() is called, so the win is still being
    // counted when the volume is read.
    footer->holds = true;
    ctl->spin().toSpin();
    frames();
    replySpin(kWin);
    play(6);
    EXPECT_LT(machine->sounds().volume(), 0.5) << "the win counts";
    footer->rolled();
    play(2);
    EXPECT_EQ(machine->sounds().volume(), 1);
    play(25);
    EXPECT_EQ(machine->sounds().volume(), 0);
    ctl->spin().toSpin();
    // No frame has passed since toSpin(): the volume is back at once, not faded in.
    EXPECT_EQ(machine->sounds().volume(), 1);
}

TEST_F(Machine, FadedMusicStaysFadedBehindADialogButNotWhenSoundsAreSwitchedOff) {
    machine->sounds().loop("base");
    machine->sounds().setVolume(0);
    Node* dialog = scene()->layer().addChild(Node::create());
    // The course of a dialog: the theme pauses, the dialog plays music of its own and gives it
    // back, the theme goes on. After all of it the volume set above must still be 0.
    pauseTheme();
    playBgMusic({dialog, "sounds/lobby_lobby"});
    recoverLastMusic(dialog);
    resumeTheme();
    EXPECT_EQ(app.audio().musicVolume(), 0);
    SettingControl::getInstance().setSettingStatus("sound", false);
    EXPECT_EQ(app.audio().musicVolume(), 1);
}

TEST_F(Machine, TheLastReelRollsLongerWhenOnlyItsSymbolIsMissing) {
    // What counts is how many 8s lie on the first two reels. Two do, on different reels or both on
    // the first, and the last reel rolls longer; one does not, even when the last reel brings
    // another.
    for (const auto& [itemList, longer] : {std::pair{"[[8, 1, 1], [2, 8, 2], [3, 3, 3]]", true},
                                           {"[[8, 8, 1], [2, 2, 2], [3, 8, 3]]", true},
                                           {"[[8, 1, 1], [2, 2, 2], [3, 8, 3]]", false}}) {
        SCOPED_TRACE(itemList);
        ctl->spin().toSpin();
        frames();
        // Doubled braces come out of fmt as single ones; the lone pair takes the item list.
        replySpin(fmt::format(R"({{"item_list": {}, "total_win": 0}})", itemList).c_str());
        play(2.5);
        EXPECT_EQ(ctl->reels().isSpinning(), longer);
        play(4);  // two reels may roll on
        EXPECT_FALSE(ctl->reels().isSpinning());
    }
}

TEST_F(Machine, WhoGetsNoReplyIsToldAndComesBackToTheLobby) {
    ctl->spin().toSpin();
    play(20);
    EXPECT_FALSE(bar->left);
    replySpin(kWin);
    play(10);
    EXPECT_FALSE(bar->left);
    ctl->spin().toSpin();
    play(20);
    ctl->spin().onEnterBackground();  // meanwhile the reply may come
    play(20);
    ctl->spin().onEnterForeground();
    // 20 seconds before the background and 20 after it are not added up: the wait starts anew on
    // return and ends between 20 and 26 seconds later.
    play(20);
    EXPECT_FALSE(bar->left);
    play(6);
    EXPECT_TRUE(bar->left);
}

/// In a tunnel an attempt takes long to fail. He is told before the tenth, and taps RETRY before the next has failed.
TEST_F(Machine, ASpinTellsOfALostLineAndWaitsForItHoweverOftenHeTapsRetry) {
    // A line that never opens and reports nothing, so each attempt stays pending.
    struct DeadLine : ClientLine {
        void connect(const std::string&, uint16_t) override {}
        bool isOpen() const override { return false; }
        bool send(const Value&) override { return false; }
        void close() override {}
    };
    ctl->spin().toSpin();
    potp().socket().setLine([](ConnectionEvents) { return std::make_unique<DeadLine>(); });
    potp().recv(MessageType::socket_error, {});
    // As long as the wait that sends a player without a reply to the lobby, but here the line is
    // known to be lost, so he is told instead.
    play(26);
    ASSERT_TRUE(ConnectLost::getInstance().isShown());
    // Ten attempts of 4 seconds, each begun while the one before is still open.
    for (int taps = 0; taps < 10; ++taps) {
        potp().reconnect();
        play(4);
    }
    EXPECT_FALSE(bar->left);
}

/// The line has been gone, and comes back for moments only.
TEST_F(Machine, WhoIsNotLetInComesBackToTheLobbyUnlessAnotherDeviceHasLoggedHimOut) {
    // Each round opens the line and closes it again before any login is answered.
    const auto hangUp = [&](int times) {
        for (int i = 0; i < times; ++i) {
            potp().recv(MessageType::socket_open, {});
            potp().recv(MessageType::socket_close, {});
            play(2);
        }
    };
    ctl->spin().toSpin();
    potp().recv(MessageType::socket_error, {});
    play(5);
    user.isKickOff = true;
    hangUp(20);
    EXPECT_FALSE(bar->left);
    user.isKickOff = false;
    // The twenty rounds while he was logged out elsewhere do not count: 11 more are still borne,
    // 14 are too many.
    hangUp(11);
    EXPECT_FALSE(bar->left);
    hangUp(3);
    EXPECT_TRUE(bar->left);
}

TEST_F(Machine, KeepsNoOldBackgroundWhenTheDeviceTurnsBelowAPopup) {
    // Counted before the turn; a new background added beside the old one would make it one more.
    const size_t parts = machine->children().size();
    machine->pause();
    app.view().setPortrait(true);
    play(0.1);
    EXPECT_EQ(machine->children().size(), parts);
}

TEST(MachineData, ABrokenFileIsToldAndReadsAsABoardThatStands) {
    App app{{.draws = false}};
    log::Capture log;
    const MachineData machine = MachineData::load("no/such/folder/");
    EXPECT_FALSE(log.lines().empty());
    // One product checks all four values, as a single zero would make it 0.
    EXPECT_GT(machine.columns * machine.rows * machine.symbols * machine.cell.width, 0);
}

}
}
