/*
 * The cases give the downloads a catalogue as JSON text through offer(), lay version markers and
 * records with touch() and install(), and then ask needDownload() and its neighbours. Whether a
 * package counts as there hangs on the marker file in its folder, on the record under its zip's
 * name, on what came with the install and on the kind of textures. A found package stays
 * remembered, so the order of expectations within a case matters. The later cases follow
 * catalogues of other languages and debug builds, refused names, the list of forced packages and
 * the removal of old activity folders.
 */
#include "src/Absent/ThemePubControl.h"
#include "src/Controllers/Download/Download.h"
#include "src/Controllers/Download/SeasonKeys.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "tests/client/Controllers/Download/DownloadFixture.h"

namespace ravo {
namespace {

using namespace DOWNLOAD_TYPE;
using testing::ElementsAre;

// Shortens the question to a type and a text key. It can be static because it asks the shared
// downloads() and no member of the fixture.
struct NeedDownloadTest : DownloadFixture {
    static bool need(int type, std::string_view key) { return downloads().needDownload({type, key}); }
};

// The two halves are the two places for a marker. Without latest_version it is whole/12.version,
// with one it is below z_version/, and the record's name then carries the id too: parts_ab_12.
TEST_F(NeedDownloadTest, AsksMarkerAndRecord) {
    offer(R"({"system": {"whole": {"version": 12}, "parts": {"version": 12, "latest_version": "ab"}}})");
    EXPECT_TRUE(need(SYSTEM, "whole"));
    touch("whole/12.version");
    EXPECT_TRUE(need(SYSTEM, "whole")) << "an unpacking that did not end";
    install("whole/12.version", "HotUpdate/whole_12");
    EXPECT_FALSE(need(SYSTEM, "whole"));

    // The record has the right name here, but the marker lies where a package without an id would
    // keep it, so parts still counts as missing. That question also erases the record, which is
    // why install() has to write it again below.
    install("parts/12.version", "HotUpdate/parts_ab_12");
    EXPECT_TRUE(need(SYSTEM, "parts"));
    EXPECT_EQ(record("HotUpdate/parts_ab_12"), "") << "else the transfer would count it as there";
    install("parts/z_version/12.version", "HotUpdate/parts_ab_12");
    EXPECT_FALSE(need(SYSTEM, "parts"));
}

// Once an answer was "there", the disk is not asked again: the folder is removed and the answer
// stays false. clearMD5() makes the next question look afresh.
TEST_F(NeedDownloadTest, WhatWasFoundStaysFoundUntilItIsCleared) {
    offer(R"({"theme": {"122": {"version": 12}}})");
    install("theme_resource/theme122/12.version", "theme_resource/theme122_12");
    EXPECT_FALSE(need(THEME, "122"));
    app.files().removeFolder(resourceRoot() + "theme_resource");
    // The number 122 and the text "122" name the same package, so this finds what the question
    // above remembered.
    EXPECT_FALSE(downloads().needDownload({THEME, 122}));
    EXPECT_TRUE(downloads().clearMD5({THEME, 122}));
    EXPECT_TRUE(need(THEME, "122"));
    EXPECT_FALSE(downloads().clearMD5({THEME, 123})) << "not offered";
}

// Versions -1 and -2 give no number to compare, so with nothing on disk they are needed. The
// second question about tag shows that asking alone settles nothing. Version 1 is the opposite: it
// counts as there although neither marker nor record was laid.
TEST_F(NeedDownloadTest, APackageWithoutVersionIsFetchedOnceInEveryRun) {
    offer(R"({"system": {"tag": {"version": -1}, "develop": {"version": -2}, "fetched": {"version": 1}}})");
    EXPECT_TRUE(need(SYSTEM, "tag"));
    EXPECT_TRUE(need(SYSTEM, "tag"));
    EXPECT_TRUE(need(SYSTEM, "develop"));
    EXPECT_FALSE(need(SYSTEM, "fetched"));
}

// mergeVersion() tells which version the install brought. An equal version needs no download (12
// and 12), a higher one in the catalogue does (13 over 12), and -1 is needed even when both sides
// say -1. The package data is never merged; in_apk alone makes it count as there.
TEST_F(NeedDownloadTest, WhatCameWithTheInstallIsThere) {
    offer(R"({"system": {"same": {"version": 12}, "newer": {"version": 13}, "tag": {"version": -1},
                         "develop": {"version": -2}, "data": {"version": 5, "in_apk": true}}})");
    // This leftover of version 11 has to go once the install's version 12 is chosen, and the check
    // of has("same") below looks for that.
    touch("same/11.version");
    for (const char* key : {"same", "newer"}) downloads().mergeVersion({SYSTEM, key}, 12);
    downloads().mergeVersion({SYSTEM, "tag"}, -1);
    downloads().mergeVersion({SYSTEM, "develop"}, -2);
    EXPECT_FALSE(need(SYSTEM, "same"));
    EXPECT_FALSE(has("same")) << "older files would hide the install's";
    EXPECT_TRUE(need(SYSTEM, "newer"));
    EXPECT_TRUE(need(SYSTEM, "tag"));
    EXPECT_FALSE(need(SYSTEM, "data"));
}

