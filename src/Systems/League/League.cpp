/*
 * Gives the league a loading function that does nothing when called.
 */
#include "src/Systems/League/League.h"

namespace ravo {

void loadLeague() {}

}
