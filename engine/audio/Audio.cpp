/*
 * Plays one piece of music and many effects at once through SDL_mixer, and goes on with a silent
 * driver where no sound device opens. The first sound opens the device. An effect comes from a
 * cache of decoded files, gets a free channel, and is known from then on by a number that holds
 * the channel and a running count. Later calls with that number go through channelOf, which turns
 * away sounds that have ended. Volumes are kept here too, so they can be set before the device is
 * open.
 */
#include "engine/audio/Audio.h"

#include "engine/base/Log.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <set>
#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

namespace ravo {

namespace {

// mostChannels is also the base of the sound numbers: the channel is the remainder by it.
constexpr int firstChannels = 32, mostChannels = 256;
constexpr size_t mostDecoded = size_t{64} << 20;

struct FreeMusic {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
};
struct FreeChunk {
    void operator()(Mix_Chunk* chunk) const { Mix_FreeChunk(chunk); }
};

// NaN would pass through std::clamp, and lround has no defined result for it. Infinity gives
// silence too, not full volume.
float held(float volume) { return std::isfinite(volume) ? std::clamp(volume, 0.f, 1.f) : 0.f; }
// A volume of 0.5 gives 64 of the mixer's 128 steps.
int mixerVolume(float volume) { return static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)); }

Mix_Chunk* load(const std::string& file) {
    SDL_RWops* const source = SDL_RWFromFile(file.c_str(), "rb");
    if (!source) return nullptr;
    Mix_Chunk* const chunk = Mix_LoadWAV_RW(source, 0);
    SDL_RWclose(source);  // left to the mixer, a broken file leaks it
    return chunk;
}

bool openDevice(bool audible) {
    // The dummy driver takes the same calls and makes no sound. The override lets the hint win
    // over an environment variable, and it is needed only while the subsystem starts.
    if (!audible) SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
    const bool open = SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
    if (!audible) SDL_ResetHint(SDL_HINT_AUDIODRIVER);
    if (!open) return false;
    if (Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) == 0) return true;
    // Balances the start above, so that a second try with the dummy driver begins afresh.
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
}

}

struct Audio::Mixer {
    struct Effect {
        std::unique_ptr<Mix_Chunk, FreeChunk> chunk;
        uint64_t lastUse = 0;
    };
    using Effects = std::unordered_map<std::string, Effect>;
    struct Channel {
        Sound sound = 0;  ///< the last one that played here
        float volume = 1;
    };
    bool audible = true, tried = false, open = false;
    float musicVolume = 1, effectsVolume = 1;
    std::unique_ptr<Mix_Music, FreeMusic> music;
    Effects effects;
    size_t decoded = 0;  ///< bytes in them
    // Counts requests instead of reading a clock; the larger number is the later use.
    uint64_t uses = 0;
    std::set<std::string> reported;  ///< files that could not be played; they may arrive later
    std::vector<Channel> channels;
    uint32_t played = 0;

    /// The channel where `sound` still plays, or -1. Its number stands in the sound's low bits.
    int channelOf(Sound sound) const {
        // Sound 773 is 3 * 256 + 5, so channel 5 is looked at. If a newer sound plays there its
        // number differs, and the old one can't stop it or change its volume. Before the device
        // opens the list is empty, and the mixer is not asked.
        const size_t channel = sound % mostChannels;
        return sound && channel < channels.size() && channels[channel].sound == sound && Mix_Playing(channel) ? channel
                                                                                                              : -1;
    }

    /// Opens the device with the first sound: closing it takes 50 ms, and many an app ends without one.
    bool ready() {
        // Only the first call tries to open the device; later ones return what came of it.
        if (std::exchange(tried, true)) return open;
        open = openDevice(audible);
        if (!open && audible) {
            log::info("no sound device: the game is silent ({})", SDL_GetError());
            open = openDevice(false);
        }
        if (open) resizeChannels(firstChannels);
        return open;
    }

    // The list takes the number of channels that the mixer really gave, so its indices match the
    // mixer's.
    void resizeChannels(int count) { channels.resize(Mix_AllocateChannels(count)); }
    // The volumes multiply: 0.5 for all effects and 0.5 for this one give 0.25, which is 32 of
    // 128.
    void applyVolume(int channel) const { Mix_Volume(channel, mixerVolume(effectsVolume * channels[channel].volume)); }

    Mix_Chunk* chunk(std::string_view file) {
        // The reference stays valid while makeRoom erases others, since an unordered_map leaves
        // its remaining elements in place. A failed load leaves an entry without a chunk, so the
        // next request tries again.
        Effect& effect = effects[std::string(file)];
        if (!effect.chunk) {
            effect.chunk.reset(load(std::string(file)));
            if (!effect.chunk)
                report(file);
            else
                makeRoom(effect);
        }
        effect.lastUse = ++uses;
        return effect.chunk.get();
    }

    /// Decoded sounds are large: those that were not heard for the longest time are given up.
    void makeRoom(const Effect& fresh) {
        decoded += fresh.chunk->alen;
        while (decoded > mostDecoded) {
            auto oldest = effects.end();
            for (auto one = effects.begin(); one != effects.end(); ++one) {
                // Passed over are entries without a chunk, which would free nothing, the new one,
                // which the caller is about to use, and those still heard, which freeing would cut
                // off.
                if (!one->second.chunk || &one->second == &fresh || isPlaying(one->second)) continue;
                if (oldest == effects.end() || one->second.lastUse < oldest->second.lastUse) oldest = one;
            }
            // Nothing can be given up, so the limit is exceeded for now.
            if (oldest == effects.end()) return;
            unload(oldest);
        }
    }

