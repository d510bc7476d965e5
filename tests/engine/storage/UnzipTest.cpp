/*
 * Checks that unzip unpacks ordinary archives and refuses those that lead out of the target,
 * exceed its limits or are damaged. unpack turns entries into bytes with makeZip, and unpackBytes
 * writes them to "package.zip", clears the target and runs unzip, so a test can also pass bytes it
 * has spoiled itself.
 */
#include "engine/storage/Unzip.h"

#include "engine/base/Log.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/TempFolder.h"
#include "tests/engine/storage/ZipMaker.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

struct UnzipTest : testing::Test {
    bool unpack(const std::vector<ZipEntry>& entries, const Budget& limits = kZipBudget) {
        return unpackBytes(makeZip(entries), limits);
    }
    bool unpackBytes(std::string_view zip, const Budget& limits = kZipBudget) {
        writeBytes(folder / "package.zip", zip);
        // What exists after a run must come from that run alone.
        std::filesystem::remove_all(folder / "to");
        return unzip(folder / "package.zip", folder / "to", limits);
    }
    TempFolder folder;
    log::Capture log;
};

TEST_F(UnzipTest, UnpacksFilesAndFolders) {
    const std::string large(300'000, 'x');
    ASSERT_TRUE(unpack({{"a.txt", "one"}, {"deep/er/b.txt", large}, {"empty/", "", S_IFDIR}, {"none", ""}}));
    EXPECT_EQ(readWhole(folder / "to/a.txt"), "one");
    EXPECT_EQ(readWhole(folder / "to/deep/er/b.txt"), large);
    EXPECT_EQ(readWhole(folder / "to/none"), "");
    EXPECT_TRUE(std::filesystem::is_directory(folder / "to/empty"));
}

TEST_F(UnzipTest, RefusesWhatLeadsOut) {
    for (const ZipEntry& entry : std::initializer_list<ZipEntry>{{"../out", ""},
                                                                 {"in/../../out", ""},
                                                                 {"/tmp/out", ""},
                                                                 {"..\\out", ""},
                                                                 {"C:/out", ""},
                                                                 {"out", "/etc", S_IFLNK},
                                                                 {"out", "", S_IFIFO}}) {
        // The sound entry goes first: checking entries one by one while writing would leave it
        // behind.
        EXPECT_FALSE(unpack({{"good", "1"}, entry})) << entry.name;
        EXPECT_FALSE(std::filesystem::exists(folder / "to")) << "it is refused before anything is written";
    }
    EXPECT_FALSE(unpack({{"same", "1"}, {"same", "2"}}));
    // The second entry needs "same" to be a folder, while the first makes it a file.
    EXPECT_FALSE(unpack({{"same", "1"}, {"same/more", "2"}}));
}

TEST_F(UnzipTest, RefusesWhatIsTooLargeOrBroken) {
    const std::vector<ZipEntry> entries{{"a", std::string(6000, 'a')}, {"b", std::string(6000, 'b')}};
    // Two files of 6000 bytes fill this limit exactly; one byte less is too little.
    EXPECT_TRUE(unpack(entries, {.bytes = 12'000}));
    EXPECT_FALSE(unpack(entries, {.bytes = 11'999}));
    EXPECT_FALSE(unpack(entries, {.entries = 1}));

    std::string zip = makeZip({{"a", "stored as it is"}});
    // The changed letter leaves every size as it was, so only the check sum can tell.
    zip[zip.find("stored")] = 'S';
    EXPECT_FALSE(unpackBytes(zip)) << "the check sum of the file";
    // A zip has its list of entries at the end, which is cut off here.
    EXPECT_FALSE(unpackBytes(makeZip(entries).substr(0, 60)));
    EXPECT_FALSE(unpackBytes("<html>"));
    EXPECT_FALSE(unzip(folder / "nowhere.zip", folder / "to"));
}

}
}
