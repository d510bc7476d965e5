/*
 * Registers the popup in which a wild bag's points are spread and the one for its prize.
 */
#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/SeasonLook.h"
#include "src/Systems/AroundTheWorld/WildBag/WildBagDialogs.h"
#include "src/Systems/AroundTheWorld/WildBag/WildBagPops.h"

namespace ravo {

void loadAtwWildBag() {
    const auto allocation = [](const PopupData& data) {
        // The season is read inside the factory, so the layout follows the season at the time the
        // dialog is made, not at registration.
        if (seasonLook(atwModel().getCurrentSeason()).newWildBagLayout) return popup<ATW_Wild_Bag_Pop_Dialog_S13>(data);
        return popup<ATW_Wild_Bag_Pop_Dialog>(data);
    };
    popups().mergePopupConfig({{ATW_POPUP::WILD_BAG, {allocation, {DOWNLOAD_TYPE::AATW, ""}}},
                               {ATW_POPUP::WILD_BAG_PRIZE, atwPopup<ATW_Wild_Bag_Prize_Pop>()}});
}

}
