#include "src/Systems/PowerBar/PowerBar.h"

namespace ravo {

void loadPowerBar() {}

}
