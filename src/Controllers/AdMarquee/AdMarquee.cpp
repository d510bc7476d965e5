/*
 * Defines a load function with an empty body; calling it does nothing.
 */
#include "src/Controllers/AdMarquee/AdMarquee.h"

namespace ravo {

void loadAdMarquee() {}

}