// Here the install's versions come from the file config/res_version, read by loadDownloads(), and
// not from calls of mergeVersion(). The file and the language setting must therefore be in place
// before that call. The list says 12 for all three packages, so only newer, offered as 13, is
// needed.
TEST_F(NeedDownloadTest, TheInstallsPackagesAreKnownBeforeThereIsAConnection) {
    offer(R"({"system": {"connectlost": {"version": 12}, "newer": {"version": 13}}})");
    offer(R"({"system": {"connectlost_german": {"version": 12, "language": "German"}}})", "German");
    write("config/res_version", R"({"400": [
        {"download_type": "system", "download_key": "connectlost", "version": 12},
        {"download_type": "system", "download_key": "newer", "version": 12},
        {"download_type": "system", "download_key": "connectlost_german", "version": 12, "language": "German"}]})");
    app.settings().setText("language", "German");
    loadDownloads();
    EXPECT_FALSE(need(SYSTEM, "connectlost"));
    EXPECT_FALSE(need(SYSTEM, "connectlost_german"));
    EXPECT_TRUE(need(SYSTEM, "newer"));
}

// A catalogue entry with an etc2 size has a zip of its own for that texture format. Once the
// client wants etc2, a package that was recorded under the plain name holds the wrong textures and
// is needed again, unless tc_mixed is set.
TEST_F(NeedDownloadTest, TexturesOfAnotherKindAreFetchedAgain) {
    offer(R"({"system": {"a": {"version": 12, "etc2": 900, "zip_size": 1000},
                         "mixed": {"version": 12, "etc2": 900, "tc_mixed": true},
                         "tag": {"version": 1, "etc2": 900}}})");
    Config::getInstance().set("textureFormats", Value::map({{"etc2", true}}));
    install("a/12.version", "HotUpdate/a_12");
    install("mixed/12.version", "HotUpdate/mixed_12");
    EXPECT_TRUE(need(SYSTEM, "a"));
    // The record goes together with the answer, as it does for a marker in the wrong place.
    EXPECT_EQ(record("HotUpdate/a_12"), "");
    EXPECT_FALSE(need(SYSTEM, "mixed"));
    // Version 1 would otherwise count as there without a look at the disk, so the textures must be
    // compared first.
    EXPECT_TRUE(need(SYSTEM, "tag")) << "before the version is looked at";
    // The size is that of the zip this client would fetch: 900 from etc2, not 1000 from zip_size.
    EXPECT_EQ(downloads().getResZipSize({SYSTEM, "a"}), 900);
}

// A package that no loaded catalogue knows is answered with "not needed", which is not the same as
// "there". Callers that must tell the two apart can ask isResExist(), which is false until the
// language's catalogue is set.
TEST_F(NeedDownloadTest, ALanguagesPackagesAreKnownOnceItsCatalogueIs) {
    offer(R"({"system": {"lobby": {"version": 12}, "both_german": {"version": 3, "zip_size": 7}}})");
    offer(R"({"system": {"lobby_german": {"version": 12, "language": "German"},
                         "both_german": {"version": 4, "zip_size": 8}}})",
          "German");
    EXPECT_FALSE(need(SYSTEM, "lobby_german"));
    EXPECT_FALSE(downloads().isResExist({SYSTEM, "lobby_german"}));
    downloads().setDownloadLanguageConfig("German");
    EXPECT_TRUE(need(SYSTEM, "lobby_german")) << "the early answer was not remembered";
    EXPECT_TRUE(downloads().isResExist({SYSTEM, "lobby_german"}));
    // Both catalogues name this key, with 7 in the English one and 8 in the German one.
    EXPECT_EQ(downloads().getResZipSize({SYSTEM, "both_german"}), 7) << "English first";
    // The key is nothing but the language's ending, so no name is left in front of it. It must
    // give a plain answer all the same.
    EXPECT_FALSE(need(SYSTEM, "_german"));
}

