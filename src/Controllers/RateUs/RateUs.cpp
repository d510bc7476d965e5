#include "src/Controllers/RateUs/RateUs.h"

namespace ravo {

void loadRateUs() {}

}
