#pragma once
// `ravo --popups`: pictures of the activities' popups, for tools/popup-sheets.sh.

#include "rig/Playthrough.h"

namespace ravo {

struct PopupPictures {
    std::string pattern;  ///< a regular expression for their keys; empty: all of the rotation
    std::string language;
    bool portrait = false;

    /// Saves <key>.png for each popup, on a day on which the calendar has its activity. For those that it never has,
    /// every activity runs at once. Returns what went wrong, or an empty text.
    std::string save(const GameOptions& options, const std::string& folder) const;
};

}
