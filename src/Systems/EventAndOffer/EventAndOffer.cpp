#include "src/Systems/EventAndOffer/EventAndOffer.h"

namespace ravo {

void loadEventAndOffer() {}

}
