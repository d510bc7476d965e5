#pragma once
// The modules of the activity registry that have tables of rules beside their file of rows,
// config/activities/<name>.json: their entries read live state.

#include "src/Hosts/Activity/ActivityConfigEntry.h"

#include <string_view>
#include <vector>

namespace ravo {

struct ActivityRuleRow {
    std::string_view name;
    ActivityRules rules;
};
using ActivityRuleTable = std::vector<ActivityRuleRow>;

struct ActivityModule {
    std::string_view name;
    std::vector<ActivityRuleTable (*)()> rules;  ///< a large module has several tables
};

}
