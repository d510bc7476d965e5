/*
 * Sets up one gift card as a starter pack whose artwork and label font come from the same folder,
 * with the animation chosen by whether a starter coupon is left.
 */
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

ActivityRuleTable rulesOfRodoVevev() {
    using namespace cards;
    // The {season} mark is left in the text here, so both paths built from it carry it on.
    const std::string folder = "activities/coin_mania_gift{season}/";
    const cards::Skeletons art =
        skeleton(folder + "spines/lobby/spine", choose(isStarterCouponLeft, "animation", "animation2"));
    return {
        {"coin_mania_gift",
         starterPack({.waiting = {enteringAs("coin_mania_gift", redeem({"store", 75})), kRedeem},
                      .usedUp = {popupOf("coin_mania_gift", "lobby_l"), "COMMON_BUTTON.nice"},
                      .label = LabelStyle{.font = {folder + "fonts/pusher_coupon_ad_fnt01.fnt", Vec2{0, 37}}}},
                     {.spineConfigFunc = art})},
    };
}

}
