#pragma once
// The answers that the activity centre needs of features.

namespace ravo {

void loadActivityFacts();  ///< src/Hosts/ActivityCenter/ActivityFacts.h
void loadActivityWays();   ///< src/Hosts/ActivityCenter/ActivityWays.h

}
