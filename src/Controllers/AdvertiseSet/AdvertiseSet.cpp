/*
 * Defines a load function with an empty body; calling it does nothing.
 */
#include "src/Controllers/AdvertiseSet/AdvertiseSet.h"

namespace ravo {

void loadAdvertiseSet() {}

}
