#include "src/Hosts/ActivityTheme/ActivityTheme.h"

#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/SideIconList.h"
#include "src/Hosts/ActivityTheme/SidebarSteps.h"

namespace ravo {

void loadActivityTheme() {
    systems().listenToSlots<ActivityThemeController>();
    sidebar().addProvider([] { refreshThemeIcons(); });
    addSidebarSteps();
}

void loadActivitySideIcons() { sideIcons().load(); }

}
