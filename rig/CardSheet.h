#pragma once
// `ravo --cards`: the lobby cards of the whole registry, or of one module, in one picture.

#include "rig/Playthrough.h"

namespace ravo {

struct CardSheet {
    std::string module;  ///< empty: all, at half size
    std::string language;

    /// Logs a player in, draws and saves. Returns what went wrong, or an empty text.
    std::string save(GameOptions options, const std::string& file) const;
};

}
