/*
 * Builds the lobby card rules for the club point booster and the club chest upgrade. The booster
 * card writes a time into a slot of its skeleton, so its function needs a card whose skeleton is
 * already in place. The upgrade card takes background, clips and sprite from one test, the full
 * chest count, so the three change together.
 */
#include "engine/scene/Skeleton.h"
#include "src/Absent/CashClubController.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActComps/Club/ActivityComponent_Club.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

// The full count is compared for equality, so this constant has to follow if the number of chests
// changes.
constexpr int kAllClubChests = 7, kFirstClubChestLevel = 2;

const ActivityComponent_Club& clubActivities() { return activity<ActivityComponent_Club>(); }

/// How long the longest point booster lasts, in the clip's slot. A clip of the package without that slot shows none.
void addClubBoosterTime(LobbyCard& card) {
    // The slot is looked up by name, so this has to match the name inside the skeleton exactly.
    constexpr std::string_view kSlot = "daojishi";
    const double seconds = clubActivities().getClubPointBoosterMaxTime();
    // Zero or negative seconds give an empty text instead of a formatted zero; the label is still
    // added.
    const std::string time = seconds > 0 ? getCommonTimeIconDescLanguage(seconds) : std::string();
    if (card.hasSlot(kSlot)) {
        card.addLabel(card.slot(kSlot), {.font = {.pos = Vec2{0, -20}, .width = 160}, .text = time});
        card.addSprite(card.slot(kSlot),
                       {.path = "activities/club_booster{current_language}/nopack/ad_lbl02.png", .pos = Vec2{0, 24}});
    } else if (card.spine() && card.spine()->mark("isStandIn")) {
        card.addLabel(card.art(), {.text = time});
    }
}

bool hasAllClubChests() { return CashClubController::getInstance().getChestCount() == kAllClubChests; }

std::vector<LobbyCardSpine> clubChestClips() {
    const std::string name = "club_chest_upgrade";
    if (hasAllClubChests())
        return {{.path = ActivityUtils::getSpinePathL(name, "spine_title_upgrade")},
                {.path = ActivityUtils::getPromotionSpinePath(name, "ad_xz5"), .animationName = "animation3"}};
    const int sent = clubActivities().getClubChestUpgradeData();
    // Zero or less counts as no level and is replaced by 2.
    const int level = sent > 0 ? sent : kFirstClubChestLevel;
    // The clip number is one below the level: level 5 shows ad_xz4, and the fallback level 2 shows
    // ad_xz1.
    return {{.path = ActivityUtils::getSpinePathL(name, "spine_title")},
            {.path = ActivityUtils::getPromotionSpinePath(name, "ad_xz" + std::to_string(level - 1)),
             .animationName = "animation6"}};
}

}

ActivityRuleTable rulesOfClub() {
    using namespace cards;
    return {
        {"club_booster",
         {.enable_func = [] { return clubActivities().canShowClubBoosterActivity(); },
          .spineSpecialFunc = addClubBoosterTime}},
        {"club_chest_upgrade",
         {.enable_func = [] { return CashClubController::getInstance().isAvailable(); },
          .bgFunc = choose(hasAllClubChests, "activities/club_chest_upgrade/lobby_bg2.png",
                           "activities/club_chest_upgrade/lobby_bg1.png"),
          .spineConfigFunc = clubChestClips,
          .showSpriteFunc =
              sprite("activities/club_chest_upgrade/nopack/lobby_lbl01.png", {}, std::not_fn(hasAllClubChests))}},
    };
}

}
