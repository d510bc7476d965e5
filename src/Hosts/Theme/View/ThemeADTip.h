#pragma once

#include "src/Hosts/ActivityTheme/ThemeATip.h"

namespace ravo {

/// A slot's notice of what a video wins there: free games, or time as its game master. A tap shows the video.
class ThemeADTip : public ThemeATip {
public:
    /// {theme_id, free_spins}, or {theme_id, seconds, from_game_master}
    explicit ThemeADTip(const Value& offer);
};

/// None when the player has left that slot meanwhile, or no video is ready.
Own<Node> makeThemeADTip(const Value& offer);

}
