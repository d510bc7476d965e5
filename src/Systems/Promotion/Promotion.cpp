/*
 * Defines the promotion system's load function, which does nothing.
 */
#include "src/Systems/Promotion/Promotion.h"

namespace ravo {

void loadPromotion() {}

}
