/*
 * The loading function here is empty, so calling it changes nothing.
 */
#include "src/Systems/LifeCycle/LifeCycle.h"

namespace ravo {

void loadLifeCycle() {}

}
