#pragma once
// The small activity icons, from the strip beside the reels or in the sidebar's list. Features give them to
// ActivityThemeConfig when they load.

#include <string_view>

namespace ravo {

/// Brings the sidebar's list in line with the rules of those icons; with a name, of that one only.
void refreshThemeIcons(std::string_view check_name = {});

}
