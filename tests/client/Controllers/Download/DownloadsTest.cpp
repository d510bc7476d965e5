// Packages on their whole way: published by the packing tool, fetched from a server, used by the game.

#include "engine/storage/WholeFile.h"
#include "src/Event/EventCenter.h"
#include "tests/client/Controllers/Download/ServedPackages.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

const Package kShop{DOWNLOAD_TYPE::SYSTEM, "shop"}, kHall{DOWNLOAD_TYPE::SYSTEM, "hall"};

// Begins with "shop" and "hall" published but not on the device. A further start() within a test
// stands for the next run of the game: what was fetched before is still there.
struct DownloadsTest : testing::Test, ServedPackages {
    log::Capture log;
    std::vector<std::string> heard;

    DownloadsTest() {
        publish("shop", "1");
        publish("hall", "1");
        res.write("base/ui/base.json", "1");
        EXPECT_EQ(res.pack(), "");
        start();
    }
    // The same name marks the messages and serves as cbKey, so two requests with equal names count
    // as one asker.
    DOWNLOAD_RES_PARAM request(const Package& package, const std::string& who) {
        return {.package = package,
                .onSuccess = [this, who](const std::string& name) { heard.push_back(who + " has " + name); },
                .onError = [this, who](const std::string& name) { heard.push_back(who + " lacks " + name); },
                .cbKey = who};
    }
    // Empties the list, so that the next call counts from zero again. It may return more than was
    // waited for, which the callers' comparisons would show.
    std::vector<std::string> await(size_t count) {
        EXPECT_TRUE(framesUntil([&] { return heard.size() >= count; }));
        return std::exchange(heard, {});
    }
    // Counts attempts by their digests, since a transfer asks for the .md5 before the zip. What
    // was asked earlier is thrown away first.
    size_t triesWithin(double seconds) {
        web.packages().takeAsked();
        app->play(seconds);
        const std::vector<std::string> asked = web.packages().takeAsked();
        return static_cast<size_t>(
            std::ranges::count_if(asked, [](const std::string& file) { return file.ends_with(".md5"); }));
    }
};

TEST_F(DownloadsTest, TheNextStartAsksForNothingAndANewVersionForWhatChanged) {
    EXPECT_FALSE(downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, "base"}));
    EXPECT_TRUE(app->files().exists("base/ui/base.json"));
    EXPECT_TRUE(downloads().needDownload(kShop));
    EXPECT_FALSE(app->files().exists("shop/ui/first.json")) << "it is no part of the install";
    downloads().downloadRes(request(kShop, "player"));
    EXPECT_THAT(await(1), ElementsAre("player has system_shop"));
    EXPECT_FALSE(downloads().needDownload(kShop));
    EXPECT_EQ(app->files().read("shop/ui/first.json"), "1");
    web.packages().takeAsked();

    start();
    EXPECT_FALSE(downloads().needDownload(kShop));
    EXPECT_THAT(web.packages().takeAsked(), IsEmpty());

    // The build on the device has to be read from the catalogue before the next pack() makes it an
    // old one. The size and the zip's name expected below are those of the difference from this
    // build.
    const std::string old = res.catalogue()["system"]["shop"]["latest_version"].asText();
    publish("shop", "2");
    ASSERT_EQ(res.pack(), "");
    start();
    EXPECT_TRUE(downloads().needDownload(kShop));
    EXPECT_EQ(downloads().getResZipSize(kShop), res.catalogue()["system"]["shop"]["old_versions"][old].asInt());
    downloads().downloadRes(request(kShop, "player"));
    await(1);
    EXPECT_THAT(web.packages().takeAsked(), ElementsAre(HasSubstr(".md5"), HasSubstr("shop_" + old)));
    EXPECT_EQ(app->files().read("shop/ui/first.json"), "2");
    // The update brought a new first.json and left this file in place.
    EXPECT_EQ(app->files().read("shop/ui/second.json"), "1");
}

TEST_F(DownloadsTest, APackageThatTheDiskHasSpoiltIsFetchedAgain) {
    downloads().downloadRes(request(kShop, "player"));
    await(1);
    const std::string file = resourceRoot() + "shop/ui/first.json";
    // Two kinds of damage: a file with other content, and one that is missing, for which the empty
    // text stands.
    for (const char* spoilt : {"7", ""}) {
        start();
        writeWhole(file, spoilt);
        if (!*spoilt) std::filesystem::remove(file);
        bool isChecked = false;
        // The files are compared after the start, over several frames. Until that is done
        // needDownload goes by the record and can still answer that nothing is needed, as the last
        // part of this test shows.
        downloads().whenChecked(kShop, [&] { isChecked = true; });
        EXPECT_TRUE(framesUntil([&] { return isChecked; }));
        EXPECT_TRUE(downloads().needDownload(kShop));
        downloads().downloadRes(request(kShop, "again"));
        EXPECT_THAT(await(1), ElementsAre("again has system_shop"));
        EXPECT_EQ(app->files().read("shop/ui/first.json"), "1");
    }

    // Who only asks whether it is there is told the truth once the start is over.
    start();
    writeWhole(file, "7");
    EXPECT_FALSE(downloads().needDownload(kShop));
    app->play(11);
    EXPECT_TRUE(downloads().needDownload(kShop));
    start();
    EXPECT_TRUE(downloads().needDownload(kShop)) << "also when the game has ended meanwhile";
}

