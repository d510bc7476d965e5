/*
 * Sounds asked for by name become either the one music track or an effect whose id is remembered,
 * so that it can be stopped by name. A dialog with its own music has an entry under its node:
 * playBgMusic and playBgMusicII silence the music, start the dialog's track at once or after a
 * delay, and store what played before. recoverLastMusic then brings that back; a slot's track
 * returns silent and is also set aside for resumeThemeMusic. All of them share one MusicState.
 */
#include "src/Common/Music.h"

#include "engine/base/Guard.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/SettingControl.h"
#include "src/Event/EventCenter.h"

#include <map>

namespace ravo {

namespace {

constexpr std::string_view kThemeFolder = "theme_loading/";

struct StartedSound {
    Audio::Sound sound = 0;
    bool loops = false;
};
/// Whose own music plays, or will soon.
struct Opened {
    Scheduler::Id start = 0;
    // Stays empty until the dialog has taken over; recoverLastMusic relies on that to tell whether
    // it still has to ask for the current track.
    std::optional<MusicParams> lastMusic;
};
struct MusicState {
    std::map<std::string, StartedSound, std::less<>> musics;  // by name: the one that was started last
    std::map<AnyHandle, Opened> opened;
    std::optional<MusicParams> lastThemeMusic;
    std::function<void()> playLobbyMusic = [] { playMusic("lobby_lobby"); };
};

MusicState& musicState() { return app().single<MusicState>(); }
AudioControl& audio() { return AudioControl::getInstance(); }

std::string fileOf(std::string_view folder, std::string_view name) {
    return std::string(folder) + std::string(name) + ".mp3";
}

/// Reports a fault when there is no such sound.
bool isPlayable(const std::string& file) {
    const bool exists = !soundFile(file).empty();
    if (!exists) reportFault("sound " + file, "there is no such file");
    return exists;
}

void playTrack(const MusicParams& track) {
    // Undoes the silence that playBgMusic and playBgMusicII leave behind while a dialog waits for
    // its track.
    audio().volumeGroupAudio(1);
    audio().playMusic(track);
}

void playNamedTrack(std::string_view name, bool loop) {
    std::string file = fileOf({}, name);
    if (isMusicName(name) && isPlayable(file)) playTrack({std::move(file), loop});
}

Opened& opened(const AnyHandle& node) {
    auto& all = musicState().opened;
    // Entries of nodes that are gone are dropped here, at each access, so closing a dialog needs
    // no clean-up. References to other entries stay valid, as std::map doesn't move them.
    std::erase_if(all, [](const auto& each) { return each.first.gone(); });
    return all[node];
}

void startLater(const DialogMusic& dialog, Function<void()> start) {
    Scheduler::Id& waiting = opened(dialog.node).start;
    // A dialog opened twice keeps one waiting start: the later call replaces the earlier.
    app().scheduler().cancel(waiting);
    waiting = app().scheduler().once(dialog.node, dialog.delay, std::move(start));
}

}

void loadMusic(std::string_view name, std::string_view resPath) {
    if (!isMusicName(name)) audio().preloadEffect(fileOf(resPath, name));  // tracks are read while they play
}

void playMusic(std::string_view name, std::string_view resPath, bool loop) {
    std::string file = fileOf(resPath, name);
    if (name.empty() || !isPlayable(file)) return;
    // A track loops whatever `loop` says; that parameter counts for effects alone.
    if (isMusicName(name)) return playTrack({std::move(file), true});
    const Audio::Sound sound = audio().playEffect(file, loop);
    // An effect that didn't start leaves the entry of the earlier one untouched, so that one can
    // still be stopped.
    if (!sound) return;
    StartedSound& last = musicState().musics[std::string(name)];
    // A loop would run on with nobody holding its id once the entry is overwritten. A sound that
    // plays once may overlap the new one and ends by itself. For a new name `loops` is false, so
    // nothing is stopped.
    if (last.loops) audio().stopEffectById(last.sound);
    last = {sound, loop};
}

void playMusicII(std::string_view name) { playNamedTrack(name, true); }
void playMusicIII(std::string_view name) { playNamedTrack(name, false); }

void stopMusic(std::string_view name) {
    if (name.empty() || isMusicName(name)) return audio().stopAudio(AudioGroup::music);
    auto& musics = musicState().musics;
    const auto playing = musics.find(name);
    if (playing == musics.end()) return;
    // Reaches the sound started last under this name; earlier ones that overlap it play to their
    // end.
    audio().stopEffectById(playing->second.sound);
    musics.erase(playing);
}

void recoverBgm() {
    if (inTheme())
        EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::PLAY_BACKGROUND);
    else
        musicState().playLobbyMusic();
}

