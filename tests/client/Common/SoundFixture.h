/*
 * Writes sound files where the app finds them, and reads back from the mixer and the audio control
 * what is playing.
 */
#pragma once
// An App without pictures, and sounds that last longer than any test.

#include "engine/storage/Settings.h"
#include "src/Common/AudioControl.h"
#include "tests/client/UI/PackageFixture.h"
#include "tests/engine/audio/SoundFiles.h"

#include <SDL_mixer.h>

namespace ravo {

class SoundFixture : public PackageFixture {
protected:
    void writeSound(const std::string& name) {
        const std::filesystem::path file = folder / name;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << (file.extension() == ".mp3" ? mp3(2400) : wav(44100 * 60));
        // The temporary stream is closed at the end of its own statement, so the file is complete
        // before the app hears of it.
        app.files().changed();
    }
    // Channel -1 counts the busy effect channels; music has its own player and is not counted.
    static int effectsPlaying() { return Mix_Playing(-1); }
    std::string track() const { return audio.getCurMusicParams().value_or(MusicParams()).audioFile; }

    AudioControl& audio = AudioControl::getInstance();
};

}
