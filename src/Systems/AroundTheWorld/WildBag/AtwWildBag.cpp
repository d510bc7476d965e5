#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"

namespace ravo {

void loadAtwWildBag() {
    using namespace ATW_POPUP;
    popups().addAbsentPopups({WILD_BAG, WILD_BAG_PRIZE});
}

}