void setLobbyMusic(std::function<void()> play) { musicState().playLobbyMusic = std::move(play); }

void playBgMusic(const DialogMusic& dialog) {
    if (!dialog.node || dialog.music.empty()) return;
    audio().volumeGroupAudio(0);
    // The track before it is taken when its own begins: until then another may have come.
    const auto start = [node = AnyHandle(dialog.node), music = dialog.music] {
        // Must come before playMusicII, or the dialog would remember its own track as the one to
        // bring back.
        opened(node).lastMusic = audio().getCurMusicParams();
        playMusicII(music);
    };
    if (dialog.delay > 0)
        startLater(dialog, start);
    else
        start();
}

void playBgMusicII(const DialogMusic& dialog) {
    if (!dialog.node || dialog.music.empty() || dialog.delay <= 0) return;
    audio().volumeGroupAudio(0);
    startLater(dialog, [music = dialog.music] { playMusicII(music); });
    // Unlike playBgMusic, this takes the track now, since the music is stopped in the next step
    // and not when the dialog's own begins.
    opened(dialog.node).lastMusic = audio().getCurMusicParams();
    if (isIOS())
        audio().stopAudio(AudioGroup::music);
    else
        app().audio().stopMusic();  // the service still knows it: who opens now may remember it too
}

void recoverLastMusic(const Tracked* node) {
    std::optional<MusicParams> last;
    if (const auto dialog = musicState().opened.find(node); dialog != musicState().opened.end()) {
        // Example: playBgMusic with a delay of 2 s, closed after 1 s. The start is still pending
        // and `lastMusic` empty, so the current track is the one to restore. After playBgMusicII
        // it is normally filled already and is kept.
        auto& [start, lastMusic] = dialog->second;
        // Closed before its own music began: the one before it is still there, silent.
        if (app().scheduler().pending(start) && !lastMusic) lastMusic = audio().getCurMusicParams();
        // Without this the dialog's track would still begin after the dialog was closed.
        app().scheduler().cancel(start);
        last = lastMusic;
    }
    stopMusic();
    audio().stopAllEffects();
    // With nothing remembered, or for a node that never had music, the result is silence: music
    // and effects have been stopped by now.
    if (!last) return;
    const bool isTheme = last->audioFile.starts_with(kThemeFolder);
    // A track whose file begins with "theme_loading/" starts at volume 0, any other at 1.
    audio().volumeGroupAudio(isTheme ? 0 : 1);
    audio().playMusic(*last);
    if (isTheme) musicState().lastThemeMusic = std::move(last);
}

void resumeThemeMusic() {
    // Taking the track out makes a second call do nothing until recoverLastMusic sets one aside
    // again. The volume isn't touched here.
    const auto last = std::exchange(musicState().lastThemeMusic, std::nullopt);
    if (last) audio().playMusic(*last);
}

void forgetThemeMusic() { musicState().lastThemeMusic.reset(); }

bool isSoundMute() { return SettingControl::getInstance().getSettingStatus("sound") == 0; }
bool isMusicMute() { return SettingControl::getInstance().getSettingStatus("music") == 0; }
void refresh_G_SOUND_MUTE() { audio().G_SOUND_MUTE = isSoundMute(); }
void refresh_G_MUSIC_MUTE() { audio().G_MUSIC_MUTE = isMusicMute(); }

void loadAllMusic() {
    // loadMusic skips names that are tracks, so of these only the effects are preloaded.
    for (const char* name : {"lobby_lobby", "lobby_high_limits", "09_game_loading", "game3"}) loadMusic(name);
    refresh_G_SOUND_MUTE();
    refresh_G_MUSIC_MUTE();
}

}