// The develop file is laid over the catalogue field by field: lobby takes version 13 from it and
// keeps zip_size 5, and new is added as a whole.
TEST_F(NeedDownloadTest, ADebugBuildLaysItsOwnEntriesOver) {
    offer(R"({"system": {"lobby": {"version": 12, "zip_size": 5}}})");
    write("config/packages/English.develop", R"({"system": {"lobby": {"version": 13}, "new": {"version": -2}}})");
    state().appDebugMode = true;
    EXPECT_EQ(downloads().getResVersion({SYSTEM, "lobby"}), 13);
    EXPECT_EQ(downloads().getResZipSize({SYSTEM, "lobby"}), 5);
    EXPECT_EQ(downloads().getResVersion({SYSTEM, "new"}), -2);

    // In debug mode a language's package without an English partner is logged. lobby has one;
    // commonfonts has none in this catalogue either but is exempt, so alone_german is the one
    // reported.
    offer(R"({"system": {"lobby_german": {"version": 2, "language": "German"},
                         "commonfonts_german": {"version": 2, "language": "German"},
                         "alone_german": {"version": 2, "language": "German"}}})",
          "German");
    downloads().setDownloadLanguageConfig("German");
    EXPECT_TRUE(log.has("error system alone_german not have english key", log::Level::Debug));
    EXPECT_FALSE(log.has("lobby_german not have", log::Level::Debug));
    EXPECT_FALSE(log.has("commonfonts_german not have", log::Level::Debug));
}

// Keys, folders, zip names and ids from the catalogue become parts of paths, so an entry with a
// bad one is dropped as a whole. In pairs such as [2, "../up"] the number is the type and the text
// the key. The folder may be neither empty nor ".", since both would mean the root of all
// packages.
TEST_F(NeedDownloadTest, NoNameOfTheCatalogueLeadsOutOfThePackages) {
    faults.expect("is left out");
    offer(
        R"({"system": {"../../x": {"version": 12}, "a b": {"version": 12}, "up": {"version": 12, "unzip_dir": [2, "../up"]},
                         "root": {"version": 12, "unzip_dir": [2, "."]}, "none": {"version": 12, "unzip_dir": [2, ""]},
                         "zip": {"version": 12, "zip_file": [2, "a/b"]}, "id": {"version": 12, "latest_version": "../1"},
                         "deep": {"version": 12, "unzip_dir": [2, "commontips/deep"]}},
              "no_type": {"lobby": {"version": 12}}})");
    for (const char* key : {"../../x", "a b", "up", "root", "none", "zip", "id"})
        EXPECT_FALSE(downloads().isResExist({SYSTEM, key})) << key;
    // A slash is fine within unzip_dir, as long as the path stays inside; zip_file with "a/b" was
    // refused above.
    EXPECT_EQ(downloads().getResRootPath({SYSTEM, "deep"}), "commontips/deep/");
    EXPECT_TRUE(log.has("no_type/lobby is left out"));
}

// For a theme that checkThemeNewDownType() accepts, questions about THEMELOADING are answered from
// the basic package of the same number. So 311 reports version 13 and the folder of basic, while
// 122 keeps its own entry.
TEST_F(NeedDownloadTest, NewerSlotsHaveTheirLoadingScreenElsewhere) {
    struct Split : ThemePubControl {
        bool checkThemeNewDownType(std::string_view themeId) const override { return themeId == "311"; }
    };
    app.replace<Split>();
    offer(R"({"theme_loading": {"122": {"version": 12}, "311": {"version": 12}}, "basic": {"311": {"version": 13}}})");
    EXPECT_EQ(downloads().getResRootPath({THEMELOADING, 122}), "theme_loading/theme122/");
    EXPECT_EQ(downloads().getResRootPath({THEMELOADING, 311}), "theme_dir/basic/theme311/");
    EXPECT_EQ(downloads().getResVersion({THEMELOADING, 311}), 13);
}

