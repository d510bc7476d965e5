/*
 * Builds the rules for four rocket cards, with artwork that follows the season and, for the cheap
 * booster, the last day. Two helpers do the longer work: one picks the folder for the main card,
 * the other assembles the starter pack. Both look the season suffix up through the challenge hub.
 */
#include "src/Common/ChallengeTags.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

std::string rocketFolder() {
    const ActivityBController& hub = challengeHub();
    // A season suffix of "_s2" would give "rocket_s2", but with no "rocket" key in the hub the
    // folder is plain "rocket".
    return hub.isBConnectKey("rocket") ? "rocket" + hub.getSeasonSuffixByBTag({}, "rocket") : "rocket";
}

ActivityRules rocketPackRules() {
    using namespace cards;
    // Kept as a function, so the season suffix is looked up when the path is needed and not on
    // this line.
    const Text art = [] {
        const std::string folder = "rocket_pack" + challengeHub().getSeasonSuffixByBTag(ACTIVITY_B::ROCKET);
        return ActivityUtils::getSpinePathLanguage(folder, "bg_display");
    };
    const LobbyCardFont font{.path = "activities/rocket_pack{season}/fonts/new/rocket_fnt01.fnt",
                             .pos = Vec2{1.5f, 20},
                             .scale = 0.8f,
                             .width = 180,
                             .rotation = -5,
                             .scale100 = 1};
    return starterPack({.waiting = {redeem({"store", 13})},
                        .usedUp = {popupOf("rocket_pack")},
                        .ladder = {.missingIndex = 1, .lastRatio = true},
                        .label = LabelStyle{.font = font, .breath = {{0.05f}}},
                        .format = Bonus::FactorCut},
                       {.spineConfigFunc = skeleton(art, choose(isStarterCouponLeft, "animation1", "animation2"))});
}

}

ActivityRuleTable rulesOfRocket() {
    using namespace cards;
    // The last day of the booster switches the folder from bg_2 to bg_3.
    const Text saleArt = choose(isFinalDay("rocket_booster_cheap"), "activities/rocket_booster/spines_v/bg_3/spine",
                                "activities/rocket_booster/spines_v/bg_2/spine");
    return {
        {"rocket",
         {.bgFunc = [] { return ActivityUtils::getImage(true, rocketFolder(), "lobby_display"); },
          .spineConfigFunc = skeleton([] { return ActivityUtils::getSpinePathL(rocketFolder(), "bg"); })}},
        {"rocket_pack", rocketPackRules()},
        {"rocket_booster_cheap", {.spineConfigFunc = skeleton(saleArt)}},
        {"rocket_endless_deal", {.enable_func = isPastNewUser}},
    };
}

}
