/*
 * Checks how sounds are sorted into one music track and many effects, and how dialogs and slots
 * borrow the track and return it. The tests call the free functions, then read the track, its
 * volume and the number of effects from the fixture. Music with a delay starts only after frames
 * have run, so app.play moves the time past it. The last tests follow the pausing of nodes that
 * goes with pausing a slot.
 */
#include "src/Common/Music.h"

#include "engine/scene/Node.h"
#include "src/Common/GameScene.h"
#include "src/Event/EventCenter.h"
#include "tests/client/Common/SoundFixture.h"
#include "tests/client/Common/TestSlot.h"

namespace ravo {

struct MusicTest : SoundFixture {
    MusicTest() {
        // The files are .wav while the players ask for .mp3; of these requests only the name that
        // was never written is reported as missing.
        for (const char* name : {"sounds/lobby_lobby", "sounds/click", "b_zone/sounds/bgm", "cash_club/sounds/bgm",
                                 "theme_loading/theme12/bgm", "sounds/09_game_loading", "sounds/game3"})
            writeSound(std::string(name) + ".wav");
    }
    float volume() { return app.audio().musicVolume(); }
    Node* dialog = stage().addChild(Node::create());
};

TEST_F(MusicTest, TheNameWithItsFolderDecidesBetweenTrackAndEffect) {
    faults.expect("none/BigWin.mp3");
    playMusic("lobby_lobby");
    EXPECT_EQ(audio.getCurMusicParams(), (MusicParams{"sounds/lobby_lobby.mp3", true}));
    // The same file as two lines below, but with its folder passed separately it is an effect;
    // with the folder inside the name it becomes the track.
    playMusic("bgm", "b_zone/sounds/");
    EXPECT_EQ(effectsPlaying(), 1);
    playMusic("b_zone/sounds/bgm", "");
    EXPECT_EQ(track(), "b_zone/sounds/bgm.mp3");
    playMusic("BigWin", "none/");  // not there
    playMusicII("sounds/click");
    EXPECT_EQ(track(), "b_zone/sounds/bgm.mp3");
    // Changes the track as well, but with the flag false where playMusic set it to true.
    playMusicIII("cash_club/sounds/bgm");
    EXPECT_EQ(audio.getCurMusicParams(), (MusicParams{"cash_club/sounds/bgm.mp3", false}));
    stopMusic("lobby_lobby");  // the music, whichever it is
    EXPECT_FALSE(app.audio().musicPlaying());
    EXPECT_EQ(effectsPlaying(), 1);
    EXPECT_EQ(log.lines(), std::vector<std::string>{"sound none/BigWin.mp3: there is no such file"});
}

TEST_F(MusicTest, ThePlaceWhereThePlayerIsHasItsMusicBack) {
    playMusic("b_zone/sounds/bgm", "");
    recoverBgm();
    EXPECT_EQ(track(), "sounds/lobby_lobby.mp3");
    bool isAsked = false;
    EventCenter::getInstance().registerEvent(EVENTNAMES::THEME::PLAY_BACKGROUND, "slot", [&] { isAsked = true; });
    // In this scene recoverBgm picks no track itself: it raises the event and leaves the music to
    // whoever listens.
    enterScene(std::make_unique<GameScene>("PlayScene"));
    recoverBgm();
    EXPECT_TRUE(isAsked);
}

TEST_F(MusicTest, OnlyALoopingEffectGivesWayToTheNextOfItsName) {
    playMusic("click", "sounds/", true);
    playMusic("click", "sounds/", true);
    EXPECT_EQ(effectsPlaying(), 1);
    // The looping click gives way to this one, so the count goes 1, 1, 2 and not 3.
    playMusic("click");
    playMusic("click");
    EXPECT_EQ(effectsPlaying(), 2);
    stopMusic("click");
    // The second stop ends nothing more: one of the two clicks plays on.
    stopMusic("click");
    EXPECT_EQ(effectsPlaying(), 1);
}

TEST_F(MusicTest, TheSwitchesAreReadWhenTheGameConnects) {
    app.settings().setInteger("sound", 0);
    app.settings().setInteger("music", 0);
    // The settings are already 0, but they have no effect until loadAllMusic reads them.
    playMusic("click");
    EXPECT_EQ(effectsPlaying(), 1);
    loadAllMusic();
    playMusic("click");
    playMusic("lobby_lobby");
    EXPECT_EQ(effectsPlaying(), 1);
    // Music that is switched off still plays, at volume 0, whereas an effect is not started at
    // all.
    EXPECT_TRUE(app.audio().musicPlaying());
    EXPECT_EQ(volume(), 0);
}

TEST_F(MusicTest, ADialogGivesBackTheMusicThatItFound) {
    playMusic("lobby_lobby");
    // During the delay of 0.5 seconds the old track stays in place, muted.
    playBgMusic({dialog, "b_zone/sounds/bgm", 0.5});
    EXPECT_EQ(volume(), 0);
    EXPECT_EQ(track(), "sounds/lobby_lobby.mp3");
    app.play(0.6);
    EXPECT_EQ(track(), "b_zone/sounds/bgm.mp3");
    EXPECT_EQ(volume(), 1);
    playMusic("click");
    recoverLastMusic(dialog);
    EXPECT_EQ(track(), "sounds/lobby_lobby.mp3");
    // Giving the music back also ends the effects, here the click from before.
    EXPECT_EQ(effectsPlaying(), 0);

    // This variant stops the old track at once instead of muting it, yet must still remember it
    // for the return.
    playBgMusicII({dialog, "b_zone/sounds/bgm", 0.5});
    EXPECT_FALSE(app.audio().musicPlaying());
    app.play(0.6);
    EXPECT_EQ(track(), "b_zone/sounds/bgm.mp3");
    recoverLastMusic(dialog);
    EXPECT_EQ(track(), "sounds/lobby_lobby.mp3");
}

TEST_F(MusicTest, ADialogThatClosesBeforeItsMusicBeginsLeavesNoSilence) {
    for (const auto play : {playBgMusic, playBgMusicII}) {
        playMusic("lobby_lobby");
        play({dialog, "b_zone/sounds/bgm", 0.5});
        recoverLastMusic(dialog);
        // Runs past the delay of 0.5 seconds: the start that was still pending must not replace
        // the track given back.
        app.play(1);
        EXPECT_EQ(track(), "sounds/lobby_lobby.mp3");
        EXPECT_TRUE(app.audio().musicPlaying());
        EXPECT_EQ(volume(), 1);
    }
}

TEST_F(MusicTest, ASlotsMusicWaitsSilentlyUntilTheSlotGoesOn) {
    TestSlot slot(stage());
    audio.playMusic({"theme_loading/theme12/bgm.mp3", true});
    pauseTheme();
    playBgMusic({dialog, "b_zone/sounds/bgm"});
    recoverLastMusic(dialog);
    EXPECT_EQ(track(), "theme_loading/theme12/bgm.mp3");
    // The track is the slot's again, but the slot is still paused, so it must not be heard.
    EXPECT_EQ(volume(), 0);
    resumeTheme();
    EXPECT_EQ(track(), "theme_loading/theme12/bgm.mp3");
    EXPECT_EQ(volume(), 0);  // the slot sets it
    playMusic("lobby_lobby");
    // A second pause must remember the track of now. If the slot's track were still kept from the
    // first pause, it would replace the lobby's here.
    pauseTheme();
    resumeTheme();
    EXPECT_EQ(track(), "sounds/lobby_lobby.mp3");  // the slot's came back once
}

TEST_F(MusicTest, ASlotGoesOnWhenNobodyHoldsItAnyMore) {
    TestSlot slot(stage());
    pauseTheme();
    pauseTheme({3, 12});
    pauseTheme();
    EXPECT_TRUE(dialog->isPaused());
    // One plain resume answers both plain pauses, so holders are not counted by calls. The pause
    // with {3, 12} still holds the slot.
    resumeTheme();
    EXPECT_TRUE(dialog->isPaused());
    EXPECT_EQ(slot.said, " social judge");
    // Naming 12 is enough to end the hold taken with {3, 12}, and the slot is told nothing
    // further.
    resumeTheme({12});
    EXPECT_FALSE(dialog->isPaused());
    EXPECT_EQ(slot.said, " social judge");
}

// A mark decides how far a pause reaches. "isHiding" spares the node and its child,
// "isForbidPause" spares the node, and "isScrollView" spares the list itself but not what is in
// it.
TEST_F(MusicTest, ClosingDialogsAndListsGoOnWhileTheSlotStands) {
    const auto add = [&](Node& parent, std::string_view mark) {
        Node* node = parent.addChild(Node::create());
        node->setMark(mark, 1);
        return node;
    };
    Node *closing = add(*dialog, "isHiding"), *free = add(*dialog, "isForbidPause"),
         *list = add(*dialog, "isScrollView");
    Node *inClosing = add(*closing, "x"), *inList = add(*list, "x");
    pauseAllActionsOnNode(dialog);
    for (const Node* node : {closing, free, list, inClosing}) EXPECT_FALSE(node->isPaused());
    for (const Node* node : {dialog, inList}) EXPECT_TRUE(node->isPaused());
    resumeAllActionsOnNode(dialog);
    for (const Node* node : {dialog, inList}) EXPECT_FALSE(node->isPaused());
}

}
