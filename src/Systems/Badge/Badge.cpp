#include "src/Systems/Badge/Badge.h"

namespace ravo {

void loadBadge() {}

}
