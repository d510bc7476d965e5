/*
 * Plays music and effects through the engine's audio and evens out the difference between its two
 * ways of grouping sounds. A file name is resolved to a path before the engine gets it. The
 * current track is kept in _curMusic and the latest sound of each file in _simpleAudioList, on
 * which stopping and single play rely. The mute flags and stored settings decide whether and how
 * loud something plays.
 */
#include "src/Common/AudioControl.h"

#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "src/Common/Config.h"
#include "src/Common/HttpRequest.h"
#include "src/Common/Native.h"
#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"

namespace ravo {

namespace {

constexpr int kSessionStatusBuild = 341, kSessionResumeBuild = 342, kClearAudioBuild = 362;  // the last ones without
constexpr double kPreloadInterval = 0.05;

/// For the engine, which says what is missing.
std::string fileToPlay(const std::string& audioFile) {
    std::string file = soundFile(audioFile);
    return file.empty() ? audioFile : file;
}

Audio& audio() { return app().audio(); }

/// One engine gives every sound a volume of its own, but pauses, resumes and stops only all of them. The other one has
/// a channel for the music, and one volume for all effects.
bool isPerSound() { return isIOS(); }
/// Whether what is done to the sounds of `asked` reaches those of `group` too.
bool reaches(AudioGroup asked, AudioGroup group) { return asked == group || isPerSound(); }

// With AudioGroup::effect this also pauses the music on iOS, because reaches is true for both
// groups there. Elsewhere the other group plays on.
void pause(AudioGroup group) {
    if (reaches(group, AudioGroup::music)) audio().pauseMusic();
    if (reaches(group, AudioGroup::effect)) audio().pauseAllEffects();
}

void resume(AudioGroup group) {
    if (reaches(group, AudioGroup::music)) audio().resumeMusic();
    if (reaches(group, AudioGroup::effect)) audio().resumeAllEffects();
}

bool isAfterBuild(int build) { return isIOS() && Config::getInstance().versionCode() > build; }

// Dereferences the service without a test, so callers ask isAfterBuild first.
AudioSession& session() { return *app().device().services().audioSession; }

bool isSwitchedTo(std::string_view key, int volume) {
    return SettingControl::getInstance().getSettingStatus(key) == volume;
}

}

// The name is tried as it stands, then with the other ending: "spin.mp3" loses its last four
// characters and becomes "spin.wav". A name with another ending gets no second try.
std::string soundFile(std::string_view audioFile) {
    const Files& files = app().files();
    if (std::string asked = files.resolve(audioFile); !asked.empty() || !audioFile.ends_with(".mp3")) return asked;
    return files.resolve(std::string(audioFile.substr(0, audioFile.size() - 4)) + ".wav");
}

void AudioControl::playMusic(MusicParams track) {
    if (audio().musicPlaying()) setClearAudioFlag(false);
    // A muted track still starts, silently, and is still remembered as the current one.
    if (G_MUSIC_MUTE) audio().setMusicVolume(0);
    audio().playMusic(fileToPlay(track.audioFile), track.isLoop);
    // The move comes last because the lines above still read the track.
    _curMusic = std::move(track);
}

bool AudioControl::playWebMusic(const std::string& url) {
    if (url.find("http://") == url.npos && url.find("https://") == url.npos) return false;
    HttpRequest& downloads = HttpRequest::getInstance();  // from here on its files are found
    // The name follows from the address alone, so the same address finds its earlier download
    // again.
    const std::string name = hash(url) + ".mp3";
    if (app().files().exists(name)) {
        playMusic({name, true});
        return true;
    }
    downloads.downloadMp3(url);
    return false;
}

void AudioControl::volumeGroupAudio(float volume) {
    if (!G_SOUND_MUTE && !G_MUSIC_MUTE) audio().setMusicVolume(volume * SettingControl::getInstance().getMusicVolume());
}

std::optional<float> AudioControl::getVolume() const {
    if (isPerSound() && !audio().musicPlaying()) return {};
    return audio().musicVolume();
}

Audio::Sound AudioControl::playEffect(const std::string& audioFile, bool loop, bool isSingle) {
    if (G_SOUND_MUTE || (isSingle && _simpleAudioList.contains(audioFile))) return 0;
    const Audio::Sound sound = audio().playEffect(fileToPlay(audioFile), loop);
    // A sound that failed to start is not recorded, so it can't block a later single play of the
    // same file.
    if (!sound) return 0;
    // A second play of the same file replaces the first sound's number, so stopEffect reaches the
    // newer one.
    _simpleAudioList[audioFile] = sound;
    const auto volume = SettingControl::getInstance().getSoundVolume();
    // The test asks whether a volume is there at all, so a stored 0 is applied too. It has to
    // follow the start, since it needs the sound's number.
    if (volume && isPerSound()) audio().setEffectVolume(sound, *volume);
    return sound;
}

void AudioControl::playEffectWithInterval(const std::string& audioFile, double interval, bool loop, bool isSingle) {
    if (G_SOUND_MUTE) return;
    const double now = app().clock().monotonic();
    // A file's first call inserts the time and plays. With an interval of 0.1, calls at 1.00, 1.05
    // and 1.12 seconds play, skip and play: the skipped call leaves the stored time at 1.00.
    const auto [last, isFirst] = _intervalList.try_emplace(audioFile, now);
    if (!isFirst && now - last->second < interval) return;
    last->second = now;
    playEffect(audioFile, loop, isSingle);
}

void AudioControl::stopEffect(const std::string& audioFile) {
    // Extracting the entry also lifts the block on playing the file singly.
    if (const auto playing = _simpleAudioList.extract(audioFile)) stopEffectById(playing.mapped());
}

void AudioControl::stopAllEffects() {
    // Stopping sound by sound leaves the music alone on iOS too, which the engine's own stop for
    // all effects would not.
    for (const auto& [file, sound] : _simpleAudioList) stopEffectById(sound);
    _simpleAudioList.clear();
}

void AudioControl::stopAudio(AudioGroup group, const std::string& audioFile) {
    if (group == AudioGroup::effect) return stopEffect(audioFile);
    audio().stopMusic();
    _curMusic.reset();
}

void AudioControl::stopGroupAudio(AudioGroup group) {
    if (group == AudioGroup::music) return stopAudio(group);
    audio().stopAllEffects();
    if (reaches(group, AudioGroup::music)) audio().stopMusic();
    _simpleAudioList.clear();
}

void AudioControl::pauseAudio() { pause(AudioGroup::music); }
void AudioControl::resumeAudio() { resume(AudioGroup::music); }
void AudioControl::pauseAllEffects() { pause(AudioGroup::effect); }
void AudioControl::resumeAllEffects() { resume(AudioGroup::effect); }

void AudioControl::setAllMusicVolume(int volume) {
    // The setting still holds the old value here, so an equal one means that nothing changes.
    if (!isSwitchedTo("music", volume)) audio().setMusicVolume(static_cast<float>(volume));
}

void AudioControl::setAllSoundVolume(int volume) {
    if (isSwitchedTo("sound", volume)) return;
    // On iOS there is no common effects volume to set; playEffect reads the setting for each new
    // sound instead.
    if (!isPerSound()) audio().setEffectsVolume(static_cast<float>(volume));
    if (volume == 0) stopAllEffects();
}

void AudioControl::setAllAudioVolume(int volume) {
    if (isSwitchedTo("sound", volume)) return;
    audio().setMusicVolume(static_cast<float>(volume));
    if (volume == 0) stopAllEffects();
}

void AudioControl::preloadEffect(const std::string& audioFile) { audio().preload(fileToPlay(audioFile)); }
void AudioControl::unloadEffect(const std::string& audioFile) { audio().unload(fileToPlay(audioFile)); }

std::vector<std::string> AudioControl::preloadAudio(const std::string& theFilePro,
                                                    const std::vector<std::string>& theNameList,
                                                    std::function<void(const Preloaded&)> endCallBack) {
    std::vector<std::string> files;
    for (const std::string& name : theNameList) {
        const std::string file = files.emplace_back(theFilePro + name);
        // The file is already in the list, so the first one waits 2 × 0.05 = 0.10 seconds, the
        // second 0.15 and the third 0.20.
        const double delay = kPreloadInterval * static_cast<double>(files.size() + 1);
        // The start time is taken when the load is scheduled, so the reported span includes the
        // wait.
        app().scheduler().once(delay, [this, file, start = getServerTime(), endCallBack] {
            preloadEffect(file);
            if (endCallBack) endCallBack({start, getServerTime(), file});
        });
    }
    return files;
}

int AudioControl::getAudioSessionStatus() const {
    if (!isAfterBuild(kSessionStatusBuild)) return -1;
    return (session().interrupted() ? 2 : 0) + (session().hasContext() ? 0 : 1);
}

void AudioControl::resumeAudioSession() {
    if (isAfterBuild(kSessionResumeBuild)) session().resume();
}

void AudioControl::setClearAudioFlag(bool enable) {
    // The flag starts empty, which equals neither true nor false, so the first call gets through.
    if (_iOSAudioClearFlag == enable) return;
    if (isAfterBuild(kClearAudioBuild)) session().setClearAudio(enable);
    _iOSAudioClearFlag = enable;
}

}
