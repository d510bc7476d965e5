/*
 * Gives the festivals a loading function that registers nothing when called.
 */
#include "src/Systems/Festivals/Festivals.h"

namespace ravo {

void loadFestivals() {}

}
