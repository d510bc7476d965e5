#include "src/Systems/ActivityCenter/ActivityCenter.h"

namespace ravo {

void loadActivityCenter() {}

}
