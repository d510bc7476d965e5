#pragma once
// One music channel and any number of effects. Volumes are 0..1. Files are named by their full path; one that is
// missing or broken is one line in the log, however often it is asked for.

#include <cstdint>
#include <memory>
#include <string_view>

namespace ravo {

class Audio {
public:
    using Sound = uint32_t;  ///< 0: nothing plays

    /// Without a sound device, or when not `audible`, everything works, silently.
    explicit Audio(bool audible = true);
    ~Audio();

    bool playMusic(std::string_view file, bool loop);
    void stopMusic();
    void pauseMusic();
    void resumeMusic();
    bool musicPlaying() const;  ///< paused music counts
    void setMusicVolume(float volume);
    float musicVolume() const;

    Sound playEffect(std::string_view file, bool loop = false);
    void stopEffect(Sound sound);
    void stopAllEffects();
    void pauseAllEffects();
    void resumeAllEffects();
    bool effectPlaying(Sound sound) const;  ///< a paused one counts
    void setEffectsVolume(float volume);
    float effectsVolume() const;
    void setEffectVolume(Sound sound, float volume);  ///< on top of the volume of all effects
    void preload(std::string_view file);
    void unload(std::string_view file);
    size_t decodedBytes() const;  ///< of the effects that are kept; 64 MiB at most

private:
    struct Mixer;
    std::unique_ptr<Mixer> _mixer;
};

}
