#pragma once
// The modules of the activity registry. Each is a file of rows, config/activities/<name>.json, and, where entries read
// live state, tables of rules.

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
