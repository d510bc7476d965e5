// What the login keeps on the device, and what it does when the player comes and goes.

#include "engine/platform/Device.h"
#include "engine/storage/Files.h"
#include "src/Common/Config.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/Payloads.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "tests/client/Hosts/Login/LoginFixture.h"
#include "tests/client/Network/HttpFixture.h"

namespace ravo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

using LocalDataTest = LoginFixture;

TEST_F(LocalDataTest, AnUnfinishedGameBelongsToItsPlayer) {
    User& user = User::getInstance();
    user.user_id = 123;
    slotRecords().saveBonus(105, Value::map({{"step", 1}}));
    slotRecords().savePick(105, Value::map({{"step", 2}}));
    // The key is the name, the slot and the player in a row: 105, then 123. This is why another
    // player finds nothing under the same slot.
    EXPECT_EQ(login().localData().getDBWithKey("bonus_game_data105123")["step"].asInt(), 1);
    user.user_id = 124;
    EXPECT_TRUE(slotRecords().getBonus(105).isNone());
    EXPECT_TRUE(slotRecords().getPick(105).isNone());
    user.user_id = 123;
    EXPECT_EQ(slotRecords().getPick(105)["step"].asInt(), 2);
    // Saving an empty value removes the record.
    slotRecords().savePick(105, {});
    EXPECT_TRUE(slotRecords().getPick(105).isNone());
}

TEST_F(LocalDataTest, FilesFromTheWebGoWhenTheirTimeIsUp) {
    Files& files = app.files();
    const std::string folder = files.writablePath();
    files.addSearchPath(folder);
    const auto add = [&](const std::string& name, int days) {
        files.write(folder + name, "film");
        login().recordDownloadFile(name, days);
    };
    add("week.mp4", 7);
    add("film.mp4", 7);
    add("month.mp3", 30);
    files.changed();
    login().localData().removeExpiredFiles();
    EXPECT_TRUE(files.exists("week.mp4"));
    // Two days past the date of the seven-day files and well within the 30 of the other. A cleanup
    // that looked only for files ending today would leave them behind.
    app.manualClock()->advance(9 * 86400);  // nobody played on the day itself
    login().localData().removeExpiredFiles();
    EXPECT_FALSE(files.exists("week.mp4"));
    EXPECT_FALSE(files.exists("film.mp4"));
    EXPECT_TRUE(files.exists("month.mp3"));
}

// A fixture of its own, because uploads go over HTTP and not over the line of the login.
struct SupportFilesTest : HttpFixture {};

TEST_F(SupportFilesTest, OnlyThoseOfTheDownloadCacheLeaveTheDeviceAndOnce) {
    Files& files = app.files();
    const std::string cache = files.writablePath() + Config::getInstance().cachedir() + "/";
    files.makeFolder(cache);
    files.write(cache + "log.txt", "x");
    files.write(files.writablePath() + "private.txt", "x");
    // The handler may run on a thread of the server while the test reads the list, so both sides
    // take the lock, and sorted works on a copy.
    std::mutex lock;
    std::vector<std::string> got;
    server.handle("POST", "/upload_file", [&](const HttpServer::Request& request) {
        const std::lock_guard holding(lock);
        got.push_back(request.query);
        return HttpServer::Answer{};
    });
    state().logCollector = server.url("");
    // Each entry should be a pair of a name and a path inside the cache folder. Here p climbs out
    // of it, b is an absolute path, "c" is no pair and ["d"] has no path, which leaves a and z.
    // These two name the same file and are still sent separately.
    const Value wanted = json::parse(
        R"([["p", "../private.txt"], ["a", "log.txt"], ["b", "/etc/passwd"], "c", ["d"], ["z", "log.txt"]])");
    // The second round asks for the same files under the same id and must send nothing more.
    for (int i = 0; i < 2; ++i) LoginControl::getInstance().localData().uploadAbnormalFilesToServer(7, wanted);
    const auto sorted = [&] {
        const std::lock_guard holding(lock);
        auto names = got;
        std::ranges::sort(names);
        return names;
    };
    // The uploads may arrive in either order, hence the sorting. Waiting for at least two lets a
    // surplus one show up in the comparison below.
    ASSERT_TRUE(framesUntil([&] { return sorted().size() >= 2; }));
    EXPECT_THAT(sorted(), ElementsAre("id=7&name=a", "id=7&name=z"));
}

TEST_F(LocalDataTest, RemindersAreSetWhenThePlayerLeavesAndGoneWhenHeIsBack) {
    // The times are in milliseconds, the server's clock of 1800000000 in seconds. The first time
    // is 1000 seconds before it and is skipped; the second is 7200 seconds after it, which is the
    // delay expected below.
    login().background().setBonusTimes([] { return std::vector{1'799'999'000'000.0, 1'800'007'200'000.0}; });
    app.setBackground(true);
    app.play(0.1);
    EXPECT_THAT(app.device().notifications(), IsEmpty()) << "nobody has logged in";
    app.setBackground(false);
    // The login brings the server's time, and from here on there is a player to remind.
    open();
    app.setBackground(true);
    app.play(0.1);
    ASSERT_EQ(app.device().notifications().size(), 1u);  // the first one's time has passed
    EXPECT_NEAR(app.device().notifications()[0].delay, 7200, 1);
    EXPECT_THAT(app.device().notifications()[0].text, testing::StartsWith("Collect your Blue"));
    app.setBackground(false);
    app.play(0.1);
    EXPECT_THAT(app.device().notifications(), IsEmpty());
}

TEST_F(LocalDataTest, APushMessageThatBringsThePlayerBackPays) {
    logIn();
    User::getInstance().setIsReady(true);
    // It hands out the same message whenever it is asked, as if the player had tapped a
    // notification each time he came back. It has to replace the control before the app goes to
    // the background.
    struct Pushed : DeepLinkControl {
        Value getSDKNotificationData() override { return Value::list({"10002", "k"}); }
    };
    app.replace<Pushed>();
    app.setBackground(true);
    app.play(1);
    app.setBackground(false);
    EXPECT_THAT(after(4), Contains("get_send_msg_coins"));
    // One from the launch still waits in the lobby: it comes first.
    DeepLinkControl::getInstance().getNotificationData(true);
    app.setBackground(true);
    app.play(1);
    app.setBackground(false);
    // The same message is offered again, but with the one from the launch still waiting this
    // return does not claim the coins.
    EXPECT_THAT(after(4), testing::Not(Contains("get_send_msg_coins")));
}

TEST(PayloadsTest, LinksAndModelsAreToldApart) {
    // A plain word is both a link and a gift. The prefix clubId_ makes it a link only, and
    // sharecode_ makes it a gift and an invitation but no link.
    const struct {
        const char *parameter, *deep_link, *gift_id, *invite_link;
    } links[] = {{"", "", "", ""},
                 {"spring", "spring", "spring", ""},
                 {"clubId_7", "clubId_7", "", ""},
                 {"sharecode_9", "", "sharecode_9", "sharecode_9"}};
    for (const auto& each : links) {
        const DeepLink link = classified(each.parameter);
        EXPECT_THAT((std::vector{link.deep_link, link.gift_id, link.invite_link}),
                    ElementsAre(each.deep_link, each.gift_id, each.invite_link));
    }
    // The device is found by a part of its name, whatever the case of the letters; a name that
    // fits neither of the first two gives 3.
    EXPECT_EQ(deviceType("Apple IPHONE 12"), 1);
    EXPECT_EQ(deviceType("iPad7,4"), 2);
    EXPECT_EQ(deviceType("Pixel"), 3);
}

}
}
