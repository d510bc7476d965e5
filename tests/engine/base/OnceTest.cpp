/*
 * Checks that a Once runs its function a single time and that the log hears of a second call or of
 * none at all. Moving hands the duty on and leaves an empty one behind; drop, the end of the owner
 * or an exception under way lifts it silently. The fixture counts by the argument passed, so the
 * sum shows which calls got through.
 */
#include "engine/base/Once.h"

#include "engine/base/Log.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct OnceTest : testing::Test {
    log::Capture log;
    std::unique_ptr<Tracked> owner = std::make_unique<Tracked>();
    int calls = 0;
    // Without an owner the continuation answers for itself until it is called or dropped.
    Once<int> counting(Owner of = {}) {
        return {of, [this](int by) { calls += by; }, "popup"};
    }
};

TEST_F(OnceTest, RunsOnceAndReportsTheSecondCall) {
    Once<int> next = counting();
    const Once<int> moved = std::move(next);
    moved(2);
    EXPECT_THAT(log.lines(), IsEmpty());
    moved(3);
    next(3);  // empty since it was moved away
    EXPECT_EQ(calls, 2);
    EXPECT_THAT(log.lines(), ElementsAre("popup: was called twice"));
}

TEST_F(OnceTest, ReportsOneThatNobodyCalled) {
    // The unused result dies at once, which gives the first report; the assignment below gives the
    // second by replacing one that still waited.
    counting();
    Once<int> replaced = counting();
    replaced = counting();
    EXPECT_THAT(log.lines(), ElementsAre("popup: was never called", "popup: was never called"));
    replaced.drop();
}

TEST_F(OnceTest, GivesUpWithItThoseThatItWouldHaveCalled) {
    // The inner one lives inside the outer function, so dropping the outer destroys it uncalled.
    // That must not be reported either.
    Once<> outer([inner = counting()] { inner(1); });
    outer.drop();
    EXPECT_THAT(log.lines(), IsEmpty());
    {
        const Once<> unnamed([this] { ++calls; });
    }
    // One made without a name is reported with the function it was made in.
    EXPECT_THAT(log.lines(), ElementsAre(testing::HasSubstr("OnceTest_GivesUpWithIt")));
}

TEST_F(OnceTest, FallsSilentWithItsOwner) {
    {
        const Once<int> called = counting(owner.get()), twice = counting(owner.get()), never = counting(owner.get());
        twice(1);
        owner.reset();
        // The owner is gone, so this does not run; the sum stays at 1 from the call before the
        // reset.
        called(1);
        twice(1);
    }
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(log.lines(), IsEmpty());
}

TEST_F(OnceTest, AnExceptionOnItsWayIsReportInstead) {
    guard("tap", [this] {
        const Once<int> next = counting();
        // The continuation is destroyed while the exception passes, so the log should name the
        // cause and not add "was never called".
        throw std::runtime_error("no such theme");
    });
    EXPECT_THAT(log.lines(), ElementsAre("tap: no such theme"));
}

TEST_F(OnceTest, SharedCopiesAreOneContinuation) {
    {
        const std::function<void(int)> first = counting().share(), second = first;
        // Both copies share one state: the call through the second uses up the first.
        second(1);
        first(1);
        const std::function<void(int)> never = counting().share();
    }
    EXPECT_EQ(calls, 1);
    EXPECT_THAT(log.lines(), ElementsAre("popup: was called twice", "popup: was never called"));
    EXPECT_FALSE(Once<>().share());
}

TEST_F(OnceTest, MayHoldAnotherAndDestroyItselfWhileItRuns) {
    auto holder = std::make_unique<Once<>>();
    *holder = Once<>([&holder, inner = counting()] {
        // This destroys the Once whose function is running. The function and the inner
        // continuation it holds must survive until it returns, or the next line would use freed
        // memory.
        holder.reset();
        inner(5);
    });
    (*holder)();
    EXPECT_EQ(calls, 5);
    EXPECT_THAT(log.lines(), IsEmpty());
}

}
}