TEST_F(DownloadsTest, EachAskerHearsOnceHowItEnded) {
    web.packages().command("cut");
    // This request has the cbKey of the one before it and takes its place. That is why "a" is
    // heard once and "a has system_shop" not at all.
    DOWNLOAD_RES_PARAM again = request(kShop, "a");
    again.onSuccess = [this] {
        heard.push_back("a");
        // Without this the package would count as present, and a request for a present package
        // calls nobody back. Once its record is cleared, the request made inside the callback
        // starts a transfer of its own.
        downloads().clearMD5(kShop);
        downloads().downloadRes(request(kShop, "a again"));
    };
    downloads().downloadRes(request(kShop, "a"));
    downloads().downloadRes(std::move(again));
    downloads().downloadRes(request(kShop, "b"));
    downloads().downloadRes({.package = kShop, .onError = [this] { heard.push_back("no success, no error"); }});
    // A package that the catalogue does not know brings neither success nor error.
    downloads().downloadRes(request({DOWNLOAD_TYPE::SYSTEM, "unknown"}, "nobody"));
    size_t zips = 0;
    // An attempt asks for two files, the digest and the zip, so six files make three attempts. The
    // askers stay silent meanwhile, as the next attempt may still succeed.
    EXPECT_TRUE(framesUntil([&] { return (zips += web.packages().takeAsked().size()) >= 6; })) << "three attempts";
    web.packages().command("well");
    EXPECT_THAT(await(3), ElementsAre("a", "b has system_shop", "a again has system_shop"));

    downloads().downloadRes(request(kShop, "late"));
    app->play(5);
    EXPECT_THAT(heard, IsEmpty()) << "it is there: ask needDownload first";
}

TEST_F(DownloadsTest, WhatCannotBeHadIsGivenUpAndCanBeAskedForAgain) {
    // The faults follow one another in the same run, so each round also shows that a package given
    // up before can be asked for again.
    for (const char* fault : {"cut", "half", "forged", "gone"}) {
        web.packages().command(fault);
        downloads().downloadRes(request(kShop, fault));
        EXPECT_THAT(await(1), ElementsAre(fault + std::string(" lacks system_shop")));
        EXPECT_TRUE(downloads().needDownload(kShop));
    }
    // With no onError set, the log is the one place where this failure shows.
    downloads().downloadRes({.package = kHall, .onSuccess = [] {}});
    EXPECT_TRUE(framesUntil([&] { return log.has("hall download failed", log::Level::Debug); }))
        << "nobody heard of it";

    web.packages().command("well");
    downloads().downloadRes(request(kShop, "at last"));
    EXPECT_THAT(await(1), ElementsAre("at last has system_shop"));
}

TEST_F(DownloadsTest, WhatCouldNotBeHadIsTriedAgainEverLessOften) {
    // Both counts run from the failed request, so the second contains the first: for "gone" 5
    // attempts fall into the first ten minutes and 17 - 5 = 12 into the rest.
    const struct {
        const char* fault;
        size_t inTenMinutes, inTheHour;
    } cases[] = {{"gone", 5, 17}, {"cut", 5, 7}, {"forged", 1, 4}};
    for (const auto& [fault, inTenMinutes, inTheHour] : cases) {
        SCOPED_TRACE(fault);
        // A new start for each fault, so that a row begins with its own first failure and not with
        // the long pauses of the row before.
        start();
        web.packages().command(fault);
        downloads().downloadRes(request(kShop, "login"));
        await(1);
        EXPECT_TRUE(downloads().isGivenUp(kShop));
        EXPECT_EQ(triesWithin(10), 0u);
        // 10 + 590 seconds make the ten minutes. The 2900 after them end at 3500, a little short
        // of the hour.
        EXPECT_EQ(triesWithin(590), inTenMinutes);
        EXPECT_EQ(triesWithin(2900), inTheHour - inTenMinutes);
    }

    downloads().downloadRes(request(kHall, "another package"));
    await(1);
    EXPECT_EQ(triesWithin(60), 0u) << "each has its own pause";
    web.packages().command("well");
    // A request by hand does not wait for the pause to end, and its success also takes back the
    // giving up.
    downloads().downloadRes(request(kShop, "tap"));
    EXPECT_THAT(await(1), ElementsAre("tap has system_shop")) << "at once";
    EXPECT_FALSE(downloads().isGivenUp(kShop));
    app->play(300);
    EXPECT_FALSE(downloads().needDownload(kHall)) << "it comes by itself";
}

