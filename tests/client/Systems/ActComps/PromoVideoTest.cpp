/*
 * Checks how promotion videos are queued, fetched, shown, marked and deleted. Activities put
 * entries into a queue, showNextVideo() takes the next one whose file is stored, and showing it
 * sets a mark so that it isn't repeated. Whether a file is stored is asked of the downloads, so
 * tests can place one with store() instead of fetching it. The cleanup shares those files with the
 * queue and has to spare the ones that are still in use today.
 */
#include "engine/storage/Files.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Systems/ActComps/Video/ActivityComponent_Video.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"

namespace ravo {

TEST(PromoVideoQueue, TakesStoredVideosByOrderThenAsTheyCame) {
    VideoQueue queue;
    const std::pair<const char*, Value> videos[] = {{"huge", 1e15}, {"three", "3"}, {"missing", 1},
                                                    {"below", -1},  {"half", 1.5},  {"two", 2},
                                                    {"twice", 2},   {"twice", 2},   {"word", "soon"}};
    for (const auto& [name, order] : videos)
        queue.push({name, Value::map({{"videoUrl", name}, {"video_order", order}})});
    // One of the two entries named twice goes. Of the rest, below and half never come out, as -1
    // and 1.5 are no usable orders; "3" counts as the number 3, and "soon" comes ahead of 2.
    // Entries of the same order keep the sequence in which they were pushed.
    queue.removeFirstOfEachOrder("twice");
    std::string taken;
    while (const auto entry = queue.popActivityFromVideoQueue([](const std::string& url) { return url != "missing"; }))
        taken += entry->activity_name + " ";
    EXPECT_EQ(taken, "word two twice three huge ");
    // The filter passes over a video that isn't stored without removing it, so it can still be
    // taken later.
    EXPECT_EQ(queue.popActivityFromVideoQueue([](const std::string&) { return true; })->activity_name, "missing");
}

struct PromoVideoTest : LiveGame {
    static constexpr const char* kTrailer =
        "activity on share_bonus dialog=1 video_order=1 videoUrl=videos/trailer.mp4";

