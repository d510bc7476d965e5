#include "src/Hosts/Theme/View/SlotSounds.h"

#include "src/Common/AudioControl.h"

namespace ravo {

std::string SlotSounds::find(std::string_view name) const {
    for (const std::string& folder : {_folder, std::string("slot/sounds/"), std::string("sounds/")})
        if (std::string file = folder + std::string(name) + ".mp3"; !soundFile(file).empty()) return file;
    return {};
}

void SlotSounds::play(std::string_view name) const {
    if (const std::string file = find(name); !file.empty()) AudioControl::getInstance().playEffectWithInterval(file);
}

void SlotSounds::loop(std::string_view name) {
    _loop = name;
    if (const std::string file = find(name); !file.empty()) AudioControl::getInstance().playMusic({file, true});
    setVolume(1);
}

void SlotSounds::setVolume(double volume) {
    _volume = volume;
    AudioControl::getInstance().volumeGroupAudio(static_cast<float>(volume));
}

void SlotSounds::restoreVolume() {
    const auto playing = AudioControl::getInstance().getCurMusicParams();
    if (playing && playing->audioFile == find(_loop)) setVolume(_volume);
}

}
