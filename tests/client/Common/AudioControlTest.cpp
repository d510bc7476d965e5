/*
 * Tests the audio control with small sound files in a temporary folder: effects, music, volumes,
 * loading ahead and the audio session. Most tests share the fixture's app and its audio object, so
 * they start a sound, let app time pass and then count what still plays. The session test builds
 * an app of its own for each case, because the build number comes from a config file that must
 * exist before the app starts.
 */
#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "src/Common/Native.h"
#include "tests/client/Common/SoundFixture.h"

namespace ravo {

struct AudioControlTest : SoundFixture {
    AudioControlTest() {
        for (const char* name : {"a.wav", "b.wav", "track.wav"}) writeSound(name);
    }
};

TEST_F(AudioControlTest, SoundsAreAskedForByTheNameThatPackagesGiveThem) {
    // Announced before the lookups, since the missing name does end up in the log, as the last
    // check shows.
    faults.expect("none.mp3");
    writeSound("both.mp3");
    writeSound("both.wav");
    // There is no a.mp3, so the wav of the same name is found. Where both exist, the extension
    // that was asked for wins.
    EXPECT_EQ(soundFile("a.mp3"), folder / "a.wav");
    EXPECT_EQ(soundFile("both.mp3"), folder / "both.mp3");
    EXPECT_EQ(soundFile("none.mp3"), "");
    EXPECT_NE(audio.playEffect("a.mp3"), 0u);
    // An id of 0 means that nothing was started.
    EXPECT_EQ(audio.playEffect("none.mp3"), 0u);
    EXPECT_TRUE(log.has("none.mp3"));
}

TEST_F(AudioControlTest, ASingleEffectWaitsUntilItIsStopped) {
    EXPECT_NE(audio.playEffect("a.wav", false, true), 0u);
    // The third argument makes the effect single: while a.wav is tagged, another one is refused.
    // The tag belongs to the name, so b.wav still plays.
    EXPECT_EQ(audio.playEffect("a.wav", false, true), 0u);
    EXPECT_NE(audio.playEffect("b.wav", false, true), 0u);
    audio.stopEffect("a.wav");
    EXPECT_NE(audio.playEffect("a.wav", false, true), 0u);
    EXPECT_EQ(effectsPlaying(), 2);
    // Forgets the tags but stops no sound, so the next a.wav plays beside the two that are running
    // and makes three.
    audio.cleanAllSingleTag();
    EXPECT_NE(audio.playEffect("a.wav", false, true), 0u);
    EXPECT_EQ(effectsPlaying(), 3);
}

TEST_F(AudioControlTest, AnEffectWithAnIntervalDoesNotStutter) {
    audio.playEffectWithInterval("a.wav");
    app.play(0.05);
    // Refused, as just 0.05 seconds have passed since the last a.wav. After 0.11 seconds in all it
    // plays again, so the interval lies between the two. b.wav is not held up by it.
    audio.playEffectWithInterval("a.wav");
    audio.playEffectWithInterval("b.wav");
    EXPECT_EQ(effectsPlaying(), 2);
    app.play(0.06);
    audio.playEffectWithInterval("a.wav");
    EXPECT_EQ(effectsPlaying(), 3);
}

TEST_F(AudioControlTest, StoppingTheEffectsStopsTheMusicOnlyWhereSoundsAreOne) {
    for (const Platform platform : {Platform::Android, Platform::Ios}) {
        const bool isIos = platform == Platform::Ios;
        app.device().setPlatform(platform);
        audio.playMusic({"track.wav", true});
        audio.playEffect("a.wav");
        // Leaves the music on under both platforms, unlike stopGroupAudio below, which takes the
        // music along on iOS.
        audio.stopAllEffects();
        EXPECT_EQ(effectsPlaying(), 0);
        EXPECT_TRUE(app.audio().musicPlaying());
        audio.playEffect("a.wav");
        audio.stopGroupAudio(AudioGroup::effect);
        EXPECT_EQ(effectsPlaying(), 0);
        EXPECT_EQ(app.audio().musicPlaying(), !isIos);
        // Without playing music there is no volume to tell, hence the empty optional on iOS.
        EXPECT_EQ(audio.getVolume().has_value(), !isIos);
        // The track is still remembered after the group stop; stopAudio for the music is what
        // forgets it.
        EXPECT_EQ(track(), "track.wav");
        audio.stopAudio(AudioGroup::music);
        EXPECT_EQ(audio.getCurMusicParams(), std::nullopt);
    }
}

TEST_F(AudioControlTest, TheMusicVolumeFollowsTheSettingAndStandsStillWhileSomethingIsSwitchedOff) {
    app.settings().setReal("music_volume", 0.5);
    audio.volumeGroupAudio(0.5f);
    // The setting and the group volume multiply: 0.5 * 0.5 = 0.25.
    EXPECT_FLOAT_EQ(*audio.getVolume(), 0.25f);
    // Goes through both switches by pointer to member. With either one on, a refresh must leave
    // the volume at 0.25 and not set it anew.
    for (bool AudioControl::*mute : {&AudioControl::G_SOUND_MUTE, &AudioControl::G_MUSIC_MUTE}) {
        audio.*mute = true;
        audio.refreshAllAudioVolume();
        EXPECT_FLOAT_EQ(*audio.getVolume(), 0.25f);
        audio.*mute = false;
    }
    audio.G_MUSIC_MUTE = true;
    audio.playMusic({"track.wav", true});
    // A track started while the music is muted plays on silently instead of being held back.
    EXPECT_EQ(audio.getVolume(), 0);
    EXPECT_TRUE(app.audio().musicPlaying());
}

TEST_F(AudioControlTest, TheSwitchesActBeforeTheirValueIsStored) {
    audio.playEffect("a.wav");
    // Switching on what is on must not disturb the effect that is playing.
    audio.setAllMusicVolume(1);  // is on already
    audio.setAllSoundVolume(1);
    EXPECT_EQ(effectsPlaying(), 1);
    audio.setAllMusicVolume(0);
    EXPECT_EQ(audio.getVolume(), 0);
    audio.setAllSoundVolume(0);
    EXPECT_EQ(effectsPlaying(), 0);
    EXPECT_EQ(app.audio().effectsVolume(), 0);
    app.settings().setInteger("sound", 0);
    // The stored sound setting is 0 at this point, yet the music goes to 1: the argument decides,
    // not the setting.
    audio.setAllAudioVolume(1);
    EXPECT_EQ(audio.getVolume(), 1);
}

TEST_F(AudioControlTest, LoadingAheadIsSpreadOverTime) {
    std::vector<std::string> loaded;
    const double start = app.clock().monotonic();
    const auto files = audio.preloadAudio(folder.path(), {"a.wav", "b.wav", "track.wav"}, [&](const auto& each) {
        // The size is read before the push, so the files are due at 0.1, 0.15 and 0.2 seconds.
        EXPECT_NEAR(app.clock().monotonic() - start, 0.1 + 0.05 * static_cast<double>(loaded.size()), 0.02);
        loaded.push_back(each.file_path);
    });
    // The full paths are returned at once and in the order asked for, before time has passed and
    // anything was loaded.
    EXPECT_EQ(files, (std::vector{folder / "a.wav", folder / "b.wav", folder / "track.wav"}));
    app.play(0.3);
    EXPECT_EQ(loaded, files);
}

TEST_F(AudioControlTest, ATrackFromTheWebPlaysOnceItIsThere) {
    // Nothing is expected to listen on this port, so the download cannot deliver the track.
    const std::string url = "http://127.0.0.1:1/song";
    EXPECT_FALSE(audio.playWebMusic("ftp://127.0.0.1/song"));
    EXPECT_FALSE(audio.playWebMusic(url));
    // Takes the place of a finished download: the track is looked up under the hash of its address
    // plus .mp3.
    writeSound(hash(url) + ".mp3");
    EXPECT_TRUE(audio.playWebMusic(url));
    EXPECT_EQ(track(), hash(url) + ".mp3");
}

TEST(AudioSession, IsAskedOnlyOnBuildsThatKnowIt) {
    struct Case {
        Platform platform;
        int build, status, afterResume;
        bool isToldToClear;
    };
    // The builds sit on both sides of each limit: 341 is not asked and gives -1, 342 tells the
    // status but a resume leaves it at 3, 343 gets to 0 by a resume, and 363 also passes on the
    // clear flag. Android gives -1 even with build 400.
    for (const Case& each : {Case{Platform::Android, 400, -1, -1, false}, Case{Platform::Ios, 341, -1, -1, false},
                             Case{Platform::Ios, 342, 3, 3, false}, Case{Platform::Ios, 343, 3, 0, false},
                             Case{Platform::Ios, 363, 3, 0, true}}) {
        TempFolder folder;
        std::ofstream(folder / "config.plist")
            << "<plist><dict><key>versionCode</key><integer>" << each.build << "</integer></dict></plist>";
        // Both names hold the same build, so a case does not depend on which of them its platform
        // reads.
        std::filesystem::copy_file(folder / "config.plist", folder / "config_ios.plist");
        App app({.resources = {folder.path()}, .draws = false});
        app.device().setPlatform(each.platform);
        auto& session = dynamic_cast<ScriptedAudioSession&>(*app.device().services().audioSession);
        session.isInterrupted = true;
        session.isCurrent = false;
        AudioControl& audio = AudioControl::getInstance();
        EXPECT_EQ(audio.getAudioSessionStatus(), each.status) << each.build;
        audio.resumeAudioSession();
        EXPECT_EQ(audio.getAudioSessionStatus(), each.afterResume) << each.build;
        audio.setClearAudioFlag(true);
        EXPECT_EQ(session.clearsAudio, each.isToldToClear) << each.build;
        // Reset by hand to show that the same flag, given a second time, no longer reaches the
        // session.
        session.clearsAudio = false;
        audio.setClearAudioFlag(true);  // said already
        EXPECT_FALSE(session.clearsAudio);
    }
}

}
