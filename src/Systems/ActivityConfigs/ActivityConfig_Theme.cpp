// The activities of one slot. Their art lies in that slot's package, and slots differ in the clips that it has.

#include "engine/storage/Files.h"
#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <algorithm>

namespace ravo {

namespace {

// One clip of a slot. A table row that gives the path alone plays "animation".
struct SlotClip {
    const char* path;  ///< below the slot's folder
    const char* animation = "animation";
};
// One row of a clip table, matched by slot number. Its clips are handed on in the order written
// here.
struct ClipsOfSlots {
    std::vector<int> slots;  ///< none: any other
    std::vector<SlotClip> clips;
};

// The folder argument ends in a name prefix, so no slash goes between it and the slot mark:
// "mega77/mega77_" with "spines_v/bg1" gives "mega77/mega77_{tid}/spines_v/bg1/spine". The mark is
// still unfilled in the result.
std::string slotClipPath(const std::string& folder, const char* clip) { return folder + "{tid}/" + clip + "/spine"; }

/// The clips of the first row that names the activity's slot, or names none.
cards::Skeletons clipsBySlot(std::string name, std::string folder, std::vector<ClipsOfSlots> rows) {
    // Captures by copy, because the returned function outlives the arguments. The slot is looked
    // up on each run, so a changed slot picks its own row without the rules being built again.
    return [=] {
        // An activity without a slot counts as slot 0. No table here names 0, so it gets the clips
        // of the closing row.
        const int slot = activityCenter().getActivityThemeID(name).value_or(0);
        // The first match wins, and a row without slots matches everything, so it has to stand
        // last or it would hide the rows below it. The result is used without a check for the end,
        // so every table must close with such a row.
        const auto row = std::ranges::find_if(rows, [slot](const ClipsOfSlots& each) {
            return each.slots.empty() || std::ranges::count(each.slots, slot) > 0;
        });
        std::vector<LobbyCardSpine> skeletons;
        for (const SlotClip& clip : row->clips)
            skeletons.push_back({.path = slotClipPath(folder, clip.path), .animationName = clip.animation});
        return skeletons;
    };
}

// clang-format off
cards::Skeletons mega77Clips() {
    return clipsBySlot("mega77", "mega77/mega77_", {
        {{325}, {{"spines_v/bg1"}}},
        {{},    {{"spines_v/bg1"}, {"spines_v/bg2"}}},
    });
}

cards::Skeletons slotVideoClips() {
    // Slot 301 fails the first row, matches the second and gets video1 alone. Slot 326 gets all
    // four clips, and a slot not named here gets the first two.
    return clipsBySlot("theme_video", "new_theme/new_theme", {
        {{326},      {{"spines_v/video1"}, {"spines_v/video2"}, {"spines_v/video3"}, {"spines_v/video4"}}},
        {{301, 327}, {{"spines_v/video1"}}},
        {{},         {{"spines_v/video1"}, {"spines_v/video2"}}},
    });
}

cards::Skeletons gameMasterDealClips() {
    return clipsBySlot("game_master_deal", "game_master_deal/game_master_deal", {
        {{335, 352},                {{"spines_v/bg1"}, {"spines_v/bg2"}}},
        {{370},                     {{"spines/lanten"}, {"spines/title"}, {"spines/star"}}},
        {{382, 371, 385, 372, 343}, {{"spines/idle"}, {"spines/title"}, {"spines_v/flag"}}},
        {{358},                     {{"spines_v/flag"}, {"spines/title"}}},
        {{},                        {{"spines/bg3"}, {"spines_v/bg1"}, {"spines/bg2"}}},
    });
}

cards::Skeletons preSaleClips() {
    // The row of 327 and the closing row hold the same two clips in opposite order. The order
    // reaches the card as written, so the two rows are not interchangeable.
    return clipsBySlot("theme_pre_sale", "theme_pre_sale/theme_pre_sale", {
        {{326},           {{"spines_v/bg"}}},
        {{324, 295, 299}, {{"spines_v/icon"}}},
        {{327},           {{"spines_v/bg"}, {"spines_v/icon"}}},
        {{},              {{"spines_v/icon"}, {"spines_v/bg"}}},
    });
}

cards::Skeletons missionStoreClips() {
    // The clip "spines/bg" has to name "animation3" in both rows that use it, since the default of
    // SlotClip would ask for "animation".
    return clipsBySlot("mission_store", "mission_store/mission_store", {
        {{302, 301}, {{"spines_l/bg1"}, {"spines_l/bg2"}}},
        {{296},      {{"spines_l/bg1"}, {"spines/bg", "animation3"}}},
        {{},         {{"spines/bg", "animation3"}, {"spines_l/bg1"}}},
    });
}
// clang-format on

const ThemePreSale& slotPreSale() { return activity<ActivityComponent_Theme>().preSale(); }

/// With the slot's icons, which the pre-sale shows.
std::vector<Package> preSalePackages() {
    using namespace DOWNLOAD_TYPE;
    // These two are needed whatever the slot is. With a slot known, four more follow, which makes
    // six; without one the list stays at two.
    std::vector<Package> packages{{SYSTEM, "pick_bonus"}, {SYSTEM, "theme_loading_image"}};
    if (const std::optional<int> slot = activityCenter().getActivityThemeID("theme_pre_sale"))
        for (const int type : {THEME_ICON_BIG_IMAGE, THEME_BASIC, THEME_ICON_BIG_SPINE, THEME_ICON_SPINE})
            packages.emplace_back(type, *slot);
    return packages;
}

/// These clips are drawn from the ad slot's corner, where a stand-in would be out of place.
void decoratePreSaleAd(Node& adSlot) {
    // A node that belongs to no card has nothing to resolve the slot's path with, so it is left as
    // it is.
    const LobbyCard* card = LobbyCard::of(adSlot);
    if (!card) return;
    for (const SlotClip clip : {SlotClip{"spines_v/icon", "animation1"}, SlotClip{"spines_v/bg"}}) {
        // The path has to go through the card before the file test below, because slotClipPath
        // leaves the slot mark in it.
        const std::string path = card->path(slotClipPath("theme_pre_sale/theme_pre_sale", clip.path));
        // Slots differ in their clips, so each is tested by itself: a missing icon does not keep
        // the background from being added.
        if (app().files().exists(path + ".json")) cards::skeletonAt(path, {.pos = {}, .z = 1}, clip.animation)(adSlot);
    }
}

std::vector<Package> slotRankingPackages() {
    // The slot's id is converted only after it is known to exist and to be a normal one. In the
    // other cases the list is empty and no ranking package is asked for.
    const std::optional<int> slot = activityCenter().getActivityThemeID("theme_limit_rank");
    if (!slot || !isNormalThemeId(*slot)) return {};
    return {Package(DOWNLOAD_TYPE::THEME_RANK, getNormalThemeId(*slot))};
}

}

// The tap of "badge_open_forever" is added by loadBadge.
ActivityRuleTable rulesOfTheme() {
    using namespace cards;
    const std::string quest = "ultimate_quest/ultimate_quest";
    return {
        {"mega77", {.spineConfigFunc = mega77Clips()}},
        {"theme_video", {.spineConfigFunc = slotVideoClips()}},
        {"game_master_deal", {.spineConfigFunc = gameMasterDealClips()}},
        {"badge_challenge_new_game",
         {.showSpriteFunc =
              finalDay("badge_challenge_new_game",
                       "badge_challenge_new_game/badge_challenge_new_game{tid}/final_png/final_day.png")}},
        {"theme_pre_sale",
         {.enable_func = [] { return slotPreSale().isShowThemePreSale(); },
          .popup_dialog =
              choose([] { return slotPreSale().isShowThemePreSaleMB(); }, "ThemePreSaleMBDialog", "ThemePreSaleDialog"),
          .relative_resource_key = preSalePackages,
          .spineConfigFunc = preSaleClips(),
          .customized_func = decoratePreSaleAd}},
        {"ultimate_quest",
         {.customized_func = together({skeletonAt(slotClipPath(quest, "spines_v/bg"), {.z = 1}),
                                       skeletonAt(slotClipPath(quest, "spines_v/bg1"), {.z = 2})})}},
        {"mission_store",
         {.enable_func = [] { return !activity<ActivityComponent_Theme>().getMissionStoreABTest(); },
          .spineConfigFunc = missionStoreClips()}},
        {"theme_limit_rank", {.relative_resource_key = slotRankingPackages}},
    };
}

}
