#include "src/Systems/Razodod/Razodod.h"

namespace ravo {

void loadRazodod() {}

}
