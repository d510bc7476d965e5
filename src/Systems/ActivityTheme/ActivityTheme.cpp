#include "src/Systems/ActivityTheme/ActivityTheme.h"

#include "src/Systems/ActivityTheme/ActivityThemeController.h"

namespace ravo {

void loadActivityTheme() { systems().listenToSlots<ActivityThemeController>(); }

}
