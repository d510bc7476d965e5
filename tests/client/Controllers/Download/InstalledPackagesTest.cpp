/*
 * Checks which zip is chosen for a package: the whole one, a difference from a build fetched
 * earlier, or a difference from the build that the install carries. The choice rests on three
 * things that the tests set separately: the build on record, the marker file in the package's
 * folder, and the install's own list. The size and the choice come from the same conditions, but
 * asking for the size changes nothing, while choosing a zip to fetch also clears a record whose
 * folder is gone.
 */
#include "src/Controllers/Download/ShippedPackages.h"
#include "tests/client/Controllers/Download/DownloadFixture.h"

namespace ravo {
namespace {

using enum DOWN_ZIP_TYPE;

void PrintTo(const ZipKind& kind, std::ostream* out) { *out << static_cast<int>(kind.type) << " from " << kind.from; }

struct InstalledPackagesTest : DownloadFixture {
    InstalledPackages installed;
    const Package badge{DOWNLOAD_TYPE::SYSTEM, "badge"};
    /// Build "new" is out; there are differences from "old", which was fetched once, and from "app", which some
    /// installs carry.
    const RES_CONFIG published{.version = 12,
                               .zip_size = 100,
                               .latest_version = "new",
                               .old_versions = {{"old", 10}, {"app", 20}},
                               .pkg_versions = {{"app", 30}}};

    // The entry has to stand under the version code of the running app. The order matters: write
    // the list, replace the object that has read the former one, then let the installed packages
    // take it over.
    void installCarries(const char* contentId) {
        write("config/res_version", fmt::format(R"({{"{}": [{{"download_type": "system", "download_key": "badge",
              "version": 10, "latest_version": "{}"}}]}})",
                                                Config::getInstance().versionCode(), contentId));
        app.replace<ShippedPackages>();  // read anew, as in the run after an update
        installed.initPackageVersions();
    }
};

TEST_F(InstalledPackagesTest, ChoosesTheZipWithTheFewestBytes) {
    // Size alone does not decide. With build "app" both in the folder and in the install, the
    // difference against the install is expected at 30 bytes, although old_versions has one of 20.
    // If the install has "old" instead, pkg_versions offers nothing for it, and the 20 bytes are
    // right.
    const struct {
        const char *stored, *marker, *inInstall;
        ZipKind expected;
        int64_t bytes;
    } kCases[] = {
        {"", "", "", {DIFF_ALL_VER, ""}, 100},
        {"new", "new", "", {DIFF_ALL_VER, ""}, 100},  // its files have gone
        {"old", "old", "", {DIFF_OLD_VER, "old"}, 10},
        {"old", "", "", {DIFF_ALL_VER, ""}, 100},       // no folder
        {"old", "other", "", {DIFF_ALL_VER, ""}, 100},  // another build's folder
        {"ancient", "ancient", "", {DIFF_ALL_VER, ""}, 100},
        {"app", "", "app", {DIFF_PKG_VER, "app"}, 30},
        {"app", "app", "app", {DIFF_PKG_VER, "app"}, 30},
        {"app", "other", "app", {DIFF_ALL_VER, ""}, 100},
        {"app", "app", "old", {DIFF_OLD_VER, "app"}, 20},
        {"ancient", "", "app", {DIFF_PKG_VER, "app"}, 30},
        {"ancient", "ancient", "app", {DIFF_ALL_VER, ""}, 100},  // it would hide the install's files
        {"old", "old", "app", {DIFF_OLD_VER, "old"}, 10},
        {"ancient", "", "", {DIFF_ALL_VER, ""}, 100},
    };
    for (const auto& [stored, marker, inInstall, expected, bytes] : kCases) {
        SCOPED_TRACE(fmt::format("stored '{}', folder of '{}', install has '{}'", stored, marker, inInstall));
        // Removes the marker of the row before, which would otherwise count as this row's folder.
        app.files().removeFolder(resourceRoot());
        if (*marker) touch(fmt::format("badge/z_version/{}.version", marker));
        installCarries(inInstall);
        // Comes after the install's list, so that the row's build stands on record whatever
        // reading that list has put there.
        installed.setCommit(badge, stored);
        // The size is asked for first, because zipToFetch may clear the record that both answers
        // depend on.
        EXPECT_EQ(installed.zipSize(badge, published), bytes);
        EXPECT_EQ(installed.zipToFetch(badge, published), expected);
    }
}