// The list joins packages forced by a call with those whose catalogue entry says force, and leaves
// out what is installed. Calls come first, in their order, then the rest of the catalogue. Thus
// missing, forced both ways, appears once, free does not appear, and later is left out although it
// is forced, because its type is lobby.
TEST_F(NeedDownloadTest, TheLobbyWaitsForWhatIsForcedAndMissing) {
    offer(R"({"system": {"here": {"version": 12}, "missing": {"version": 12, "force": true, "force_type": "ac_theme"},
                         "free": {"version": 12}, "map": {"version": 12}, "map_s5": {"version": 14}},
              "c_21017": {"f0": {"version": 12, "force": true}},
              "lobby": {"later": {"version": 12, "force": true}}})");
    // The season turns the key map into map_s5, so forcing map puts the season's package with
    // version 14 on the list. signIn() must come before the calls that force, or the key would
    // stay as it is.
    struct Season : SeasonKeys {
        std::string inSeason(std::string_view key) const override { return std::string(key == "map" ? "map_s5" : key); }
    } season;
    season.signIn();
    install("here/12.version", "HotUpdate/here_12");
    downloads().forceEntranceDownload({SYSTEM, "here"});
    downloads().forceEntranceDownload({SYSTEM, "map"}, DOWN_FORCE_TYPE::C_ACTIVITY);
    downloads().forceEntranceDownload({SYSTEM, "missing"});
    std::vector<std::string> list;
    for (const auto& [package, config] : downloads().getEntranceDownloadList())
        list.push_back(getUniqueName(package) + " " + config->force_type);
    // The force type comes from the call for map_s5 and from the catalogue for missing. f0 has
    // none, which leaves the blank at the end of its text.
    EXPECT_THAT(list, ElementsAre("system_map_s5 c_activity", "system_missing ac_theme", "c_21017_f0 "));
}

// Both activities are offered and neither is on disk, so the second argument alone makes the
// difference: false puts 311 on the list with the type AC_THEME, true keeps 312 off it.
TEST_F(NeedDownloadTest, TodaysActivityIsForcedAndMayBeFetchedAgain) {
    offer(R"({"mega77": {"311": {"version": 12}, "312": {"version": 12}}})");
    downloads().changeThemeACDownloadConfig({MEGA77, 311}, false);
    downloads().changeThemeACDownloadConfig({MEGA77, 312}, true);
    const auto forced = downloads().getEntranceDownloadList();
    ASSERT_EQ(forced.size(), 1u);
    EXPECT_EQ(forced[0].package, Package(MEGA77, 311));
    EXPECT_EQ(forced[0].config->force_type, DOWN_FORCE_TYPE::AC_THEME);
}

// Starting a download of one activity also clears away folders of the same type that
// checkHasThemeACRecent() does not vouch for, with their records. 311 stays although its marker is
// of the older version 11, and mega77/other stays because it is not named like an activity.
TEST_F(NeedDownloadTest, FoldersOfActivitiesThatAreOverGo) {
    offer(R"({"mega77": {"305": {"version": 12}, "311": {"version": 12}}})");
    for (const char* file :
         {"mega77/mega77_305/12.version", "mega77/mega77_311/11.version", "mega77/other/a", "lobby/a"})
        touch(file);
    // The link is named like an old activity's folder but points to the lobby. A removal that went
    // through it would delete lobby/a.
    std::filesystem::create_directory_symlink(resourceRoot() + "lobby", resourceRoot() + "mega77/mega77_link");
    install("mega77/mega77_305/12.version", "mega77/mega77_305_12");

    struct Today : ActivityDownloads {
        bool checkHasThemeACRecent(std::string_view folder) const override { return folder == "mega77_311"; }
    };
    app.replace<Today>();
    downloads().downloadRes({.package = {MEGA77, 311}});
    app.play(1);
    EXPECT_FALSE(has("mega77/mega77_305"));
    EXPECT_EQ(record("mega77/mega77_305_12"), "");
    for (const char* folder : {"mega77/mega77_311", "mega77/other", "lobby"}) EXPECT_TRUE(has(folder)) << folder;
    EXPECT_TRUE(app.files().isFile(resourceRoot() + "lobby/a")) << "a link is never followed";
}

}
}
