#pragma once
// `ravo --popups`: a picture of every activity's popup, for tools/popup-sheets.sh.

#include "rig/Playthrough.h"

namespace ravo {

struct PopupPictures {
    std::string pattern;  ///< a regular expression for their keys; empty: all
    std::string language;
    bool portrait = false;

    /// Logs in a player for whom every activity runs, and saves <key>.png for each popup. Returns what went wrong, or
    /// an empty text.
    std::string save(const GameOptions& options, const std::string& folder) const;
};

}
