/*
 * Plays a slot's effects and music, and keeps enough state to resume the music after an
 * interruption. loop notes the current tune in _loop and the last reel tune in _reels. Fades are
 * actions on the slot's node that call setVolume step by step, so _volume follows them.
 */
#include "src/Hosts/Theme/View/SlotSounds.h"

#include "engine/scene/Action.h"
#include "src/Common/AudioControl.h"

namespace ravo {

namespace {
constexpr int kMusicFade = 920, kMusicIdle = 921;  // actions' tags
constexpr float kMusicUntilIdle = 20, kMusicFadeOut = 3;
}

std::string SlotSounds::find(std::string_view name) const {
    // The first folder that has the file wins. The name is appended directly, so _folder must end
    // with a slash.
    for (const std::string& folder : {_folder, std::string("slot/sounds/"), std::string("sounds/")})
        if (std::string file = folder + std::string(name) + ".mp3"; !soundFile(file).empty()) return file;
    return {};
}

void SlotSounds::play(std::string_view name) const {
    if (const std::string file = find(name); !file.empty()) AudioControl::getInstance().playEffectWithInterval(file);
}

void SlotSounds::loop(std::string_view name) {
    _loop = name;
    // Other tunes leave _reels alone, so the end of a bonus game returns to the right one of these
    // two.
    if (name == "base" || name == "free") _reels = name;
    if (const std::string file = find(name); !file.empty()) AudioControl::getInstance().playMusic({file, true});
    setVolume(1);
}

void SlotSounds::setVolume(double volume) {
    _volume = volume;
    AudioControl::getInstance().volumeGroupAudio(static_cast<float>(volume));
}

void SlotSounds::restoreVolume() {
    const auto playing = AudioControl::getInstance().getCurMusicParams();
    // If another file is playing, its volume is left as it is.
    if (playing && playing->audioFile == find(_loop)) setVolume(_volume);
}

// ---- For the slot's controller ----

void SlotSounds::dealMusic_SetLoopMusic(double volume) {
    // A fade still running would overwrite the new volume at its next step, so both end first.
    _slot.stopAction(kMusicFade);
    _slot.stopAction(kMusicIdle);
    setVolume(volume);
}

void SlotSounds::dealMusic_FadeLoopMusic(double seconds, double from, double to) {
    // From 1 to 0.2, the halfway point gives 1 - 0.8 * 0.5 = 0.6.
    _slot.run(action::tween(static_cast<float>(seconds),
                            [this, from, to](Node&, float done) { setVolume(from + (to - from) * done); }),
              kMusicFade);
}

/// The next spin brings it back.
void SlotSounds::setDelayToFadeOutLoopMusic() {
    _slot.run(action::sequence(action::wait(kMusicUntilIdle),
                               action::tween(kMusicFadeOut, [this](Node&, float done) { setVolume(1 - done); })),
              kMusicIdle);
}

}
