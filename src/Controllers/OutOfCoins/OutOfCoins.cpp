/*
 * An empty load step: calling it registers nothing and changes nothing.
 */
#include "src/Controllers/OutOfCoins/OutOfCoins.h"

namespace ravo {

void loadOutOfCoins() {}

}
