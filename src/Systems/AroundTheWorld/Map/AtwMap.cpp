#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"

namespace ravo {

void loadAtwMap() {
    using namespace ATW_POPUP;
    popups().addAbsentPopups({LEVEL, SHOP, SHOP_ITEM_DETAIL, COMMODITY, INFO});
}

}
