/*
 * Checks what a game asks of the machine it runs on: identity, links, notifications, locale,
 * memory, purchases and secrets. The fixture gives each test a Device over a temporary folder,
 * with scripted services whose answers collect in `posted` until the test runs them. Where the
 * real desktop matters, a test changes environment variables, which belong to the whole process,
 * and builds its own Device after that. The last part runs one test over two kinds of secret
 * store.
 */
#include "engine/base/Log.h"
#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "engine/storage/Settings.h"
#include "engine/storage/WholeFile.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>
#include <sys/stat.h>

#include <thread>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// The order of the members matters: settings and secrets live in `folder`, and the services of
// `device` write to `posted`, so both must be there before the device and go after it.
struct DeviceTest : testing::Test {
    TempFolder folder;
    Settings settings{folder / "settings.json"};
    std::vector<Function<void()>> posted;
    Device device{Platform::Android, settings, fileSecretStore(folder.path()),
                  scriptedServices([this](Function<void()> call) { posted.push_back(std::move(call)); })};

    void runPosted() {
        // The list is emptied before the calls run. What a call posts in turn lands in the new
        // list and waits for the next runPosted().
        for (const auto& call : std::exchange(posted, {})) call();
    }
};

TEST_F(DeviceTest, ItsIdStaysWithTheInstall) {
    const std::string id = device.id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(device.id(), id);
    // Read through a second Settings on the same file, so the id must already be on disk and not
    // just in memory.
    EXPECT_EQ(Settings(folder / "settings.json").text("device_id"), id);
}

TEST_F(DeviceTest, OpensWebPagesOnly) {
    log::Capture lines;
    for (const char* url : {"file:///etc/passwd", "--help", "", "javascript:alert(1)", "https://a\nb",
                            "https:", "HTTPS://example.com/a?b=c&d#e", "http://example.com"})
        device.openLink(url);
    EXPECT_THAT(device.openedLinks(), ElementsAre("HTTPS://example.com/a?b=c&d#e", "http://example.com"));
    // One line for each of the six refused links; the scheme's capitals are no reason to refuse
    // one.
    EXPECT_EQ(lines.lines().size(), 6u);
}

TEST_F(DeviceTest, NoShellSeesALink) {
    const std::string seen = folder / "seen", url = "https://example.com/?a=$(id)&b=';exit'\"*\\";
    ASSERT_TRUE(writeWhole(folder / "xdg-open",
                           "#!/bin/sh\nprintf '%s|%s' $# \"$1\" >" + seen + ".new; /bin/mv " + seen + ".new " + seen,
                           0755));
    // Copied into a string, since the pointer from getenv may not outlive the setenv that follows.
    const std::string path = ::getenv("PATH");
    ::setenv("PATH", folder.path().c_str(), 1);
    ::setenv("DISPLAY", ":77", 1);
    Device(Platform::Android, settings, fileSecretStore(folder.path()), {}, true).openLink(url);
    while (!readWhole(seen)) std::this_thread::yield();
    // A count of 1 and the unchanged text show that no shell split the link, ran `$(id)` or took
    // away the quotes.
    EXPECT_EQ(readWhole(seen), "1|" + url);
    ::setenv("PATH", path.c_str(), 1);
    ::unsetenv("DISPLAY");
}

TEST_F(DeviceTest, NotificationsNeverHoldUpTheGame) {
    ::setenv("DISPLAY", ":77", 1);
    ::setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/no/such/bus", 1);
    log::Capture lines;
    {
        // The device is destroyed at the end of this block with a notification still almost a year
        // away (3e7 seconds are about 347 days). The test ends soon only if the destructor does
        // not wait for it.
        Device desktop(Platform::Android, settings, fileSecretStore(folder.path()), {}, true);
        desktop.notifyLater({"Bonus", "in a year", 3e7});
        desktop.notifyLater({"Bonus", "now", 0});
        while (!lines.has("not", log::Level::Info)) std::this_thread::yield();  // nobody is there to show it
        // The one that was due at once still counts, though nobody could show it.
        EXPECT_EQ(desktop.notifications().size(), 2u);
        desktop.clearNotifications();
        EXPECT_TRUE(desktop.notifications().empty());
        desktop.notifyLater({"Bonus", "in a year", 3e7});
    }
    ::unsetenv("DISPLAY");
}

TEST_F(DeviceTest, KnowsItsTimeZoneWithoutDaylightSaving) {
    // Seconds east of Greenwich in standard time. New York is -18000 all year, also while its
    // clocks show -14400; Sydney has its summer when the north has winter, so a test run in any
    // month meets a zone that could go wrong.
    const std::pair<const char*, int> zones[] = {{"Europe/Berlin", 3600},
                                                 {"America/New_York", -5 * 3600},
                                                 {"Asia/Kolkata", 19800},
                                                 {"Australia/Sydney", 36000},
                                                 {"UTC", 0}};
    for (const auto& [zone, offset] : zones) {
        ::setenv("TZ", zone, 1);
        EXPECT_EQ(device.timeZoneOffset(), offset) << zone;
    }
    ::unsetenv("TZ");
}

