/*
 * The path of a resource file tells which package it belongs to, and the first case holds a table
 * of such paths with the type and key expected. The second case starts from the same mapping and
 * joins it with the catalogue, the markers and the records, to a report about a file that could
 * not be found.
 */
#include "src/Controllers/Download/ResourcePaths.h"

#include "src/Controllers/Download/SeasonKeys.h"
#include "tests/client/Controllers/Download/DownloadFixture.h"

namespace ravo {
namespace {

using namespace DOWNLOAD_TYPE;

struct ResourcePathsTest : DownloadFixture {};

TEST_F(ResourcePathsTest, TellThePackage) {
    // It signs in while it is built, so it must exist before the table is walked. Because of it
    // dig_game_s7 is a BACTIVITY, while mow_map_s7, which it does not claim, falls back to SYSTEM.
    struct Games : SeasonKeys {
        Games() { signIn(); }
        bool isGameFolder(std::string_view folder) const override { return folder.starts_with("dig_game_s"); }
    } games;
    // Deeper folders can change the key: mow_s5/mow_map becomes mow_map_s5, with a language's
    // ending kept last, and themetips/mega77 gains "_win". The number after header_footer_v2_
    // picks the type, and 16 has none, hence 0. A path that fits no rule is SYSTEM with its first
    // part as key, even if that is a file name or empty.
    const std::pair<const char*, Package> kCases[] = {
        {"theme_resource/theme311/board.png", {THEME, 311}},
        {"basic_spine/theme111/a.json", {THEME_ICON_SPINE, 111}},
        {"theme_dir/basic_spine/theme111/a.json", {THEME_ICON_SPINE, 111}},
        {"mega77/mega77_311/a.png", {MEGA77, 311}},
        {"mission_store/mission_store308/a.png", {MISSIONSTORE, 308}},
        {"game_master_deal/game_master_deal5/a.png", {GAMEMASTERDEAL, 5}},
        {"ac_dir/c_21100/f311/a.png", {C_21100, "f311"}},
        {"ac_dir/other/a.png", {SYSTEM, "other"}},
        {"theme_loading/image/a.png", {SYSTEM, "theme_loading_image"}},
        {"theme_loading/theme122/a.png", {THEMELOADING, 122}},
        {"activities/mow_s5/mow_map/a.png", {SYSTEM, "mow_map_s5"}},
        {"activities/mow_s5/mow_map_german/a.png", {SYSTEM, "mow_map_s5_german"}},
        {"activities/daily_share/a.png", {SYSTEM, "daily_share"}},
        {"header_footer_activity/header_footer_v2_12/a.png", {MANSION, "header_footer_v2_12"}},
        {"header_footer_activity/header_footer_v2_205/a.png", {HEADERFOOTERSTYLE, "header_footer_v2_205"}},
        {"header_footer_activity/header_footer_v2_16/a.png", {0, "header_footer_v2_16"}},
        {"themetips/mega77/a.png", {CRELATIVE, "mega77_win"}},
        {"themetips/theme_ad_tip/a.png", {THEMEPUBLIC, "theme_ad_tip"}},
        {"loading_view/loading12/a.png", {LOADINGVIEWACTIVITY, "loading12"}},
        {"stamp_mansion_1/a.png", {ASTAMP, "stamp_mansion_1"}},
        {"dig_game_s7/a.png", {BACTIVITY, "dig_game_s7"}},
        {"mp_season/mp1/a.png", {MISSIONS, "mp1"}},
        {"mow_map_s7/a.png", {SYSTEM, "mow_map_s7"}},
        {"big_win_styles/gold/a.png", {HEADERFOOTERSTYLE, "gold"}},
        {"lobby/ui/lobby.json", {SYSTEM, "lobby"}},
        {"coin.png", {SYSTEM, "coin.png"}},
        {"", {SYSTEM, ""}},
    };
    // Type and key are compared apart, so a failure tells which of them is wrong.
    for (const auto& [path, package] : kCases) {
        EXPECT_EQ(getResTypeKey(path).type, package.type) << path;
        EXPECT_EQ(getResTypeKey(path).key, package.key) << path;
    }
}

// 311 is fully installed and 312 is merely offered, so need differs between them although neither
// file asked for exists.
TEST_F(ResourcePathsTest, AMissingFilesReportTellsWhatLiesThere) {
    offer(R"({"theme": {"311": {"version": 12, "latest_version": "ab"}, "312": {"version": 12}}})");
    // The entry has an id, so the marker belongs below z_version/ and the record's name includes
    // "ab".
    install("theme_resource/theme311/z_version/12.version", "theme_resource/theme311_ab_12");
    const Value info = downloads().getResInfoByResPath("theme_resource/theme311/board.png");
    EXPECT_EQ(info["need"].text(), "false");
    EXPECT_EQ(info["versions"].text(), "/12.version");
    EXPECT_EQ(info["md5_2"].text(), "theme_resource/theme311_ab_12");
    // This field strings together the steps by which the answer was reached, with the key of the
    // record in the middle. A change in the order of those checks changes this text.
    EXPECT_EQ(info["f"].text(), "true_isNotResInApk_versionIsFileExist_resIsNotFileExist_hasLocalVersion1_" +
                                    recordKey("theme_resource/theme311_ab_12") + "_noAddDownloadKey_digest");
    EXPECT_EQ(downloads().getResInfoByResPath("theme_resource/theme312/a")["need"].text(), "true");
    // For a package that is not offered the report ends after what the path itself tells; need and
    // versions are absent.
    EXPECT_EQ(
        downloads().getResInfoByResPath("nothing/a"),
        Value::map({{"path", "nothing/a"}, {"down_type_enum", 2}, {"down_key", "nothing"}, {"down_type", "system"}}));
    EXPECT_TRUE(downloads().getResInfoByResPath("").empty());
}

}
}
