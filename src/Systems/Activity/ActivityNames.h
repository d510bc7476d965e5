#pragma once
// The activities' names: texts of the group EAO, by id. `ActivityConfigEntry::title` gives one as a single text.

#include <string>

namespace ravo {

/// The key of the reskin's own name, else that of the activity's. It need not exist.
std::string activityNameKey(int id, int tid);

}