    static ActivityComponent_Video& videos() { return activity<ActivityComponent_Video>(); }
    static bool isStored(std::string_view name) { return !downloads().needDownloadVideo(url(name)); }
    static std::string url(std::string_view name) { return fmt::format("videos/trailer{}.mp4", name); }
    static Value record(std::string_view name) {
        return Value::map({{"videoUrl", url(name)}, {"video_order", 1}, {"dialog", 1}, {"end_time", 77}});
    }
    static void store(std::string_view name) {
        Files& files = app().files();
        // The name must be the hash of the same address that isStored() asks about, or the
        // downloads wouldn't find the file.
        files.write(newFileBelow(files.writablePath(), "RVDownloadRes/" + hash(url(name)) + ".mp4"), "a video");
        files.changed();
    }
    bool videoShows() { return shown("root.screen.motif") != nullptr; }
};

TEST_F(PromoVideoTest, AVideoThatTwoSchedulesQueuedShowsOnce) {
    logIn({kTrailer, "activity on live_show"});
    // The login has queued this video already; this adds it a second time. One showing must settle
    // both, leaving no popup after 10 seconds.
    videos().setActivityDataLoopVideo(activityCenter().getActivityDataByName("share_bonus"), "share_bonus");
    step("wait node root.screen.motif");
    play(10);
    EXPECT_TRUE(popups().isFree());

    // Its popup is the video only for an opener without data.
    popups().popupDialogDirectly("share_bonus_popup");
    play(1);
    EXPECT_TRUE(videoShows());
    step("background");
    step("foreground");
    play(1);
    EXPECT_FALSE(videoShows());
    step("popup share_bonus_popup {\"from\": \"test\"}");
    EXPECT_TRUE(shown("btn_share"));
}

TEST_F(PromoVideoTest, AnEntryWithoutADialogEndsTheChainUnmarked) {
    logIn();
    store("a");
    // Both entries have order 1, so the one with dialog 0 comes first. It ends the call at once,
    // without a mark and without going on to live_c, which stays queued for the next call.
    videos().setActivityDataLoopVideo(record("a").set("dialog", 0), "live_show");
    videos().setActivityDataLoopVideo(record("a"), "live_c");
    bool isDone = false;
    videos().showNextVideo([&] { isDone = true; });
    EXPECT_TRUE(isDone);
    EXPECT_FALSE(videos().isActivityVideoHasShown("live_c", 77, url("a")));
    videos().showNextVideo();
    EXPECT_TRUE(videos().isActivityVideoHasShown("live_c", 77, url("a")));
    EXPECT_FALSE(videos().isActivityVideoHasShown("live_show", 77, url("a")));
}

TEST_F(PromoVideoTest, AMarkHoldsForOneEndTimeAndAddress) {
    logIn();
    state().appDebugMode = true;
    for (const char* name : {"live_c", "new_theme"}) videos().setActivityVideoShowTime(name, 77, url("a"));
    EXPECT_TRUE(videos().isActivityVideoHasShown("live_c", 77, url("a")));
    EXPECT_FALSE(videos().isActivityVideoHasShown("live_c", 78, url("a")));
    EXPECT_FALSE(videos().isActivityVideoHasShown("live_c", 77, url("b")));
    EXPECT_FALSE(videos().isActivityVideoHasShown("new_theme", 77, url("a")));
    store("a");
    // For new_theme the mark alone isn't enough: it counts as shown once the file is stored too,
    // unlike live_c, whose mark held without a file.
    EXPECT_TRUE(videos().isActivityVideoHasShown("new_theme", 77, url("a")));
    videos().clearActivityVideoShowTime();
    EXPECT_FALSE(videos().isActivityVideoHasShown("live_c", 77, url("a")));
}

TEST_F(PromoVideoTest, OnlyThePlayersLanguageIsFetchedAndCopiesShowNothing) {
    logIn();
    step("language German");
    videos().setActivityDataLoopVideo(record("").set("videoUrl_german", url("_de")).set("videoUrl_chinese", url("_zh")),
                                      "live_c");
    play(1);
    EXPECT_FALSE(isStored(""));
    videos().runDownloadAllVideoRes();
    play(3);
    EXPECT_TRUE(isStored("") && isStored("_de"));
    EXPECT_FALSE(isStored("_zh"));
    // The German copy goes under the activity's name with _german added and counts as shown from
    // the start, so it is fetched but opens no popup.
    EXPECT_TRUE(videos().isActivityVideoHasShown("live_c_german", 77, url("")));
    EXPECT_TRUE(popups().isFree());
    step("language Chinese");
    play(1);
    EXPECT_TRUE(isStored("_zh"));
}

TEST_F(PromoVideoTest, TheWeeklyCleanupSparesTodaysVideos) {
    struct Beginner : UserGuideControl {
        bool isNewUserTask() const override { return true; }
    };
    logIn();
    play(3);
    app().replace<Beginner>();
    // The wait gives the deletion time to happen before the files are checked.
    const auto cleanUp = [this] {
        videos().cleanup.deleteUselessVideo();
        play(11);
    };
    store("today");
    videos().setActivityDataLoopVideo(record("today"), "live_c");
    videos().showNextVideo();
    EXPECT_FALSE(videos().isActivityVideoHasShown("live_c", 77, url("today")));  // a beginner is shown none
    videos().reset();
    cleanUp();
    EXPECT_TRUE(VideoCleanup::isDeleteVideoTime());  // nothing went, so it tries again

    store("old");
    // This run deletes something and so starts the waiting time. The next run leaves the same file
    // alone until resetDeleteVideoTime() lifts the wait, whereas the earlier run, which found
    // nothing to delete, left the cleanup due.
    cleanUp();
    EXPECT_FALSE(isStored("old"));
    store("old");
    cleanUp();
    EXPECT_TRUE(isStored("old"));
    VideoCleanup::resetDeleteVideoTime();
    cleanUp();
    EXPECT_FALSE(isStored("old"));
    EXPECT_TRUE(isStored("today"));
}

}
