#pragma once
// The activities' names, in one line or two: texts of the group EAO, by id, which ACTIVITY_TITLE corrects by the
// activity's name. `ActivityConfigEntry::title` gives one as a single text.

#include <string>

namespace ravo {

/// The key of the language's own title, else of the reskin's name, else of the activity's. It need not exist.
std::string activityNameKey(int id, int tid);

}
