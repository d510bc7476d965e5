/*
 * One table gives a package type its name and, where no rule builds it, its folder prefix; the
 * lookups in both directions and the folder and unique names are derived from it. A type goes
 * through find() to its row, then getFolderPrefix() picks a rule or the row's own prefix, and
 * getDownloadPath() adds the key. Unknown types give empty texts or 0, not an error.
 */
#include "src/Common/DownloadTypes.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

namespace ravo {

namespace {

using namespace DOWNLOAD_TYPE;

// One type's entry. The texts are views of literals, so what getDownType() hands out stays valid
// for the whole run.
struct TypeRow {
    int type;
    std::string_view name;
    std::string_view folderPrefix = {};  ///< of those whose folder has no rule
};

// Must stay in ascending order of type, because find() searches it by halves; a row out of place
// may not be found.
constexpr TypeRow kTypes[] = {
    {THEMELOADING, "theme_loading", "theme_loading/theme"},
    {SYSTEM, "system"},
    {THEME, "theme", "theme_resource/theme"},
    {DYNAMIC, "dynamic"},
    {GAMEMASTER, "game_master", "game_master/game_master"},
    {GAMEMASTERDEAL, "game_master_deal", "game_master_deal/game_master_deal"},
    {MEGA77, "mega77", "mega77/mega77_"},
    {NEWTHEME, "new_theme", "new_theme/new_theme"},
    {THEMERESOURCEFEATURE, "theme_resource_feature", "theme_resource_feature/theme"},
    {THEMEPRESALE, "theme_pre_sale", "theme_pre_sale/theme_pre_sale"},
    {MEGA77_EXTEND, "mega77_extend", "mega77_extend/mega77_"},
    {BADGEOPENEXTEND, "badge_open_extend", "badge_open_extend/badge_open"},
    {MISSIONSTORE, "mission_store", "mission_store/mission_store"},
    {THEMELOADING2, "theme_loading2", "theme_loading2/theme"},
    {THEMELOADINGBIG, "theme_loading_big", "theme_loading_big/theme"},
    {ABYD, "a_byd"},
    {AATW, "a_atw"},
    {DEDAVE, "deda_ve"},
    {LOADINGVIEW, "loading_view", "loading_view/loading"},
    {BACTIVITY, "b_activity"},
    {MANSION, "mansion"},
    {HEADERFOOTERSTYLE, "header_footer_style"},
    {LOADINGVIEWACTIVITY, "loading_view_activity"},
    {MISSIONS, "missions"},
    {ASTAMP, "a_stamp"},
    {THEMEPUBLIC, "theme_public"},
    {SYSTEMAD, "system_ad"},
    {WELCOMEBACK, "welcome_back"},
    {SYSTEMMIX, "system_mix"},
    {LOBBY, "lobby"},
    {GAME, "game"},
    {SINGLE, "single"},
    {CRELATIVE, "c_relative"},
    {THEME_RANK, "theme_rank", "theme_dir/theme_rank/theme_rank"},
    {THEME_BASIC, "basic"},
    {THEME_ICON_SPINE, "basic_spine"},
    {THEME_ICON_BIG_IMAGE, "big_image"},
    {THEME_ICON_BIG_SPINE, "big_spine"},
    {THEME_LOADING2_NEW, "loading2"},
    {THEMESKIN, "theme_skin"},
    {C_21100, "c_21100"},
    {C_21094, "c_21094"},
    {C_60001, "c_60001"},
    {C_21026, "c_21026"},
    {C_21017, "c_21017"},
    {C_21106, "c_21106"},
    {C_21096, "c_21096"},
    {C_21099, "c_21099"},
    {C_21101, "c_21101"},
    {C_21082, "c_21082"},
    {C_21084, "c_21084"},
    {C_21085, "c_21085"},
    {C_21095, "c_21095"},
    {C_21105, "c_21105"},
    {C_21103, "c_21103"},
    {C_21108, "c_21108"},
    {C_60007, "c_60007"},
    {C_60017, "c_60017"},
    {C_60006, "c_60006"},
    {C_60005, "c_60005"},
    {C_21083, "c_21083"},
    {C_21086, "c_21086"},
    {C_21088, "c_21088"},
    {C_50013, "c_50013"},
    {C_21111, "c_21111"},
    {C_32002, "c_32002"},
    {SOLITAIRE, "solitaire"},
};

constexpr int kClearPath[] = {GAMEMASTER,   GAMEMASTERDEAL, MEGA77,      NEWTHEME,      THEMEPRESALE,
                              MISSIONSTORE, THEME_RANK,     LOADINGVIEW, MEGA77_EXTEND, BADGEOPENEXTEND};

// lower_bound stops at the first row that is not smaller, so the type has to be compared again: 5
// has no row, lands on GAMEMASTER (6) and gives null.
const TypeRow* find(int type) {
    const auto row = std::ranges::lower_bound(kTypes, type, {}, &TypeRow::type);
    return row != std::end(kTypes) && row->type == type ? row : nullptr;
}

}

std::span<const int> allDownloadTypes() {
    // Filled at compile time and static, so the returned span outlives the call.
    static constexpr auto kAll = [] {
        std::array<int, std::size(kTypes)> all{};
        std::ranges::transform(kTypes, all.begin(), &TypeRow::type);
        return all;
    }();
    return kAll;
}

std::string_view getDownType(int type) {
    const TypeRow* row = find(type);
    return row ? row->name : std::string_view();
}

int getDownTypeEnum(std::string_view name) {
    // The names are in no order, so this goes through the rows one by one.
    const auto row = std::ranges::find(kTypes, name, &TypeRow::name);
    return row == std::end(kTypes) ? 0 : row->type;
}

bool isInClearPath(int type) { return std::ranges::find(kClearPath, type) != std::end(kClearPath); }

std::string getFolderPrefix(int type) {
    const TypeRow* row = find(type);
    if (!row) return {};
    // The rules come before the table's prefix. C_21100 with the key "a" ends up in
    // "ac_dir/c_21100/a/".
    if (checkIsAcFestival(type)) return fmt::format("ac_dir/{}/", row->name);
    // THEME_BASIC to THEMESKIN are 51 to 56, so THEME_RANK (45) falls outside and brings its
    // prefix in its row. THEME_BASIC gives "theme_dir/basic/theme".
    if (type >= THEME_BASIC && type <= THEMESKIN) return fmt::format("theme_dir/{}/theme", row->name);
    return std::string(row->folderPrefix);
}

std::string getUniqueName(const Package& package) { return std::string(getDownType(package.type)) + "_" + package.key; }

// {THEME, 122} gives "theme_resource/theme122/"; {SYSTEM, "lobby"} has no prefix and gives
// "lobby/".
std::string getDownloadPath(const Package& package) { return getFolderPrefix(package.type) + package.key + "/"; }

bool isPackageKey(std::string_view key) {
    constexpr std::string_view kAllowed = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-";
    // An empty key is refused, as is one with a dot, slash or space.
    return !key.empty() && key.find_first_not_of(kAllowed) == key.npos;
}

}
