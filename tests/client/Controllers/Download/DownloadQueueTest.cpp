/*
 * Checks in which order packages are fetched, without any transfer. A test asks the queue for
 * packages, takes the turns it hands out and reports how each transfer ended. Nothing starts by
 * itself: after an end or a new request, takeNext has to be called again before a package that now
 * may run gets its turn. The fixture keeps the turns that run, because the queue wants the turn
 * itself back and not the key. How type, key and language lead to a priority is checked apart from
 * that, in a table.
 */
#include "src/Controllers/Download/DownloadQueue.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using namespace DOWNLOAD_TYPE;
using enum DOWNLOAD_PRIORITY;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(DownloadPriority, ComesFromTypeKeyAndLanguage) {
    constexpr DOWNLOAD_PRIORITY kLanguage = DOWNLOAD_PRIORITY::LANGUAGE;
    // The number beside the priority is the order within it, and the smaller one goes first. The
    // last rows show that a language suffix alone does not decide: the Chinese fonts and the
    // German user guide are HIGH, while lobby_german goes to the priority for languages.
    const struct {
        Package package;
        std::string language;
        PRIORITY_DATA expected;
    } cases[] = {
        {{THEME, 311}, "", {HIGH, 1}},
        {{SYSTEM, "wheel"}, "", {HIGH, 1}},
        {{DYNAMIC, "wheel"}, "", {NORMAL, 20}},
        {{THEMELOADING, 122}, "", {NORMAL, 1}},
        {{THEMELOADING, "122"}, "", {NORMAL, 1}},
        {{THEMELOADING, 123}, "", {NORMAL, 5}},
        {{SYSTEM, "lobby"}, "", {NORMAL, 2}},
        {{SYSTEM, "badge"}, "", {NORMAL, 21}},
        {{THEME_ICON_SPINE, 311}, "", {NORMAL, 9}},
        {{THEME_ICON_BIG_SPINE, 311}, "", {NORMAL, 35}},
        {{LOADINGVIEW, "12"}, "", {NORMAL, 37}},
        {{C_21100, "f0"}, "", {NORMAL, 38}},
        {{SYSTEM, "commonfonts_chinese"}, "Chinese", {HIGH, 1}},
        {{SYSTEM, "userguide_gm_german"}, "German", {HIGH, 1}},
        {{SYSTEM, "lobby_german"}, "German", {kLanguage, 1}},
    };
    for (const auto& each : cases)
        EXPECT_EQ(initDownloadPriority(each.package, {.language = each.language}), each.expected)
            << getUniqueName(each.package);
}

struct DownloadQueueTest : testing::Test {
    DownloadQueue queue;
    std::vector<DownloadQueue::Turn> running;

    // The priority is given outright here, so the rules of the table above play no part in the
    // queue's tests.
    void ask(const std::string& key, DOWNLOAD_PRIORITY priority, int order = 1) {
        queue.request({SYSTEM, key}, {priority, order});
    }
    /// The keys of those that start now.
    std::vector<std::string> next() {
        std::vector<std::string> keys;
        for (const auto& turn : queue.takeNext()) {
            keys.push_back(turn.package.key);
            running.push_back(turn);
        }
        return keys;
    }
    // The key must be one that next() has returned and that has not ended since.
    DownloadQueue::Turn end(const std::string& key) {
        const auto turn = std::ranges::find(running, key, [](const auto& each) { return each.package.key; });
        // Copied before the erase, which invalidates the iterator.
        const DownloadQueue::Turn ended = *turn;
        running.erase(turn);
        return ended;
    }
};

TEST_F(DownloadQueueTest, ServesOnePriorityAtATime) {
    for (const char* key : {"a", "b", "c"}) ask(key, NORMAL, 2);
    EXPECT_THAT(next(), ElementsAre("a", "b", "c"));
    ask("later", PRELOAD);
    ask("d", NORMAL, 2);
    ask("first", NORMAL, 0);
    ask("urgent", HIGH);
    // The urgent one starts beside the three that load already, but "first" and "d" are held back
    // until it has ended.
    EXPECT_THAT(next(), ElementsAre("urgent"));
    queue.succeeded(end("a"));
    EXPECT_THAT(next(), IsEmpty()) << "while the urgent one loads";
    queue.succeeded(end("urgent"));
    // "b" and "c" still load, so two places of the five are taken. Order 0 goes before order 2,
    // although "first" was asked for later.
    EXPECT_THAT(next(), ElementsAre("first", "d"));
    for (const char* key : {"b", "c", "first", "d"}) queue.succeeded(end(key));
    EXPECT_THAT(next(), ElementsAre("later"));
}

