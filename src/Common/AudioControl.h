#pragma once
// The audio service: one music channel, which holds one track at a time, and any number of effects. Features play
// sounds by their name: src/Common/Music.h.
//
// On iOS the engine tells single sounds apart, but pauses, resumes and stops only all of them, the music too.
// Everywhere else the music is a channel of its own.

#include "engine/App.h"
#include "engine/audio/Audio.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace ravo {

/// The full path of a sound, or empty. Packages name their sounds ".mp3"; those that the build makes are ".wav".
std::string soundFile(std::string_view audioFile);

/// A track, as a dialog remembers it and plays it again.
struct MusicParams {
    std::string audioFile;
    bool isLoop = false;
    bool operator==(const MusicParams&) const = default;
};

enum class AudioGroup { effect, music };

class AudioControl : public Single<AudioControl> {
public:
    bool G_SOUND_MUTE = false;  ///< effects are switched off
    bool G_MUSIC_MUTE = false;

    // Music
    void playMusic(MusicParams track);  ///< in place of the one that plays
    /// A track from the web. One that is not on the device is fetched, and plays the next time.
    bool playWebMusic(const std::string& url);
    std::optional<MusicParams> getCurMusicParams() const { return _curMusic; }
    /// This part of the volume that the player has set: 0 silences the music, 1 restores it. It stays as it is while
    /// music or effects are switched off.
    void volumeGroupAudio(float volume);
    void refreshAllAudioVolume() { volumeGroupAudio(1); }
    std::optional<float> getVolume() const;  ///< of the music; on iOS none while nothing plays

    // Effects
    /// 0 when nothing plays. With `isSingle` a file that has played before waits until it was stopped, or its tag
    /// cleaned, even when its sound has ended by itself.
    Audio::Sound playEffect(const std::string& audioFile, bool loop = false, bool isSingle = false);
    /// At most once in `interval` seconds for each file.
    void playEffectWithInterval(const std::string& audioFile, double interval = 0.1, bool loop = false,
                                bool isSingle = false);
    void stopEffect(const std::string& audioFile);
    void stopEffectById(Audio::Sound audioId) { app().audio().stopEffect(audioId); }
    void stopAllEffects();
    void cleanAllSingleTag() { _simpleAudioList.clear(); }

    // Both
    void stopAudio(AudioGroup group, const std::string& audioFile = {});  ///< the music, or the effect of that file
    void stopGroupAudio(AudioGroup group = AudioGroup::music);
    void pauseAudio();
    void resumeAudio();
    void pauseAllEffects();
    void resumeAllEffects();

    // The switches of the settings screen: called with the new value, 0 or 1, before it is stored.
    void setAllMusicVolume(int volume);
    void setAllSoundVolume(int volume);
    void setAllAudioVolume(int volume);  ///< one switch for both

    // Loading ahead. Tracks are read while they play.
    void preloadEffect(const std::string& audioFile);
    void unloadEffect(const std::string& audioFile);
    struct Preloaded {
        double time_start, time_end;  ///< server time, ms
        std::string file_path;
    };
    /// One after the other, so that no frame waits for all. Answers their full names at once.
    std::vector<std::string> preloadAudio(const std::string& theFilePro, const std::vector<std::string>& theNameList,
                                          std::function<void(const Preloaded&)> endCallBack = {});

    // The device's right to sound, which a phone call takes away. Only on iOS, from certain builds on.
    int getAudioSessionStatus() const;  ///< -1: not known; 0: fine; 1: no context; 2: interrupted; 3: both
    void resumeAudioSession();
    void setClearAudioFlag(bool enable);

private:
    std::map<std::string, Audio::Sound> _simpleAudioList;  // by file: the one that was started last
    std::map<std::string, double> _intervalList;
    std::optional<MusicParams> _curMusic;
    std::optional<bool> _iOSAudioClearFlag;
};

}
