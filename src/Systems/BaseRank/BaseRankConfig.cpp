/*
 * Supplies the popups of received items with their rows, their art and the points a level needs. A
 * row is looked up by name in one of two constant tables, and the result points into that table,
 * so a dialog can keep a reference to it for its whole life. Art paths pass through a lookup that
 * tests the disk, so an empty path is the sign to hide a picture.
 */
#include "src/Systems/BaseRank/BaseRankConfig.h"

#include "engine/App.h"
#include "engine/storage/Files.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo::BaseRankConfig {

namespace {

// The name is matched against the prize's field while the icon is a file name, so the two may
// differ, as tenfold_xp and blastoff_ad_img04 do. The three experience rows share one label and
// are told apart by the factor in the sixth column.
constexpr ItemEntry kItems[] = {
    {"flame_booster", "flame_booster", 1, "COMMON_REWARD_POP.flame_booster"},
    {"level_burst", "level_burst", 2, "LEVEL_UP.level_burst"},
    {"slot_blast", "slot_blast", 2, "STORE.booster_1"},
    {"speedy", "speedy", 2, "ACTIVITY_C.speedy"},
    {"mission_star_booster", "mission_stars_booster", 1, "COMMON_REWARD_POP.mission_star_booster"},
    {"double_xp", "double_xp", 2, "ACTIVITY_C.x_level_up_exp", "", 2},
    {"triple_xp", "triple_xp", 2, "ACTIVITY_C.x_level_up_exp", "", 3},
    {"tenfold_xp", "blastoff_ad_img04", 1, "ACTIVITY_C.x_level_up_exp", "COMMON_REWARD_POP.tenfold_xp_des", 10},
    {"mansion_clock", "mansion_quest_booster", 1, "COMMON_REWARD_POP.mansion_clock"},
    {"mansion_skip_card", "mansion_quest_skip_card", 1, "COMMON_REWARD_POP.mansion_skip_card"},
    {"coupon_money_bank", "coupon_money_bank", 1, "COMMON_REWARD_POP.coupon_money_bank"},
    {"coupon_store", "coupon_store", 1, "COMMON_REWARD_POP.coupon_store"},
    {"coupon_emerald", "coupon_emerald", 3, "COMMON_REWARD_POP.coupon_emerald"},
    {"cash_club_point_booster", "cash_club_point_booster", 1, "COMMON_REWARD_POP.club_booster"},
    {"halloween_lottery", "halloween_lottery", 1, "ACTIVITY_C.halloween_lottery"},
    {"journey_super_hammer", "journey_super_hammer", 1, "JOURNEY.medical_kit"},
    {"journey_super_dice", "journey_super_dice", 2, "JOURNEY.journey_booster_3"},
    {"journey_coin_booster", "journey_coin_booster", 1, "JOURNEY.journey_booster_2"},
    {"journey_chest_booster", "journey_chest_booster", 1, "JOURNEY.journey_booster_4"},
    {"journey_dice_booster", "journey_dice_booster", 3, "JOURNEY.journey_booster_1"},
};

constexpr ItemEntry kBarItems[] = {{"vip_point", "vip_point", 1, "LEVEL_UP.vip_points"}};

/// The language's copy of a package's file, else the package's own. Empty when there is neither.
std::string findArt(const std::string& package, const std::string& file) {
    const std::string path = LanguageController::getInstance().getLanguageImage(package + "/" + file);
    return app().files().exists(path) ? path : std::string();
}

}

std::span<const ItemEntry> common_reward_info() { return kItems; }

std::span<const ItemEntry> common_reward_jdt_info() { return kBarItems; }

const ItemEntry* findEntry(std::span<const ItemEntry> table, std::string_view name) {
    // The first match wins, so a second row with the same name would not be reached.
    const auto found = std::ranges::find(table, name, &ItemEntry::name);
    return found == table.end() ? nullptr : &*found;
}

std::string getLanguageImg(std::string_view icon) {
    return findArt("base_rank", "textures/common_reward_big/" + std::string(icon) + ".png");
}

LevelArt getCurLevelImg(int vipLevel) {
    return {findArt("commonpics", "card" + std::to_string(vipLevel) + "_vip_1.png"), 0.65f};
}

LevelArt getCurLevelTile(int vipLevel) {
    return {findArt("commonpics", "vip_" + std::to_string(vipLevel) + "_title_big.png"), 0.48f};
}

double getCurLevelTolteNum(int vipLevel) {
    // The bar fills towards the following level: at level 3 this asks for the target of level 4.
    return VipDetailControl::getInstance().getTargetPointsByLevel(vipLevel + 1);
}

}
