/*
 * Checks how a package's type and key become its unique name and its folder, and that type names
 * and their numbers translate both ways.
 */
#include "src/Common/DownloadTypes.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

TEST(DownloadTypes, NameThePackagesFolder) {
    // No single rule leads from name to folder: theme_rank_311 lies in
    // theme_dir/theme_rank/theme_rank311/, but basic_spine_7 in theme_dir/basic_spine/theme7/.
    // HTTPRES adds no type name, hence the leading underscore.
    const struct {
        Package package;
        const char *name, *folder;
    } kCases[] = {
        {{DOWNLOAD_TYPE::SYSTEM, "lobby"}, "system_lobby", "lobby/"},
        {{DOWNLOAD_TYPE::THEMELOADING, 122}, "theme_loading_122", "theme_loading/theme122/"},
        {{DOWNLOAD_TYPE::MEGA77_EXTEND, "311"}, "mega77_extend_311", "mega77_extend/mega77_311/"},
        {{DOWNLOAD_TYPE::BADGEOPENEXTEND, 5}, "badge_open_extend_5", "badge_open_extend/badge_open5/"},
        {{DOWNLOAD_TYPE::THEME_RANK, 311}, "theme_rank_311", "theme_dir/theme_rank/theme_rank311/"},
        {{DOWNLOAD_TYPE::THEME_ICON_SPINE, 7}, "basic_spine_7", "theme_dir/basic_spine/theme7/"},
        {{DOWNLOAD_TYPE::C_21017, "f0"}, "c_21017_f0", "ac_dir/c_21017/f0/"},
        {{DOWNLOAD_TYPE::HTTPRES, "single"}, "_single", "single/"},
    };
    for (const auto& [package, name, folder] : kCases) {
        EXPECT_EQ(getUniqueName(package), name);
        EXPECT_EQ(getDownloadPath(package), folder);
    }
}

/// The numbers stand in the server's records and in the data of activities.
TEST(DownloadTypes, KeepTheirNumbers) {
    // A name that no type has gives 0, and so does an empty one.
    const std::pair<const char*, int> kCases[] = {{"theme", 3},      {"theme_loading", 1}, {"loading2", 55},
                                                  {"c_21100", 67},   {"c_21111", 91},      {"c_32002", 92},
                                                  {"solitaire", 93}, {"nothing", 0},       {"", 0}};
    for (const auto& [name, type] : kCases) EXPECT_EQ(getDownTypeEnum(name), type) << name;
    // Two types that shared a name would come back as one number and fail here.
    for (const int type : allDownloadTypes()) EXPECT_EQ(getDownTypeEnum(getDownType(type)), type);
}

}
}
