/*
 * Checks that resources are looked up in an ordered list of roots, that access by full path stays
 * below the writable folder, and that whole-file writes are not seen half done. The fixture builds
 * Files over a fresh folder, with "data" to write in and "unpacked" searched before "res". Its put
 * writes past Files, which therefore learns of new files through changed or addSearchPath.
 */
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>

#include <atomic>
#include <thread>

namespace fs = std::filesystem;

namespace ravo {
namespace {

using testing::ElementsAre;

TEST(SafePath, StaysInsideItsRoot) {
    // Two dots mean a way up only when they are a whole part of the path; "a/.." is refused below
    // although it would end at the root itself.
    for (const std::string_view path : {"a", "a/b.png", "..a", "a..", "a/.b", "été/ü.json"})
        EXPECT_TRUE(isSafePath(path)) << path;
    // The last path needs its length given, or it would end at the zero byte and pass as "a".
    for (const std::string_view path :
         {std::string_view(""), std::string_view("/a"), std::string_view(".."), std::string_view("../a"),
          std::string_view("a/.."), std::string_view("a/../../b"), std::string_view("a\\..\\b"),
          std::string_view("C:a"), std::string_view("a\0b", 3)})
        EXPECT_FALSE(isSafePath(path)) << path;
}

struct FilesTest : testing::Test {
    // Stands before files, which is built from it.
    TempFolder folder;
    Files files{folder / "data", {folder / "unpacked", folder / "res"}};

    void put(const std::string& path, std::string_view text) { ASSERT_TRUE(writeWhole(folder / path, text)); }
};

TEST_F(FilesTest, FirstRootWinsAndArrivalsAreSeenOnceToldOf) {
    put("res/ui/a.json", "built in");
    EXPECT_EQ(files.read("ui/a.json"), "built in");
    EXPECT_FALSE(files.exists("ui/b.json"));

    put("unpacked/ui/a.json", "newer");
    put("unpacked/ui/b.json", "new");
    files.changed();
    EXPECT_EQ(files.read("ui/a.json"), "newer");
    EXPECT_EQ(files.read("ui/b.json"), "new");

    put("data/downloads/ui/a.json", "front");
    files.addSearchPath(folder / "data/downloads");
    EXPECT_EQ(files.read("ui/a.json"), "front");
    EXPECT_FALSE(files.exists("ui"));  // a folder is no resource
}

TEST_F(FilesTest, WhatIsLeftOutIsFoundOnlyOnceItWasFetched) {
    for (const char* file : {"res/shop/a.json", "res/shop2/a.json", "res/shop-old/a.json", "data/fetched/shop/b.json"})
        put(file, "");
    files.addSearchPath(folder / "data/fetched");
    EXPECT_TRUE(files.exists("shop/a.json"));
    files.leaveOut("shop");
    // In byte order "shop-new" stands between "shop" and "shop/a.json", as '-' comes before '/'. A
    // search that looks only at the nearest smaller name would miss "shop".
    files.leaveOut("shop-new");
    EXPECT_FALSE(files.exists("shop/a.json"));
    EXPECT_TRUE(files.exists("shop/b.json"));
    EXPECT_TRUE(files.exists("shop2/a.json"));
    EXPECT_TRUE(files.exists("shop-old/a.json"));
}

TEST_F(FilesTest, NoLinkLeadsOutOfARoot) {
    put("secret/key", "secret");
    put("res/real.txt", "inside");
    fs::create_symlink(folder / "secret", folder / "res/out");
    fs::create_symlink(folder / "secret/key", folder / "res/key");
    fs::create_symlink("real.txt", folder / "res/link.txt");
    EXPECT_FALSE(files.exists("out/key"));
    EXPECT_FALSE(files.exists("key"));
    EXPECT_FALSE(files.exists("../secret/key"));
    EXPECT_EQ(files.read("link.txt"), "inside");

    fs::create_symlink(folder / "secret", folder / "data/out");
    log::Capture lines;
    EXPECT_FALSE(files.write(folder / "data/out/key", "x"));
    EXPECT_FALSE(files.write(folder / "data/../secret/key", "x"));
    // "data-other" begins with the same letters as "data" but lies beside it, so comparing plain
    // prefixes is not enough.
    EXPECT_FALSE(files.write(folder / "data-other/key", "x"));
    EXPECT_FALSE(files.remove(folder / "data/out/key"));
    // With the dot at its end the path means the folder behind the link, not the link itself.
    EXPECT_FALSE(files.removeFolder(folder / "data/out/."));
    EXPECT_FALSE(files.readFull(folder / "data/out/key"));
    EXPECT_EQ(lines.lines().size(), 6u);
    EXPECT_TRUE(files.removeFolder(folder / "data/out/"));  // the link goes, what is behind it stays
    EXPECT_EQ(readWhole(folder / "secret/key"), "secret");
}

TEST_F(FilesTest, WritesBelowTheWritableFolder) {
    const std::string file = files.writablePath() + "deep/er/file";
    // Shorter than the first text, so a size of 4 shows that nothing of that text remains.
    const std::string bytes("a\0b\n", 4);
    EXPECT_TRUE(files.write(file, "a longer text that came first"));
    EXPECT_TRUE(files.write(file, bytes));
    EXPECT_EQ(files.readFull(file), bytes);
    EXPECT_EQ(files.size(file), 4);
    EXPECT_THAT(files.list(files.writablePath() + "deep/er"), ElementsAre("file"));
    EXPECT_TRUE(files.isFolder(files.writablePath() + "deep"));
    EXPECT_TRUE(files.remove(file));
    EXPECT_FALSE(files.isFile(file));
    EXPECT_EQ(files.size(file), -1);
    EXPECT_TRUE(files.removeFolder(files.writablePath() + "deep"));
    EXPECT_FALSE(files.isFolder(files.writablePath() + "deep"));
}

TEST_F(FilesTest, WritersOfOneFileNeverMix) {
    const std::string path = folder / "contested";
    std::vector<std::thread> writers;
    for (char letter = 'a'; letter < 'e'; ++letter) {
        writers.emplace_back([&, text = std::string(100'000, letter)] {
            for (int i = 0; i < 20; ++i) EXPECT_TRUE(writeWhole(path, text));
        });
    }
    std::atomic<bool> done = false;
    std::thread reader([&] {
        while (!done) {
            const std::string text = readWhole(path).value_or("");
            // Empty is allowed because the file may not exist yet. Otherwise all 100,000 letters
            // must be alike, as each writer has a letter of its own.
            EXPECT_TRUE(text.empty() || (text.size() == 100'000 && text.find_first_not_of(text[0]) == text.npos));
        }
    });
    // The reader stops only on done, so it is set after the writers have ended and before the
    // reader is joined.
    for (std::thread& writer : writers) writer.join();
    done = true;
    reader.join();
    EXPECT_EQ(std::distance(fs::directory_iterator(folder.path()), {}), 2);  // the file and "data"
}

}
}
