/*
 * Connects the sidebar with slot changes, screen refreshes and the tips of the header and footer,
 * and registers what fills it when it is built.
 */
#include "src/Hosts/ActivityTheme/ActivityTheme.h"

#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Hosts/ActivityTheme/SidebarSteps.h"

namespace ravo {

void loadActivityTheme() {
    systems().listenToSlots<ActivityThemeController>();
    screenRefresh().setBuilder(ScreenPart::Sidebar, [] { sidebar().refresh(); });
    HeaderFooterControl::getInstance().setSlotTips([](std::string_view from, const Value& show) {
        sidebar().pushThemeATipData({.from = std::string(from), .show = show});
    });
    sidebar().addProvider([] { refreshThemeIcons(); });
    addSidebarSteps();
}

// Kept apart from loadActivityTheme, so that the caller decides where these icons come among the
// sidebar's providers.
void loadActivitySideIcons() { sideIcons().load(); }

}
