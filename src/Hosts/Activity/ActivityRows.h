#pragma once
// Reads the constant half of the activity registry. Faults go to the log, where the build's checker finds them.

#include "src/Hosts/Activity/ActivityConfigEntry.h"

#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

inline constexpr std::string_view kActivityRowsFolder = "config/activities";

/// The names of the modules that have a file there, sorted.
std::set<std::string> activityModuleFiles();
/// The entries of config/activities/<module>.json, in the file's order. A row without ids is left out.
std::vector<ActivityConfigEntry> readActivityRows(std::string_view module);
/// The same of a table that is at hand.
std::vector<ActivityConfigEntry> readActivityRows(std::string_view module, const Value& rows);

}