TEST_F(DownloadsTest, ALongFaultDoesNotHoldUpTheNextLogin) {
    web.packages().command("gone");
    downloads().downloadRes(request(kShop, "login"));
    await(1);
    // Long enough for the pauses between attempts to have grown.
    app->play(5000);
    downloads().reset();
    downloads().downloadRes(request(kShop, "next login"));
    await(1);
    web.packages().command("well");
    // After reset() the pause is short again: one attempt falls into these 20 seconds, and it
    // succeeds.
    EXPECT_EQ(triesWithin(20), 1u);
    EXPECT_FALSE(downloads().needDownload(kShop));
}

TEST_F(DownloadsTest, AServerThatAnswersWithoutThePackageIsReported) {
    // "cut" has to come first. After "gone" the report could already stand in the log, and the
    // check for "cut" would prove nothing.
    for (const char* fault : {"cut", "gone"}) {
        web.packages().command(fault);
        downloads().downloadRes(request(kShop, fault));
        await(1);
        EXPECT_EQ(log.has("report_download_status", log::Level::Debug), fault == std::string("gone"));
    }
}

TEST_F(DownloadsTest, TellsOnceALoginThatNothingHoldsUpTheGame) {
    int told = 0;
    EventCenter::getInstance().registerEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH, "test", [&] { ++told; });
    downloads().downloadRes(request(kShop, "now"));
    downloads().preloadRes(request(kHall, "ahead"));
    downloads().startCheckNotifyEnterGameDownloadFinish();
    EXPECT_EQ(told, 0);
    EXPECT_TRUE(framesUntil([&] { return told > 0; }));
    // The package that was merely preloaded has arrived too before the event is sent.
    EXPECT_THAT(heard, ElementsAre("now has system_shop", "ahead has system_hall"));
    downloads().startCheckNotifyEnterGameDownloadFinish();
    EXPECT_EQ(told, 1);
    downloads().reset();
    // reset() begins a new login. Nothing loads now, so the event comes within the call, without a
    // frame in between.
    downloads().startCheckNotifyEnterGameDownloadFinish();
    EXPECT_EQ(told, 2);
}

TEST_F(DownloadsTest, AfterAResetOnlyWhatRunsGoesOn) {
    // HIGH lets this package start alone and keeps "hall" waiting, so that reset() meets one of
    // each kind.
    downloads().downloadRes({.package = kShop,
                             .onSuccess = [this] { heard.push_back("runs"); },
                             .priority_data = PRIORITY_DATA{DOWNLOAD_PRIORITY::HIGH, 1}});
    downloads().downloadRes(request(kHall, "waits"));
    downloads().reset();
    EXPECT_THAT(await(1), ElementsAre("runs"));
    app->play(5);
    EXPECT_THAT(heard, IsEmpty());
    downloads().downloadRes(request(kHall, "asks again"));
    // reset() took "hall" out of the queue but kept its asker. The new request fetches the package
    // once, and both hear of it, in either order.
    EXPECT_THAT(await(2), UnorderedElementsAre("waits has system_hall", "asks again has system_hall"));
}

TEST_F(DownloadsTest, TheServerMayWantPackagesFetchedAgain) {
    downloads().downloadRes(request(kShop, "first"));
    await(1);
    // One entry is a usable pair of type and key. The others, no list, a list that is too short
    // and a key that is unknown, are passed over, and the log names just 2_shop.
    downloads().clearErrorRes(
        Value::list({Value::list({2, "shop"}), "no pair", Value::list({2}), Value::list({2, "?"})}));
    EXPECT_TRUE(log.has(R"("res_v2":"2_shop")", log::Level::Debug));
    EXPECT_TRUE(downloads().needDownload(kShop));
    // What is forgotten is the record; the files stay until the new transfer replaces them.
    EXPECT_TRUE(app->files().exists("shop/ui/first.json"));
    downloads().downloadRes(request(kShop, "second"));
    EXPECT_THAT(await(1), ElementsAre("second has system_shop"));
}

TEST_F(DownloadsTest, SilentTransfersAreReported) {
    int stalls = 0;
    StallWatch watch([&] { ++stalls; });
    watch.setDownloadCallbackStateStart(kShop);
    watch.setDownloadCallbackStateStart(kHall);
    // "hall" reports progress every ten seconds and "shop" never does. After 40 silent seconds
    // that is no stall yet, after 46 it is one, and the report names "shop" alone.
    for (int i = 0; i < 4; ++i) {
        app->play(10);
        watch.setDownloadCallbackStateProgress(kHall);
    }
    EXPECT_EQ(stalls, 0);
    app->play(6);
    EXPECT_EQ(stalls, 1);
    EXPECT_TRUE(log.has(R"("time_out_list":"2_shop")", log::Level::Debug));
    watch.setDownloadCallbackStateEnd(kShop);
    watch.setDownloadCallbackStateEnd(kHall);
    // Transfers that have ended are no longer watched, however long the silence.
    app->play(60);
    EXPECT_EQ(stalls, 1);
}

}
}
