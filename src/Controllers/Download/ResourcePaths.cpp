/*
 * Works out a package from a file's path by going through rules in a fixed order, from the most
 * particular to the most general. getResTypeKey splits the path and tries the special cases first,
 * then the folders that belong to a download type, then a few more cases and the table kFolders.
 * What nothing claims is of SYSTEM under its first folder. The first rule that fits answers, so
 * moving one can change the package of paths that fit several.
 */
#include "src/Controllers/Download/ResourcePaths.h"

#include "src/Common/Tables.h"
#include "src/Controllers/Download/Catalogue.h"
#include "src/Controllers/Download/SeasonKeys.h"

#include <algorithm>
#include <charconv>

namespace ravo {

namespace {

using namespace DOWNLOAD_TYPE;

struct FolderRule {
    std::string_view name;
    int type;
    // Either 1 or 2: with 2, "big_win_styles/x/a.png" has the key "x" instead of "big_win_styles".
    int key = 1;          ///< the folder that names the package
    // Without it the whole folder name must match, which is why "deda_ve_loading" gets past the
    // row "deda_ve" and is found as LOBBY further down.
    bool isPart = false;  ///< the name stands anywhere in the folder's
};
constexpr bool kPart = true;

/// By the first folder of the path. Everything else is of SYSTEM.
constexpr FolderRule kFolders[] = {
    {"mp_season", MISSIONS, 2},
    {"byd_building_season", ABYD, 1, kPart},
    {"build_your_dream", ABYD, 1, kPart},
    {"around_the_world_season_", AATW, 1, kPart},
    {"stamp_", ASTAMP, 1, kPart},
    {"stamps", ASTAMP, 1, kPart},
    {"rub_the_lamp", ASTAMP, 1, kPart},
    {"deda_ve", DEDAVE},
    {"deda_ve_maps", DEDAVE, 2},
    {"b_store_s", BACTIVITY, 1, kPart},
    {"mansion_", MANSION, 1, kPart},
    {"big_win_styles", HEADERFOOTERSTYLE, 2},
    {"dashboard_v2", MISSIONS},
    {"mission_booster", MISSIONS},
    {"luckysmash", MISSIONS},
    {"razodod_uzederezu_v2", MISSIONS},
    {"mission_pass_v2", MISSIONS},
    {"bc_minigame", MISSIONS, 2},
    {"theme_store_game", THEMEPUBLIC, 1, kPart},
    {"advertise_marquee", SYSTEMAD, 2},
    {"advertise_reward", SYSTEMAD, 2},
    {"advertise_set", SYSTEMAD, 2},
    {"welcome_back", WELCOMEBACK},
    {"welcome_back_free_gift", WELCOMEBACK},
    {"regression_notification", WELCOMEBACK},
    {"common_theme", SYSTEMMIX},
    {"players_birthday", SYSTEMMIX},
    {"solitaire", SYSTEMMIX},
    {"national_flag", SYSTEMMIX},
    {"gold_spin", SYSTEMMIX},
    {"coin_mania", SYSTEMMIX},
    {"tourn_cash", SYSTEMMIX, 1, kPart},
    {"badge", LOBBY},
    {"cash_club", LOBBY},
    {"deda_ve_loading", LOBBY},
    {"level_up_party", LOBBY},
    {"lucky_pinball", LOBBY},
    {"mini_game_center", LOBBY},
    {"userguide_quest", LOBBY},
    {"vedivere", GAME},
    {"gold_card_bonus_game", GAME},
    {"gold_defense", GAME},
    {"lucky7", GAME},
    {"pick_party", GAME},
    {"lock_account", SINGLE},
    {"super_saver", CRELATIVE},
    {"weekend_tournament", CRELATIVE},
    {"weekend_tournament_theme", THEMEPUBLIC},
};

/// The number behind `name`, or -1.
int numberBehind(std::string_view name, std::string_view text) {
    // from_chars leaves the number alone when no digits follow, so -1 stands for a wrong name as
    // well as for a missing number.
    int number = -1;
    if (text.starts_with(name)) std::from_chars(text.data() + name.size(), text.data() + text.size(), number);
    return number;
}

// Styles without a rule, such as 16 to 100 or the -1 of numberBehind, give type 0: it can't be
// told.
int headerFooterType(int style) {
    if (style == 11) return SYSTEM;
    if (style == 12) return MANSION;
    if (style == 13) return SYSTEMMIX;
    return style == 14 || style == 15 || style > 100 ? HEADERFOOTERSTYLE : 0;
}

/// Of a season's packages the season stands in the folder above: "mow_s5/mow_map_german" is "mow_map_s5_german".
std::string seasonKey(int season, std::string_view name) {
    // The language has to stay last in the key, so its suffix is cut off, the season put in, and
    // the suffix added again.
    const std::string_view language = getKeyLanguage(name);
    const std::string suffix = language.empty() ? std::string() : getLanguageSuffix(language);
    return std::string(name.substr(0, name.size() - suffix.size())) + "_s" + std::to_string(season) + suffix;
}

/// Most types have folders of their own, below which the key stands behind a fixed word. Slots' code names some of them
/// from "theme_dir/" on.
Package inFolderOfType(std::string_view path) {
    // The path as it stands is tried against every type before "theme_dir/" is put in front, so a
    // direct match wins.
    for (const std::string& full : {std::string(path), "theme_dir/" + std::string(path)})
        for (const int type : allDownloadTypes()) {
            const std::string prefix = getFolderPrefix(type);
            // A type without a folder has an empty prefix, which any path would start with.
            if (prefix.empty() || !full.starts_with(prefix)) continue;
            // The key runs from the prefix to the next slash. A path that ends before such a
            // slash, or has nothing between, doesn't count for this type.
            const size_t end = full.find('/', prefix.size());
            if (end != full.npos && end > prefix.size()) return {type, full.substr(prefix.size(), end - prefix.size())};
        }
    return {};
}

}

Package getResTypeKey(std::string_view path) {
    auto folders = splitStr(path, "/");
    // Short paths are filled up with empty names, so that the three references below are valid. It
    // must come before they are taken, as resizing may move the strings.
    folders.resize(std::max<size_t>(folders.size(), 3));
    const std::string &first = folders[0], &second = folders[1], &third = folders[2];

    if (first == "header_footer_activity" && !second.empty())
        return {headerFooterType(numberBehind("header_footer_v2_", second)), second};
    if (first == "activities") {
        // "activities/mow_s5/mow_map_german/a.png" gives season 5 and the key "mow_map_s5_german";
        // without a season the second folder is the key.
        const int season = numberBehind("mow_s", second);
        return {SYSTEM, season >= 0 && !third.empty() ? seasonKey(season, third) : second};
    }
    // Other folders of loading_view go on to the rules below.
    if (first == "loading_view" && second.find("loading1") != second.npos) return {LOADINGVIEWACTIVITY, second};
    if (const Package package = inFolderOfType(path); package.type) return package;
    if (first == "ac_dir") return {SYSTEM, second};
    if (first == "theme_loading" && second == "image") return {SYSTEM, "theme_loading_image"};
    if (first == "promotion" && second == "store_coins_swell") return {SINGLE, second};
    if (first == "themetips" && !second.empty()) {
        // The folder's name and the package's key differ here, so the key is written out.
        if (second == "mega77") return {CRELATIVE, "mega77_win"};
        const bool isPublic =
            second.find("theme_favorite") != second.npos || second == "theme_ad_tip" || second == "theme_ad_gm_tip";
        return {isPublic ? THEMEPUBLIC : SYSTEM, second};
    }
    // Rows are tried from the top. A game folder of any season matches at the BACTIVITY row
    // whatever its name, unless a row above has claimed it.
    for (const FolderRule& rule : kFolders)
        if ((rule.isPart ? first.find(rule.name) != first.npos : first == rule.name) ||
            (rule.type == BACTIVITY && seasonKeys().isGameFolder(first)))
            return {rule.type, rule.key == 1 ? first : second};
    return {SYSTEM, first};
}

}
