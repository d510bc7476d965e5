#pragma once
// Draws one screen, for whoever works on it: `ravo --show badge/ui/badge_tab --screenshot out.png`.

#include "engine/App.h"

#include <string>

namespace ravo {

struct ShowOptions {
    AppOptions app;
    std::string layout;      ///< "<package>/ui/<layout>"
    bool portrait = false;   ///< the device held upright
    std::string language;    ///< with the override table of the layout's name; empty: the layout as it was drawn
    double seconds = 1;      ///< how long clips and skeletons run before the picture
    std::string screenshot;  ///< PNG file; empty: none
};

/// False, with the reason in the log, when the layout or the picture could not be made.
bool showLayout(const ShowOptions& options);

}