TEST_F(DeviceTest, ReadsLanguageAndCountry) {
    // "C" and "POSIX" name no language and give English and US. "ja" lacks just the country, which
    // becomes US. What follows a dot or an @ is dropped.
    const std::tuple<const char*, const char*, const char*> locales[] = {
        {"de_AT.UTF-8", "de", "AT"}, {"zh_TW", "zh", "TW"}, {"C.UTF-8", "en", "US"},
        {"POSIX", "en", "US"},       {"ja", "ja", "US"},    {"sr_RS@latin", "sr", "RS"}};
    for (const auto& [locale, language, country] : locales) {
        ::setenv("LC_ALL", locale, 1);
        EXPECT_EQ(device.language(), language) << locale;
        EXPECT_EQ(device.country(), country) << locale;
    }
    ::unsetenv("LC_ALL");
}

TEST_F(DeviceTest, KnowsItsMemoryAndDisk) {
    EXPECT_GT(device.totalMemory(), device.freeMemory());
    EXPECT_GT(device.freeMemory(), uint64_t{1} << 20);
    EXPECT_GT(device.freeDisk(folder.path()), 0u);
    EXPECT_EQ(device.freeDisk("/no/such/folder"), 0u);
}

TEST_F(DeviceTest, PlatformsHaveNames) {
    // Relies on the values running without a gap from 0 to Mac; a platform placed after Mac would
    // not be reached.
    for (int i = 0; i <= static_cast<int>(Platform::Mac); ++i) {
        const auto platform = static_cast<Platform>(i);
        EXPECT_EQ(platformNamed(platformName(platform)), platform);
    }
    EXPECT_EQ(platformNamed("toaster"), std::nullopt);
}

TEST_F(DeviceTest, AStorePurchaseStaysOpenUntilItIsFinished) {
    auto& store = dynamic_cast<ScriptedBilling&>(*device.services().billing);
    std::vector<Outcome> outcomes;
    const auto note = [&](Outcome outcome, const Billing::Purchase&) { outcomes.push_back(outcome); };
    // No script is set yet, and such a purchase ends as Failed.
    store.buy("coins", note);
    EXPECT_TRUE(outcomes.empty());  // never inside the call
    runPosted();
    store.script = [](const std::string& product) {
        // No outcome at all means the store does not answer: `note` is not called for the gems,
        // which is why two outcomes follow from three purchases.
        return product == "coins" ? std::optional(Outcome::Done) : std::nullopt;
    };
    store.buy("coins", note);
    store.buy("gems", note);
    runPosted();
    EXPECT_THAT(outcomes, ElementsAre(Outcome::Failed, Outcome::Done));

    std::vector<Billing::Purchase> open;
    const auto look = [&] {
        store.unfinished([&](const auto& found) { open = found; });
        runPosted();
    };
    look();
    // Only the coins that were paid for are open, neither the failed purchase nor the unanswered
    // one.
    ASSERT_EQ(open.size(), 1u);
    EXPECT_THAT(open[0].receipt, HasSubstr(open[0].order));
    store.finish(open[0]);
    look();
    EXPECT_TRUE(open.empty());
}

// The parameter is the function that makes the store, so the test can open the same path twice.
struct SecretTest : testing::TestWithParam<std::unique_ptr<SecretStore> (*)(std::string)> {
    // Leads to no bus, so the desktop's store too has to manage without a keyring service.
    void SetUp() override { ::setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/no/such/bus", 1); }
};

TEST_P(SecretTest, KeepsSecretsForThisUserOnly) {
    TempFolder folder;
    log::Capture lines;
    {
        const auto store = GetParam()(folder / "secrets");
        EXPECT_EQ(store->get("login"), std::nullopt);
        EXPECT_TRUE(store->set("login", "hunter2 \"ü\""));
        EXPECT_TRUE(store->set("other", "x"));
        EXPECT_TRUE(store->remove("other"));
        EXPECT_TRUE(store->remove("never there"));
    }
    // The first store is gone by now; what this one knows, it has read from disk.
    const auto store = GetParam()(folder / "secrets");
    EXPECT_EQ(store->get("login"), "hunter2 \"ü\"");
    EXPECT_EQ(store->get("other"), std::nullopt);
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder.path())) {
        struct stat about {};
        ASSERT_EQ(::stat(entry.path().c_str(), &about), 0);
        // Files must give no rights to group or others: 0600 leaves 0 under the mask, 0644 would
        // leave 044. A folder is compared with itself and so passes with any mode.
        EXPECT_EQ(about.st_mode & 077, entry.is_directory() ? about.st_mode & 077 : 0u) << entry.path();
    }
    EXPECT_FALSE(lines.has("hunter2", log::Level::Debug));
}

INSTANTIATE_TEST_SUITE_P(Stores, SecretTest, testing::Values(fileSecretStore, desktopSecretStore));

}
}
