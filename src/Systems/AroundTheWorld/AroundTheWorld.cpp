#include "src/Systems/AroundTheWorld/AroundTheWorld.h"

namespace ravo {

void loadAroundTheWorld() {}

}
