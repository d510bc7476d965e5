/*
 * Defines the load step of the offers, which has no effect.
 */
#include "src/Systems/Offers/Offers.h"

namespace ravo {

void loadOffers() {}

}
