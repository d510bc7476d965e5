#pragma once
// The small activity icons: when each shows, and whether in the strip beside the reels or in the sidebar's list.

#include <string_view>

namespace ravo {

void loadSideIconList();

/// Brings the sidebar's list in line with the rules of those icons; with a name, of that one only.
void refreshThemeIcons(std::string_view check_name = {});

}
