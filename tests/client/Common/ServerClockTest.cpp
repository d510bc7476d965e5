/*
 * Checks the client's estimate of the server time and the helpers that turn times into texts,
 * numbers, time zone topics and saved flags. The clock tests feed a reply through the player model
 * and move a manual clock, so they need no real waiting. The last test makes its own App on a
 * temporary folder, because it has to close and reopen it.
 */
#include "src/Common/ServerClock.h"

#include "src/Absent/VideRudiController.h"
#include "tests/client/Model/PlayerFixture.h"
#include "tests/engine/storage/TempFolder.h"

namespace ravo {
namespace {

class ServerClockTest : public PlayerFixture {};

TEST_F(ServerClockTest, RunsOnFromTheLastReply) {
    EXPECT_EQ(getServerTime(), 0);
    EXPECT_EQ(getTsLeftTime(90), 90);
    EXPECT_EQ(getTsLeftTime(), -1);
    // The reply counts milliseconds, the time left whole seconds: 5'000'000'400 is second
    // 5'000'000, so 5'000'090 is 90 seconds ahead.
    user.oncmd("keepalive", Value::map({{"time", 5'000'000'400.0}}));
    EXPECT_EQ(getServerTime(), 5'000'000'400);
    EXPECT_EQ(getTsLeftTime(5'000'090), 90) << "the fraction of the current second is dropped";
    app.manualClock()->advance(60);
    EXPECT_EQ(getTsLeftTime(5'000'000), -60);
}

TEST_F(ServerClockTest, WritesClockTexts) {
    EXPECT_EQ(parseTime(3725), "01:02:05");
    EXPECT_EQ(parseTime(3725, true), "02:05");
    EXPECT_EQ(parseTime(59.9), "00:00:59");
    EXPECT_EQ(parseTime(360000), "100:00:00");
    // Minutes and seconds wrap by rounding down: -1 is second 59 of minute -1, which wraps to 59.
    EXPECT_EQ(parseTime(-1, true), "59:59") << "the parts themselves are never negative";
    EXPECT_EQ(parseTime(NAN), "00:00:00");
    EXPECT_EQ(serverTimetoNum("12:30"), 1230);
    EXPECT_EQ(serverTimetoNum("2031-04-09 08:07:06"), 20310409080706);
    EXPECT_EQ(serverTimetoNum("soon"), 0);
}

TEST_F(ServerClockTest, ZonesRoundDownToWholeHours) {
    EXPECT_EQ(zoneTopic(5 * 3600 + 1800), zoneTopic(5 * 3600));
    // Down means towards minus infinity: -3.5 hours becomes -4, not -3.
    EXPECT_EQ(zoneTopic(-3 * 3600 - 1800), zoneTopic(-4 * 3600));
    EXPECT_NE(zoneTopic(-4 * 3600), zoneTopic(4 * 3600));
    EXPECT_EQ(zoneTopic(-12 * 3600), zoneTopic(-5 * 3600)) << "a zone without a topic";
}

TEST_F(ServerClockTest, TournamentsAreNotDisturbed) {
    EXPECT_TRUE(canDisturbTheme());
    struct GoldSpins : VideRudiController {
        bool isInVideRudiState() const override { return true; }
    };
    app.replace<GoldSpins>();
    EXPECT_FALSE(canDisturbTheme());
}

TEST(ServerClock, TheFirstEntryIsSeenOnceAnInstall) {
    const TempFolder folder;
    {
        App app({.dataDir = folder.path(), .draws = false});
        EXPECT_TRUE(isFirstEnterGame());
        EXPECT_FALSE(isFirstEnterGame());
        EXPECT_TRUE(get_is_open_turbo());
        set_is_open_turbo(0);
    }
    // The first App is destroyed by now, so both flags must come from the folder.
    App app({.dataDir = folder.path(), .draws = false});
    EXPECT_FALSE(isFirstEnterGame());
    EXPECT_FALSE(get_is_open_turbo());
}

}
}
