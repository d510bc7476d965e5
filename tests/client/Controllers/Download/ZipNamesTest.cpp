/*
 * Zip and digest names are built from a package, its catalogue entry and the kind of zip, and a
 * table of cases fixes them. The digest's name takes no kind, so every zip of one build shares it.
 */
#include "src/Controllers/Download/ZipNames.h"

#include "tests/client/Controllers/Download/DownloadFixture.h"

namespace ravo {
namespace {

using namespace DOWNLOAD_TYPE;
using enum DOWN_ZIP_TYPE;

struct ZipNamesTest : DownloadFixture {};

/// Servers hold files under these names.
TEST_F(ZipNamesTest, TellTypeKeyAndBuilds) {
    // whole has no id, so its name is key and version; built puts the id before the version. For a
    // difference the old id comes first, as in mega77_311_old_new_12, and the digest leaves it
    // out. A zip_file entry replaces both folder and key.
    const RES_CONFIG whole{.version = 3012}, built{.version = 12, .latest_version = "new"};
    const struct {
        Package package;
        RES_CONFIG config;
        ZipKind kind;
        const char *zip, *digest;
    } kCases[] = {
        {{SYSTEM, "lobby"}, whole, {ALL_VER, ""}, "HotUpdate/lobby_3012", "HotUpdate/lobby_3012"},
        {{THEME, 122}, {.version = -1}, {ALL_NO_VER, ""}, "theme_resource/theme122", "theme_resource/theme122"},
        {{THEME, 122}, {.version = 1}, {ALL_NO_VER, ""}, "theme_resource/theme122", "theme_resource/theme122"},
        {{C_21017, "f0"}, built, {DIFF_ALL_VER, ""}, "ac_dir/c_21017/f0_new_12", "ac_dir/c_21017/f0_new_12"},
        {{MEGA77, 311}, built, {DIFF_OLD_VER, "old"}, "mega77/mega77_311_old_new_12", "mega77/mega77_311_new_12"},
        {{SYSTEM, "a"},
         {.version = 2, .zip_file = Package(THEME_BASIC, 7)},
         {ALL_VER, ""},
         "theme_dir/basic/theme7_2",
         "theme_dir/basic/theme7_2"},
        {{HTTPRES, "a"}, {.version = 2, .etc2 = 5}, {ALL_VER, ""}, "HotUpdate/a_2_etc2", "HotUpdate/a_2"},
    };
    // This holds for all rows, but only an entry with an etc2 size gets the ending, and its digest
    // does not.
    Config::getInstance().set("textureFormats", Value::map({{"etc2", true}}));
    for (const auto& [package, config, kind, zip, digest] : kCases) {
        EXPECT_EQ(getDownloadZip(package, config, kind), zip);
        EXPECT_EQ(getDownloadMD5(package, config), digest);
    }
}

}
}
