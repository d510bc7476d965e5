/*
 * Walks the registered icons and adds each to the sidebar's list or takes it out, as its current
 * rules say.
 */
#include "src/Hosts/ActivityTheme/SideIconList.h"

#include "src/Hosts/ActivityTheme/ActivityThemeConfig.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"

namespace ravo {

void refreshThemeIcons(std::string_view check_name) {
    if (!sidebar().hasBNode()) return;
    for (const SideIconEntry& entry : ActivityThemeConfig::getInstance().getCList()) {
        if (!check_name.empty() && entry.name != check_name) continue;
        // An icon that is already listed is left alone, so repeated calls do not add it twice.
        if (entry.keep_side || !entry.enable())
            sidebar().removeFromBList(entry.name);
        else if (entry.iconClass && !sidebar().getThemeBNodeByName(entry.name))
            sidebar().addToBList(entry.name, entry.iconClass());
    }
}

}
