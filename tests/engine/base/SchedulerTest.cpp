/*
 * Drives a scheduler by hand: time is just the sum of the seconds passed to advance(), so no clock
 * disturbs the results. The scheduled calls append words to a list, whose order and length the
 * tests then check. Owners are small tracked objects with a pause flag that the scheduler asks
 * for. The last test does without the fixture, as it is about what happens while calls are
 * destroyed.
 */
#include "engine/base/Scheduler.h"

#include "engine/base/Log.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct Pausable : Tracked {
    bool paused = false;
    bool isPaused() const override { return paused; }
};

struct SchedulerTest : testing::Test {
    Scheduler scheduler;
    std::vector<std::string> calls;
    Function<void()> say(std::string word) {
        return [this, word] { calls.push_back(word); };
    }
    void frames(int count, double seconds = 1.0 / 60) {
        while (count--) scheduler.advance(seconds);
    }
};

TEST_F(SchedulerTest, CallsByTimeThenAsAdded) {
    scheduler.once(0.05, say("late"));
    scheduler.once(0.02, say("first"));
    scheduler.once(0.02, say("second"));
    // A delay of 0 means the next frame. What a running call adds with 0 waits for the frame
    // after, or a call that schedules itself again would keep advance() from returning.
    scheduler.once(0, [this] {
        say("now")();
        scheduler.once(0, say("next frame"));
    });
    // One long frame covers the delays 0, 0.02 and 0.05. They run by due time although "late" was
    // added first, and the two at 0.02 keep the order in which they were added.
    frames(1, 0.1);
    EXPECT_THAT(calls, ElementsAre("now", "first", "second", "late"));
    frames(1);
    EXPECT_EQ(calls.back(), "next frame");
}

TEST_F(SchedulerTest, SixtyFramesAreOneSecond) {
    scheduler.once(1, say("once"));
    scheduler.every(0.5, say("every"));
    // 29 frames are 0.483 seconds, the 30th makes 0.5. A sixtieth has no exact binary form, so
    // rounding in the sum must not push a call into the next frame.
    frames(29);
    EXPECT_THAT(calls, IsEmpty());
    frames(1);
    EXPECT_THAT(calls, ElementsAre("every"));
    frames(30);
    EXPECT_THAT(calls, ElementsAre("every", "once", "every"));
}

TEST_F(SchedulerTest, RepeatsInItsRhythmAndAtMostOnceAFrame) {
    scheduler.every(0.1, say("x"));
    frames(100, 0.03);  // three seconds
    // 100 frames of 0.03 seconds hold 30 periods of 0.1; rounding may shift one across the end.
    EXPECT_NEAR(static_cast<double>(calls.size()), 30, 1);
    calls.clear();
    scheduler.every(0, say("frame"));
    frames(3, 0.0001);
    EXPECT_THAT(calls, ElementsAre("frame", "frame", "frame"));
    calls.clear();
    frames(1, 1);
    // The second that passes holds ten periods of "x", yet it runs once, as does "frame": missed
    // periods are not made up for.
    EXPECT_EQ(calls.size(), 2u);
}

TEST_F(SchedulerTest, StandsStillWithItsPausedOwnerAndGoesWithIt) {
    auto owner = std::make_unique<Pausable>();
    scheduler.once(owner.get(), 0.1, say("owned"));
    scheduler.every(owner.get(), 0.1, say("repeated"));
    scheduler.once(0.3, say("free"));
    frames(1, 0.05);
    owner->paused = true;
    frames(5, 0.05);
    // The owned calls have used 0.05 of their 0.1 seconds when the pause begins. The free call
    // reaches 0.3 meanwhile; afterwards one more frame of 0.05 is enough for the other two.
    EXPECT_THAT(calls, ElementsAre("free"));
    owner->paused = false;
    frames(1, 0.05);
    EXPECT_THAT(calls, ElementsAre("free", "owned", "repeated"));

    // The owner ends or pauses in the very frame in which both are due.
    const auto owned = scheduler.once(owner.get(), 0.05, say("too late"));
    // Due at 0, this runs before the call due at 0.05, though both fall into the same frame of
    // 0.1. The owner must therefore be asked for right before a call, not once at the start of the
    // frame.
    scheduler.once(0, [&] { owner.reset(); });
    frames(3, 0.1);
    EXPECT_EQ(calls.size(), 3u);
    EXPECT_FALSE(scheduler.pending(owned));
}

TEST_F(SchedulerTest, ACallMayCancelAnyIncludingItself) {
    Scheduler::Id itself = 0, other = 0;
    itself = scheduler.every(0, [&] {
        say("itself")();
        // The closure goes on reading its captures after it has cancelled itself, so it has to
        // stay alive until it returns.
        scheduler.cancel(itself);
        scheduler.cancel(other);
        for (int i = 0; i < 100; ++i) scheduler.once(1, [] {});  // the list moves under the running call
    });
    other = scheduler.once(0, say("other"));
    EXPECT_TRUE(scheduler.pending(other));
    frames(3);
    EXPECT_THAT(calls, ElementsAre("itself"));
    EXPECT_FALSE(scheduler.pending(itself) || scheduler.pending(other) || scheduler.pending(0));
}

TEST_F(SchedulerTest, OneThatThrowsIsReportedOnceAndGivenUp) {
    const log::Capture log;
    scheduler.every(0, [] { throw std::runtime_error("no coins"); });
    scheduler.every(0, say("goes on"));
    frames(3);
    EXPECT_THAT(log.lines(), ElementsAre("scheduled call: no coins"));
    EXPECT_EQ(calls.size(), 3u);
}

TEST(Scheduler, EndsWithCallsThatStillWantSomethingOfIt) {
    // Its destructor schedules and cancels, so it calls back into the scheduler at the moment when
    // a closure that holds it is destroyed.
    struct Farewell {
        Scheduler& scheduler;
        ~Farewell() {
            scheduler.cancel(scheduler.once(1, [] {}));
            scheduler.once(1, [] {});
        }
    };
    Scheduler scheduler;
    scheduler.once(1, [held = std::make_unique<Farewell>(scheduler)] {});
    // Here the closure dies inside of cancel(); the one above lives until the scheduler itself is
    // destroyed. Neither moment may find the list of calls half changed.
    scheduler.cancel(scheduler.once(1, [held = std::make_unique<Farewell>(scheduler)] {}));
}

}
}
