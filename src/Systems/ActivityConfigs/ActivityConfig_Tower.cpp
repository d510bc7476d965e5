/*
 * Builds the rules of three tower activities: a coupon, a special and a treasure. The treasure's
 * offer test and end time share one source, towerTreasureEnd.
 */
#include "src/Common/ChallengeTags.h"
#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

int64_t towerTreasureEnd() {
    // The value is used as a point in server seconds, not as a span. Switched off, it is -1,
    // already past, so isTowerTreasureOffered needs no switch test.
    const auto& games = activity<ActivityComponent_CActivityInB>();
    return games.getTowerTreasureEnable() ? games.getTowerTreasureLeftTime() : -1;
}

bool isTowerTreasureOffered() {
    return challengeHub().getOpenBTag() == ACTIVITY_B::TOWER && towerTreasureEnd() > serverSeconds();
}

}

ActivityRuleTable rulesOfTower() {
    using namespace cards;
    return {
        {"tower_coupon",
         starterPack({.waiting = {popupOf("tower_coupon", "lobby_l"), kRedeem}, .usedUp = {store(), kGetCoins}})},
        {"tower_super", {.enable_func = [] { return challengeHub().canShowSpecialC(ACTIVITY_B::TOWER); }}},
        {"tower_treasure", {.enable_func = isTowerTreasureOffered, .end_time = towerTreasureEnd}},
    };
}

}
