#pragma once

#include "src/Hosts/Activity/ActivityModule.h"

#include <span>

namespace ravo {

std::span<const ActivityModule> activityModules();  ///< in the order in which they are loaded

/// Gives the activity registry its modules, and the activity centre what it asks of particular activities.
void loadActivityConfigs();

}
