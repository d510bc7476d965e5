#pragma once
// The player's switches and volumes.

#include "engine/App.h"
#include "engine/storage/Settings.h"

#include <optional>

namespace ravo {

class SettingControl : public Single<SettingControl> {
public:
    /// 1 on, 0 off: "sound" for the effects, "music".
    int getSettingStatus(std::string_view key) const { return static_cast<int>(app().settings().integer(key, 1)); }
    float getMusicVolume() const { return static_cast<float>(app().settings().real("music_volume", 1)); }
    std::optional<float> getSoundVolume() const {  ///< none until the player has chosen one
        const Settings& settings = app().settings();
        if (!settings.has("sound_volume")) return {};
        return static_cast<float>(settings.real("sound_volume"));
    }
};

}
