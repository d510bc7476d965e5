#pragma once
#include "src/Hosts/Theme/Theme.h"

namespace ravo {

/// The machine of that game, in whatever room; nullptr when this build has none.
Own<Theme> makeTheme(int themeId);

void loadSlots();  ///< for the start: the lobby's cards open slots from here on

}
