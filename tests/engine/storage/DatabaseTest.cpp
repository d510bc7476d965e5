/*
 * Checks a key and value store on disk by closing it, spoiling its files or killing its writer,
 * and then opening the same path again to see what is left. Database takes a file and a table,
 * while Databases opens stores by file name within one folder. The fixture gives each test a
 * folder of its own, and log::Capture shows whether a store reported trouble.
 */
#include "engine/base/Log.h"
#include "engine/storage/Database.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/Killed.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using namespace std::string_literals;
using testing::ElementsAre;

struct DatabaseTest : testing::Test {
    TempFolder folder;
    const std::string file = folder / "slots.db";
};

TEST_F(DatabaseTest, KeepsAnyTextUnderAnyKey) {
    // The s suffix keeps the zero byte within the key; a plain literal would end at "nul".
    const std::string odd[] = {"", "a'; DROP TABLE x; --", "\"quoted\"", "ü", "nul\0l"s, "\xff\xfe"};
    {
        Database store(file, "we\"ird; table");
        for (const std::string& key : odd) EXPECT_TRUE(store.set(key, key + "!"));
        EXPECT_TRUE(store.set("ü", "again"));
        EXPECT_TRUE(store.remove("never there"));
    }
    Database store(file, "we\"ird; table");
    for (const std::string& key : odd) EXPECT_EQ(store.get(key), key == "ü" ? "again" : key + "!");
    EXPECT_EQ(store.get("a"), std::nullopt);
    EXPECT_EQ(Database(file, "other").get("ü"), std::nullopt);
    EXPECT_TRUE(store.clear());
    EXPECT_EQ(store.get("ü"), std::nullopt);
}

TEST_F(DatabaseTest, EachMayWrite) {
    Database store(file, "t");
    for (const char* key : {"c", "a", "b"}) store.set(key, "1");
    std::vector<std::string> seen;
    // Writing inside the walk must not change what it visits: "new a" sorts after "c" and would
    // turn up if the rows were read live. The key must also stay readable after its row is
    // removed.
    store.each([&](std::string_view key, std::string_view) {
        seen.emplace_back(key);
        store.remove(key);
        store.set("new " + std::string(key), "2");
    });
    EXPECT_THAT(seen, ElementsAre("a", "b", "c"));
    EXPECT_EQ(store.get("new b"), "2");
}

TEST_F(DatabaseTest, ABrokenFileIsSetAsideAndFilledAgainFromItsCopy) {
    const std::string text(100'000, 'x');
    {
        Database store(file, "t");
        store.set("removed", "1");
        store.set("key", text);
        store.remove("removed");
    }
    const std::string whole = readWhole(file).value_or("");
    std::string damaged = whole;
    // The file still begins as a sound one does; only 4096 bytes in its middle differ.
    damaged.replace(damaged.size() / 2, 4096, std::string(4096, '\xee'));
    const auto spoil = [&](const std::string& path, const std::string& broken) {
        ASSERT_TRUE(writeWhole(path, broken));
    };
    for (const std::string& broken :
         {std::string("no database at all, but long enough to look at"), whole.substr(0, whole.size() / 2), damaged}) {
        spoil(file, broken);
        log::Capture lines;
        Database store(file, "t");
        EXPECT_EQ(store.get("key"), text);
        EXPECT_EQ(store.get("removed"), std::nullopt);
        EXPECT_TRUE(store.set("new", "1"));
        EXPECT_TRUE(lines.has("is broken"));
    }
    // Files set aside are numbered, and the third round was the one with these bytes.
    EXPECT_EQ(readWhole(file + ".broken3"), damaged);

    // A missing file is filled from the copy too. When both are damaged the store starts empty,
    // yet can be written.
    std::filesystem::remove(file);
    EXPECT_EQ(Database(file, "t").get("key"), text);
    spoil(file, damaged);
    spoil(file + ".bak", damaged);
    log::Capture lines;
    Database store(file, "t");
    EXPECT_EQ(store.get("key"), std::nullopt);
    EXPECT_TRUE(store.set("key", "new"));
    EXPECT_EQ(store.get("key"), "new");
}

TEST_F(DatabaseTest, WhereNothingCanBeWrittenNothingIsCalledWritten) {
    ASSERT_TRUE(writeWhole(folder / "taken", ""));
    log::Capture lines;
    Databases stores(folder / "taken");
    EXPECT_FALSE(stores.open("slots.db").set("a", "b"));
    EXPECT_EQ(stores.open("slots.db").get("a"), std::nullopt);
    EXPECT_EQ(lines.lines().size(), 1u);
}

TEST_F(DatabaseTest, StoresShareNothing) {
    Databases stores(folder.path());
    stores.open("slots.db").set("a", "1");
    EXPECT_EQ(stores.open("spinindex.db").get("a"), std::nullopt);
    EXPECT_EQ(stores.open("slots.db").get("a"), "1");
}

TEST_F(DatabaseTest, AKillInTheMiddleOfAWriteLosesNothing) {
    std::mt19937 random(5);
    int64_t last = 0;
    for (int round = 0; round < 40; ++round) {
        const auto key = [](int64_t n) { return "key" + std::to_string(n % 20); };
        const auto text = [](int64_t n) { return std::to_string(n) + std::string(3000, 'x'); };
        last = killWhileWriting(last + 1, random, [&, store = std::shared_ptr<Database>()](int64_t n) mutable {
            // Opened on the first call, which runs in the child, so that no open store is carried
            // across the fork.
            if (!store) store = std::make_shared<Database>(file, "t");
            if (!store->set(key(n), text(n))) ::_exit(1);
        });
        ASSERT_GT(last, 0);
        log::Capture lines;
        const Database store(file, "t");
        // Keys repeat after 20 writes, and the write after last may have landed unseen. With last
        // = 50, key11 may hold 31 or 51, so only 32 to 50 are certain; if 51 did land, it counts
        // as the last.
        for (int64_t n = std::max<int64_t>(1, last - 18); n <= last; ++n) ASSERT_EQ(store.get(key(n)), text(n));
        if (store.get(key(last + 1)) == text(last + 1)) ++last;
        ASSERT_TRUE(lines.lines().empty());
    }
}

}
}