TEST_F(DownloadQueueTest, StartsFiveAtOnceOneAfterTheOther) {
    for (const char* key : {"1", "2", "3", "4", "5", "6", "7"}) ask(key, NORMAL);
    const auto turns = queue.takeNext();
    ASSERT_EQ(turns.size(), 5u);
    // The starts are spread by a tenth of a second for each place: 0.1 for the first, 0.5 for the
    // fifth.
    EXPECT_DOUBLE_EQ(turns[0].delay, 0.1);
    EXPECT_DOUBLE_EQ(turns[4].delay, 0.5);
    EXPECT_THAT(next(), IsEmpty());
    queue.succeeded(turns[2]);
    EXPECT_THAT(next(), ElementsAre("6"));
}

TEST_F(DownloadQueueTest, TriesTwiceAndTheSecondTimeBehindTheOthers) {
    ask("broken", NORMAL);
    ask("good", NORMAL);
    ask("urgent", HIGH);
    next();
    EXPECT_TRUE(queue.needRetryErrorRes(end("urgent")));
    // The urgent one has failed once and lost its lead: two NORMAL packages that have not been
    // tried yet go before it.
    EXPECT_THAT(next(), ElementsAre("broken", "good"));
    const DownloadQueue::Turn first = end("broken");
    EXPECT_TRUE(queue.needRetryErrorRes(first));
    // A second try waits until the first tries are through, and "good" still loads.
    EXPECT_THAT(next(), IsEmpty());
    queue.succeeded(end("good"));
    EXPECT_THAT(next(), ElementsAre("urgent", "broken"));
    // "broken" runs again under a new turn. The old turn must not use up the try that is now under
    // way.
    EXPECT_FALSE(queue.needRetryErrorRes(first)) << "that turn is over";
    EXPECT_FALSE(queue.needRetryErrorRes(end("broken")));
    EXPECT_FALSE(queue.isActive({SYSTEM, "broken"}));

    ask("broken", NORMAL);
    queue.succeeded(end("urgent"));
    EXPECT_THAT(next(), ElementsAre("broken"));
    EXPECT_TRUE(queue.needRetryErrorRes(end("broken"))) << "a new request has its two tries again";
}

TEST_F(DownloadQueueTest, WhatWaitsToBePreloadedMovesUp) {
    ask("language", DOWNLOAD_PRIORITY::LANGUAGE);
    ask("ahead", PRELOAD);
    ask("ahead", NORMAL);
    ask("language", HIGH);
    EXPECT_THAT(next(), ElementsAre("ahead")) << "a language keeps its place";
    // A package that loads is not queued a second time, whatever the priority of the new request.
    ask("ahead", HIGH);
    EXPECT_THAT(next(), IsEmpty()) << "it loads already";
    queue.succeeded(end("ahead"));
    ask("ahead", HIGH);
    EXPECT_THAT(next(), ElementsAre("language")) << "it was fetched in this run";
    queue.resetResDownloadState({SYSTEM, "ahead"});
    ask("ahead", HIGH);
    EXPECT_THAT(next(), ElementsAre("ahead"));
}

TEST_F(DownloadQueueTest, WhatWasDroppedCanBeAskedForAgain) {
    ask("loads", HIGH);
    next();
    ask("waits", NORMAL);
    ask("wheel_german", NORMAL);
    ask("lobby_german", DOWNLOAD_PRIORITY::LANGUAGE);
    EXPECT_FALSE(queue.checkAllDownloadFinish());
    // Two of the waiting keys end in _german, one asked for as an ordinary package and one as a
    // language. Whatever these two calls left in the queue would start below, once "loads" has
    // ended.
    queue.dropLanguage("German");
    queue.dropAll();
    queue.succeeded(end("loads"));
    EXPECT_THAT(next(), IsEmpty());
    EXPECT_TRUE(queue.checkAllDownloadFinish());
    ask("waits", NORMAL);
    ask("lobby_german", DOWNLOAD_PRIORITY::LANGUAGE);
    EXPECT_THAT(next(), ElementsAre("waits"));
    queue.succeeded(end("waits"));
    EXPECT_TRUE(queue.checkAllDownloadFinish()) << "languages hold nobody up";
    EXPECT_THAT(next(), ElementsAre("lobby_german"));
}

}
}
