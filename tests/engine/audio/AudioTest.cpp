/*
 * Plays short generated files through Audio and checks what it reports about them. The fixture
 * writes the files anew for each of its tests; effects are then followed by the number that
 * playEffect returns, where 0 means that nothing plays, while music has no number because there is
 * one channel for it. Most checks depend on the lengths of the sounds: short ones must run out
 * during a test and long ones must outlast it.
 */
#include "engine/audio/Audio.h"
#include "engine/base/Log.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/audio/SoundFiles.h"
#include "tests/engine/storage/TempFolder.h"

#include <gtest/gtest.h>

#include <thread>
#include <vector>

namespace ravo {
namespace {

struct AudioTest : testing::Test {
    TempFolder folder;
    // At 44100 samples a second the short sound lasts about 2 ms and the long one 20 s; the music
    // has 400 frames of 26 ms, about 10 s. The folder is declared before the player, so it
    // outlives it.
    const std::string shortOne = folder / "short.wav", longOne = folder / "long.wav", music = folder / "music.mp3";
    Audio audio{false};

    void SetUp() override {
        ASSERT_TRUE(writeWhole(shortOne, wav(100)));
        ASSERT_TRUE(writeWhole(longOne, wav(44100 * 20)));
        ASSERT_TRUE(writeWhole(music, mp3(400)));
    }
};

TEST_F(AudioTest, MusicIsOneChannelBesideTheEffects) {
    EXPECT_TRUE(audio.playMusic(music, true));
    EXPECT_TRUE(audio.playMusic(longOne, false));
    const Audio::Sound effect = audio.playEffect(music);
    EXPECT_TRUE(audio.effectPlaying(effect));
    audio.pauseMusic();
    // Paused music still counts as playing; it takes stopMusic to end it.
    EXPECT_TRUE(audio.musicPlaying());
    audio.stopAllEffects();
    EXPECT_FALSE(audio.effectPlaying(effect));
    EXPECT_TRUE(audio.musicPlaying());
    audio.resumeMusic();
    audio.stopMusic();
    EXPECT_FALSE(audio.musicPlaying());
}

TEST_F(AudioTest, ASoundEndsByItselfAndItsNumberNeverMeansAnother) {
    const Audio::Sound first = audio.playEffect(shortOne);
    ASSERT_NE(first, 0u);
    while (audio.effectPlaying(first)) std::this_thread::yield();
    const Audio::Sound second = audio.playEffect(longOne);
    // The number of a finished sound must stay dead. If it were given out again, this call would
    // silence the second sound.
    audio.stopEffect(first);
    EXPECT_TRUE(audio.effectPlaying(second));
    const Audio::Sound looping = audio.playEffect(shortOne, true);
    audio.pauseAllEffects();
    // Unloading a file ends the sounds that play from it, but the paused loop of another file goes
    // on counting as playing.
    audio.unload(longOne);
    EXPECT_FALSE(audio.effectPlaying(second));
    EXPECT_TRUE(audio.effectPlaying(looping));
}

TEST_F(AudioTest, ManySoundsAtOnce) {
    std::vector<Audio::Sound> sounds;
    for (int i = 0; i < 200; ++i) sounds.push_back(audio.playEffect(longOne));
    for (const Audio::Sound sound : sounds) EXPECT_TRUE(audio.effectPlaying(sound));
    for (int i = 0; i < 100; ++i) audio.playEffect(longOne);  // some find no place
    // When the places run out, the new sound is refused and the oldest keeps its own.
    EXPECT_TRUE(audio.effectPlaying(sounds[0]));
}

TEST_F(AudioTest, ASoundThatPlaysKeepsItsPlaceInMemory) {
    const Audio::Sound first = audio.playEffect(longOne);
    ASSERT_TRUE(writeWhole(folder / "other", wav(44100 * 50)));
    for (int i = 0; i < 10; ++i) {  // more than is kept
        const std::string name = folder / ("other" + std::to_string(i));
        // Ten links give ten names to load while the 50 s of sound are written to disk once.
        std::filesystem::create_symlink("other", name);
        audio.preload(name);
    }
    EXPECT_TRUE(audio.effectPlaying(first));
    // This one may have been dropped from memory in the meantime and must then load again.
    EXPECT_NE(audio.playEffect(folder / "other0"), 0u);
}

TEST_F(AudioTest, VolumesAreKeptInRange) {
    audio.setMusicVolume(0.25f);
    audio.playMusic(music, false);
    EXPECT_EQ(audio.musicVolume(), 0.25f);
    audio.setEffectsVolume(7);
    EXPECT_EQ(audio.effectsVolume(), 1);
    audio.setEffectsVolume(-1);
    EXPECT_EQ(audio.effectsVolume(), 0);
    // No effect was started here, so the number belongs to nothing and the call has to pass
    // without harm.
    audio.setEffectVolume(12345, 0.5f);
}

TEST_F(AudioTest, WhatCannotBePlayedIsSaidOnce) {
    ASSERT_TRUE(writeWhole(folder / "broken.mp3", "no sound"));
    log::Capture lines;
    for (int i = 0; i < 3; ++i) {
        EXPECT_EQ(audio.playEffect(folder / "late.wav"), 0u);
        EXPECT_EQ(audio.playEffect(folder / "broken.mp3"), 0u);
        EXPECT_FALSE(audio.playMusic(folder / "broken.mp3", true));
    }
    // Nine failed calls leave two lines, one for each file; trying the broken file as music adds
    // none.
    EXPECT_EQ(lines.lines().size(), 2u);
    ASSERT_TRUE(writeWhole(folder / "late.wav", wav(100)));  // its package arrives
    // The earlier failures must not be remembered as final, since the file exists by now.
    EXPECT_NE(audio.playEffect(folder / "late.wav"), 0u);
}

TEST(Audio, WorksSilentlyWithoutADevice) {
    TempFolder folder;
    ASSERT_TRUE(writeWhole(folder / "a.wav", wav(44100)));
    ::setenv("SDL_AUDIODRIVER", "no such driver", 1);
    Audio audio;
    EXPECT_TRUE(audio.effectPlaying(audio.playEffect(folder / "a.wav")));
    ::setenv("SDL_AUDIODRIVER", "dummy", 1);
}

}
}
