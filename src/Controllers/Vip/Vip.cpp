/*
 * Gives loadVip an empty body, so calling it sets nothing up.
 */
#include "src/Controllers/Vip/Vip.h"

namespace ravo {

void loadVip() {}

}
