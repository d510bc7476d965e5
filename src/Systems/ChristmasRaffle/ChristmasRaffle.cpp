#include "src/Systems/ChristmasRaffle/ChristmasRaffle.h"

namespace ravo {

void loadChristmasRaffle() {}

}