TEST_F(InstalledPackagesTest, ALostFolderIsReportedAndForgotten) {
    // A record without a marker file: the build is known, but its folder is not there.
    installed.setCommit(badge, "old");
    installed.zipSize(badge, published);
    EXPECT_EQ(installed.commit(badge), "old") << "a question changes nothing";
    EXPECT_FALSE(log.has("no_res", log::Level::Debug));
    installed.zipToFetch(badge, published);
    EXPECT_EQ(installed.commit(badge), "");
    EXPECT_TRUE(log.has("no_res", log::Level::Debug));
}

TEST_F(InstalledPackagesTest, TheFirstUpdateOfAnInstalledPackageIsADifference) {
    installCarries("app");
    EXPECT_EQ(installed.zipToFetch(badge, published), (ZipKind{DIFF_PKG_VER, "app"}));
    // Also when an earlier install had fetched something else.
    installed.setCommit(badge, "old");
    touch("badge/z_version/9.version");
    // The folder is of version 9 and the install brings version 10. The older files would hide the
    // newer ones, so they have to go before the difference against the install can be used.
    installed.dropHidingFolder(badge, {.version = 10, .latest_version = "app"});
    EXPECT_EQ(installed.zipToFetch(badge, published), (ZipKind{DIFF_PKG_VER, "app"}));
    installed.setCommit(badge, "");  // it failed: now the whole package, also after the next login
    // Reading the install's list again must not bring back the record that was just emptied, or
    // the failed difference would be chosen once more.
    installed.initPackageVersions();
    EXPECT_EQ(installed.zipToFetch(badge, published).type, DIFF_ALL_VER);
}

TEST_F(InstalledPackagesTest, CompressedTexturesHaveDifferencesOfTheirOwn) {
    Config::getInstance().set("textureFormats", Value::map({{"etc2", true}}));
    RES_CONFIG config = published;
    config.etc2 = 90;
    config.etc2_versions = {{"small", 5}};
    // Both folders are there, so what decides below is the kind of textures and not a missing
    // folder.
    for (const char* build : {"old", "small"}) touch(fmt::format("badge/z_version/{}.version", build));
    installed.setCommit(badge, "small");
    EXPECT_EQ(installed.zipSize(badge, config), 90) << "what lies there is not compressed";
    // Notes that the files on the device are compressed now. The build is then set back to
    // "small", for which etc2_versions has a difference of 5 bytes.
    installed.store(badge, config);
    installed.setCommit(badge, "small");
    EXPECT_EQ(installed.zipSize(badge, config), 5);
    installed.setCommit(badge, "old");
    // "old" has a difference of 10 bytes among the plain textures, but none among the compressed
    // ones, so the whole package is needed.
    EXPECT_EQ(installed.zipToFetch(badge, config).type, DIFF_ALL_VER);
}

TEST_F(InstalledPackagesTest, PackagesWithoutDifferences) {
    // Without a latest build the version number alone decides: 12 gives a versioned zip, zero and
    // the negative numbers one without a version.
    const std::pair<int64_t, DOWN_ZIP_TYPE> kCases[] = {
        {12, ALL_VER}, {0, ALL_NO_VER}, {-1, ALL_NO_VER}, {-2, ALL_NO_VER}};
    for (const auto& [version, type] : kCases)
        EXPECT_EQ(installed.zipToFetch(badge, {.version = version, .zip_size = 7}).type, type) << version;
}

}
}
