#include "src/Systems/Gift/Gift.h"

namespace ravo {

void loadGift() {}

}
