#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"

namespace ravo {

void loadAtwBags() {
    using namespace ATW_POPUP;
    popups().addAbsentPopups(
        {BAG_PRIZE_ALL, BAG_PRIZE, BAG_PRIZE_SINGLE, BAGS_RECEIVED, COMMODITY_PRIZE, SHOP_PRIZE, SEASON_PRIZE});
}

}
