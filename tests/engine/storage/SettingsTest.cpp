/*
 * Checks that settings come back from their JSON file with the same kinds and values, and that
 * they survive damage, failed writes and a killed process. Tests write through one Settings object
 * and read through a new one on the same path, since that shows what reached the disk. flush tells
 * whether a write succeeded, and a ".bak" beside the file holds an earlier state.
 */
#include "engine/base/Log.h"
#include "engine/storage/Settings.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/Killed.h"
#include "tests/engine/storage/TempFolder.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

namespace ravo {
namespace {

using namespace std::string_literals;

struct SettingsTest : testing::Test {
    TempFolder folder;
    const std::string file = folder / "settings.json";
};

TEST_F(SettingsTest, KeepsEveryKindExactlyOverARestart) {
    constexpr int64_t largest = std::numeric_limits<int64_t>::max();
    {
        // No flush is called in this scope: its end has to be enough to save the values.
        Settings settings(file);
        EXPECT_EQ(settings.integer("coins", 7), 7);
        EXPECT_FALSE(settings.has("coins"));
        settings.setInteger("coins", 0);
        settings.setInteger("largest", largest);
        // One beyond 2^53 in size, so passing through a double would turn it into
        // -9007199254740992.
        settings.setInteger("odd", -(int64_t{1} << 53) - 1);
        settings.setReal("real", 0.1);
        // JSON has no form for NaN, and the 0.1 set before has to stay.
        settings.setReal("real", std::nan(""));
        settings.setFlag("flag", false);
        settings.setText("text", "\"ü\n\0"s);
        settings.setText("no UTF-8", "a\xff");
        settings.setText("digits", "007");
        settings.setText("122", "digit key");
        settings.setInteger("gone", 1);
        settings.remove("gone");
    }
    const Settings settings(file);
    EXPECT_EQ(settings.integer("coins", 7), 0);
    EXPECT_EQ(settings.integer("largest"), largest);
    EXPECT_EQ(settings.integer("odd"), -(int64_t{1} << 53) - 1);
    EXPECT_EQ(settings.real("real"), 0.1);
    EXPECT_FALSE(settings.flag("flag", true));
    EXPECT_EQ(settings.text("text"), "\"ü\n\0"s);
    EXPECT_TRUE(settings.text("no UTF-8").starts_with("a"));
    EXPECT_EQ(settings.text("digits"), "007");
    EXPECT_EQ(settings.text("122"), "digit key");
    EXPECT_FALSE(settings.has("gone"));
}

TEST_F(SettingsTest, ABrokenFileIsSetAsideAndTheBackupRead) {
    {
        Settings settings(file);
        settings.setInteger("n", 1);
        ASSERT_TRUE(settings.flush());
        settings.setInteger("n", 2);
        ASSERT_TRUE(settings.flush());
    }
    // The backup holds 1, the state before the second flush. The last text is valid JSON but no
    // object.
    for (const std::string_view broken : {"", "{\"n\":", "[1]"}) {
        ASSERT_TRUE(writeWhole(file, broken));
        log::Capture lines;
        EXPECT_EQ(Settings(file).integer("n"), 1) << broken;
        EXPECT_TRUE(lines.has("is broken"));
    }
    EXPECT_EQ(readWhole(file + ".broken2"), "{\"n\":");
    ASSERT_TRUE(writeWhole(file, "x"));
    ASSERT_TRUE(writeWhole(file + ".bak", "x"));
    EXPECT_FALSE(Settings(file).has("n"));
}

TEST_F(SettingsTest, AWriteThatFailsIsSaidAndTriedAgain) {
    Settings settings(folder / "blocked/settings.json");
    ASSERT_TRUE(writeWhole(folder / "blocked", "a file where the folder should be"));
    settings.setInteger("n", 1);
    EXPECT_FALSE(settings.flush());
    // Neither the failed flush nor this request may lose the value, which the flush after unlink
    // has to write.
    settings.flushSoon();
    ASSERT_EQ(::unlink((folder / "blocked").c_str()), 0);
    EXPECT_TRUE(settings.flush());
    EXPECT_EQ(Settings(folder / "blocked/settings.json").integer("n"), 1);
}

TEST_F(SettingsTest, AKillInTheMiddleOfAWriteLosesNothing) {
    std::mt19937 random(3);
    int64_t last = 0;
    for (int round = 0; round < 40; ++round) {
        // One flush carries 50 keys with the same n, so differing numbers in the file would show a
        // write that was half done.
        last = killWhileWriting(last + 1, random, [&, settings = std::make_shared<Settings>(file)](int64_t n) {
            for (int i = 0; i < 50; ++i)
                settings->setText("key" + std::to_string(i), std::to_string(n) + std::string(500, 'x'));
            if (!settings->flush()) ::_exit(1);
        });
        log::Capture lines;
        const Settings settings(file);
        // stoll stops at the first x. The number may exceed last by one, when the child was killed
        // after its flush but before it sent n.
        const int64_t found = std::stoll(settings.text("key0", "-1"));
        ASSERT_GE(found, last);
        for (int i = 1; i < 50; ++i) ASSERT_EQ(settings.text("key" + std::to_string(i)), settings.text("key0"));
        ASSERT_TRUE(lines.lines().empty());
        last = found;
    }
}

}
}
