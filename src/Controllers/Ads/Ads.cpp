/*
 * Defines a load function with an empty body; calling it does nothing.
 */
#include "src/Controllers/Ads/Ads.h"

namespace ravo {

void loadAds() {}

}
