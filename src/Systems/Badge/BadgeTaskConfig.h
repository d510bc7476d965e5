#pragma once
// The older single table of badge tasks, `TaskConfig`: the first 62 slots as they stood before the catalogue was split
// into groups. No screen reads it.

#include "src/Systems/Badge/BadgeCatalogue.h"

namespace ravo {

/// Makes the table from the groups, which differ from it in 18 entries and in having symbol sheets.
BadgeThemes makeBadgeTaskConfig();

}
