/*
 * Builds the lobby card rules for the cooking pack and the cooking rebates. Coupon checks steer
 * the pack's animation, button and refresh, and are stored as functions to be asked later. The
 * rebates need season 253 or later and an open cooking challenge.
 */
#include "src/Common/ChallengeTags.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

int cookingSeason() { return challengeHub().getBSeasonByBTag(ACTIVITY_B::COOKING); }

ActivityRules cookingPackRules() {
    using namespace cards;
    const Coupon coupon{"store", 15};
    const std::string folder = "activities/cooking_pack{season}/";
    // The ratio stays hidden in season 183 and appears from 184 on.
    const LabelStyle ratio{.font = {folder + "fonts/cooking_coupon_fnt01.fnt", Vec2{-2.7f, 26}, 1.18f, 180, -10},
                           .breath = {{0.05f}},
                           .shown = [] { return cookingSeason() >= 184; }};
    const Text animation = choose(isStarterCouponLeft, "animation1", "animation2");
    // A refresh does nothing while the starter coupon is left and reloads the lobby once it is
    // gone.
    return starterPack({.waiting = {enteringAs("cooking_pack", redeem(coupon))}, .usedUp = {store()}, .label = ratio},
                       {.spineConfigFunc = skeleton(folder + "spines/spines_l/spine", animation),
                        .getStrFunc = choose(holds(coupon), kRedeem, kGetCoins),
                        .refreshFunc = either(isStarterCouponLeft, {}, refreshLobby("ld_cooking"))});
}

}

ActivityRuleTable rulesOfCooking() {
    return {
        {"cooking_pack", cookingPackRules()},
        {"cooking_rebates",
         {.enable_func = [] { return cookingSeason() >= 253 && challengeHub().isOpen(ACTIVITY_B::COOKING); }}},
    };
}

}
