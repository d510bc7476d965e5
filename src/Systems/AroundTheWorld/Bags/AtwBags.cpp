/*
 * Registers the popups for bags and prizes under their ids, so that they can be opened by id, and
 * adds a journey step that opens bags. loadAtwBags has to run before the first of these ids or the
 * step is used.
 */
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/AroundTheWorld/AroundTheWorld.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/Bags/BagNotices.h"
#include "src/Systems/AroundTheWorld/Bags/BagResults.h"
#include "src/Systems/AroundTheWorld/Bags/BagWalk.h"
#include "src/Systems/AroundTheWorld/Bags/PrizePops.h"
#include "src/Systems/AroundTheWorld/Bags/RoundPops.h"

namespace ravo {

void loadAtwBags() {
    using namespace ATW_POPUP;
    popups().mergePopupConfig({{BAG_PRIZE_ALL, atwPopup<ATW_Bag_Prize_Open_All_S10>()},
                               {BAG_PRIZE, atwPopup<ATW_Bag_Prize_Pop>()},
                               {BAG_PRIZE_SINGLE, atwPopup<ATW_Bag_Prize_Single_Pop>()},
                               {BAGS_RECEIVED, atwPopup<ATW_Bag_Prize_Get_Common_Pop>()},
                               {COMMODITY_PRIZE, atwPopup<ATW_Commodity_Prize_Pop>()},
                               {SHOP_PRIZE, atwPopup<ATW_Shop_Prize_Pop>()},
                               {SEASON_PRIZE, atwPopup<ATW_Season_Prize_Pop>()},
                               {PLUS, atwPopup<ATW_Plus_Dialog>()},
                               {FULL_SEASON, atwPopup<ATW_Round_Full_Pop>()}});
    addJourneyStep("atw open", [](const StepWords& words) -> std::string {
        // A text returned here is the reason why nothing was sent; the empty one at the end means
        // that a request was made.
        if (atw().getBagFieldBtn()) return "the bag field is locked";
        // The last word decides: "atw open all" takes the open-all request, while other words, or
        // none, open kind 1.
        if (!words.empty() && words.back() == "all")
            atw().sendOpenBagOneAll();
        else
            atw().sendOpenBagOneType(1);
        return "";
    });
}

}
