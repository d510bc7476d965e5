/*
 * Merges the feature's map dialogs into the shared popup configuration, each under its ATW_POPUP
 * key, so that code elsewhere can open them by key; this has to run before the first of them is
 * opened.
 */
#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/Map/GoodsDialogs.h"
#include "src/Systems/AroundTheWorld/Map/InfoPop.h"
#include "src/Systems/AroundTheWorld/Map/LevelDialog.h"
#include "src/Systems/AroundTheWorld/Map/ShopDialog.h"

namespace ravo {

void loadAtwMap() {
    popups().mergePopupConfig({{ATW_POPUP::LEVEL, atwPopup<ATW_Level_Dialog>()},
                               {ATW_POPUP::SHOP, atwPopup<ATW_Shop_Dialog>()},
                               {ATW_POPUP::SHOP_ITEM_DETAIL, atwPopup<ATW_Shop_Item_Detail_Dialog>()},
                               {ATW_POPUP::COMMODITY, atwPopup<ATW_Commodity_Pop>()},
                               {ATW_POPUP::INFO, atwPopup<ATW_Info_Pop>()}});
}

}
