/*
 * Defines a load function with an empty body; calling it does nothing.
 */
#include "src/Controllers/AdReward/AdReward.h"

namespace ravo {

void loadAdReward() {}

}
