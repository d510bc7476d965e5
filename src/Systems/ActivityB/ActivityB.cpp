#include "src/Systems/ActivityB/ActivityB.h"

namespace ravo {

void loadActivityB() {}

}