    bool isPlaying(const Effect& effect) const {
        // Mix_GetChunk still names the last chunk after a channel has ended, so Mix_Playing has to
        // be asked as well.
        for (size_t channel = 0; channel < channels.size(); ++channel)
            if (Mix_Playing(channel) && Mix_GetChunk(channel) == effect.chunk.get()) return true;
        return false;
    }

    void unload(Effects::iterator effect) {
        // Counted off before the erase, which frees the chunk and its length with it.
        if (effect->second.chunk) decoded -= effect->second.chunk->alen;
        effects.erase(effect);
    }

    void report(std::string_view file) {
        const std::string name(file), fault = Mix_GetError();
        if (reported.insert(name).second)
            log::error("cannot play {}: {}", name, ::access(name.c_str(), R_OK) ? "not there" : fault);
    }

    /// A free channel, or -1 when too many sounds play at once.
    int freeChannel() {
        if (const int channel = Mix_GroupAvailable(-1); channel >= 0) return channel;
        // With 32 sounds playing the channels grow to 64, then 128 and 256. After that the second
        // question gives -1, and the new effect is not played.
        if (channels.size() < mostChannels) resizeChannels(std::min<int>(channels.size() * 2, mostChannels));
        return Mix_GroupAvailable(-1);
    }
};

Audio::Audio(bool audible) : _mixer(std::make_unique<Mixer>()) { _mixer->audible = audible; }

Audio::~Audio() {
    if (!_mixer->open) return;
    Mix_HaltChannel(-1);
    Mix_HaltMusic();
    // Music and chunks have to be freed before the mixer closes; left to the members' own
    // destructors, they would come after it.
    _mixer->music.reset();
    _mixer->effects.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

bool Audio::playMusic(std::string_view file, bool loop) {
    if (!_mixer->ready()) return false;
    // Stops the old piece before the new one is loaded, so a file that fails leaves silence.
    stopMusic();
    _mixer->music.reset(Mix_LoadMUS(std::string(file).c_str()));
    // For music the mixer counts times played, so 1 is once; for effects it counts repeats, so
    // there 0 is once.
    if (!_mixer->music || Mix_PlayMusic(_mixer->music.get(), loop ? -1 : 1) != 0) {
        _mixer->report(file);
        return false;
    }
    // The volume may have been set before the device was open, when the mixer could not be told.
    setMusicVolume(_mixer->musicVolume);
    return true;
}

void Audio::stopMusic() {
    if (_mixer->open) Mix_HaltMusic();
    _mixer->music.reset();
}

void Audio::pauseMusic() {
    if (_mixer->open) Mix_PauseMusic();
}
void Audio::resumeMusic() {
    if (_mixer->open) Mix_ResumeMusic();
}
bool Audio::musicPlaying() const { return _mixer->open && Mix_PlayingMusic(); }

void Audio::setMusicVolume(float volume) {
    _mixer->musicVolume = held(volume);
    if (_mixer->open) Mix_VolumeMusic(mixerVolume(_mixer->musicVolume));
}

float Audio::musicVolume() const { return _mixer->musicVolume; }

Audio::Sound Audio::playEffect(std::string_view file, bool loop) {
    if (!_mixer->ready()) return 0;
    Mix_Chunk* chunk = _mixer->chunk(file);
    const int channel = chunk ? _mixer->freeChannel() : -1;
    if (channel < 0) return 0;
    // UINT32_MAX / 256 is 16,777,215, so the count stays below that, and times 256 plus a channel
    // it fits in 32 bits. It restarts at 1, never 0, because sound 0 means none.
    _mixer->played = std::max(1u, (_mixer->played + 1) % (UINT32_MAX / mostChannels));
    _mixer->channels[channel] = {_mixer->played * mostChannels + channel, 1};
    // Set before the start; otherwise the sound would begin at the volume of the one that had this
    // channel before.
    _mixer->applyVolume(channel);
    if (Mix_PlayChannel(channel, chunk, loop ? -1 : 0) < 0) return 0;
    return _mixer->channels[channel].sound;
}

void Audio::stopEffect(Sound sound) {
    if (const int channel = _mixer->channelOf(sound); channel >= 0) Mix_HaltChannel(channel);
}

void Audio::stopAllEffects() {
    if (_mixer->open) Mix_HaltChannel(-1);
}

void Audio::pauseAllEffects() {
    if (_mixer->open) Mix_Pause(-1);
}
void Audio::resumeAllEffects() {
    if (_mixer->open) Mix_Resume(-1);
}
bool Audio::effectPlaying(Sound sound) const { return _mixer->channelOf(sound) >= 0; }

void Audio::setEffectsVolume(float volume) {
    _mixer->effectsVolume = held(volume);
    for (size_t channel = 0; channel < _mixer->channels.size(); ++channel) _mixer->applyVolume(channel);
}

float Audio::effectsVolume() const { return _mixer->effectsVolume; }

void Audio::setEffectVolume(Sound sound, float volume) {
    const int channel = _mixer->channelOf(sound);
    if (channel < 0) return;
    // Holds for this one sound: playEffect sets the channel back to 1 for the next.
    _mixer->channels[channel].volume = held(volume);
    _mixer->applyVolume(channel);
}

size_t Audio::decodedBytes() const { return _mixer->decoded; }

void Audio::preload(std::string_view file) {
    // Loading needs the open device, since the mixer converts a sound to the device's format.
    if (_mixer->ready()) _mixer->chunk(file);
}

void Audio::unload(std::string_view file) {
    // Does not ask whether the sound still plays; the mixer halts the channels of a chunk that is
    // freed.
    if (const auto effect = _mixer->effects.find(std::string(file)); effect != _mixer->effects.end())
        _mixer->unload(effect);
}

}
