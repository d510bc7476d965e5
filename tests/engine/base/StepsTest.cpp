/*
 * Runs chains of steps in an app that does not draw, and watches them through the recorded words,
 * the report of waiting chains and the captured log. Frames are played by hand to let waits pass.
 * A step that waits for an event hands its continuation to the fixture, so the test decides when,
 * or whether, the chain goes on. The dialog is the owner whose pause or end the chains have to
 * follow.
 */
#include "engine/base/Steps.h"

#include "engine/App.h"
#include "engine/base/Log.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct StepsTest : testing::Test {
    App app{{.draws = false}};
    log::Capture log;
    struct Dialog : Tracked {
        bool paused = false;
        bool isPaused() const override { return paused; }
    };
    std::unique_ptr<Dialog> dialog = std::make_unique<Dialog>();
    std::vector<std::string> calls;
    Once<> next;
    Function<void()> say(std::string word) {
        return [this, word] { calls.push_back(word); };
    }
    // Keeps the continuation instead of calling it: the chain stands at this step until the test
    // calls next() or drops it.
    Function<void(Once<>)> waitForPopup() {
        return [this](Once<> handedOver) { next = std::move(handedOver); };
    }
};

TEST_F(StepsTest, RunOneAfterTheOther) {
    steps(dialog.get(), "lobby entry")
        .then(say("at once"))
        .wait(0.5)
        .then(say("later"))
        .until(waitForPopup(), "popup queue")
        .then(say("done"));
    EXPECT_THAT(calls, ElementsAre("at once"));
    // The first step ran without any frame being played. The report counts from one, so the wait
    // is step 2 of the five.
    EXPECT_EQ(stepsReport(), "lobby entry: 2 of 5, wait\n");
    app.play(0.5);
    EXPECT_THAT(calls, ElementsAre("at once", "later"));
    EXPECT_EQ(stepsReport(), "lobby entry: 4 of 5, popup queue\n");
    next();
    EXPECT_THAT(calls, ElementsAre("at once", "later", "done"));
    EXPECT_EQ(stepsReport(), "");
    // A continuation counts once. The second call moves nothing and leaves a log line under the
    // name of its step.
    next();
    EXPECT_THAT(log.lines(), ElementsAre("popup queue: was called twice"));
    EXPECT_EQ(calls.size(), 3u);
}

TEST_F(StepsTest, StayFlatHoweverMany) {
    int count = 0;
    {
        Steps chain = steps(nullptr);
        for (int i = 0; i < 100'000; ++i)
            chain.until([&count](Once<> next) {
                // Each step finishes from within its own call. If the following step were started
                // from inside next(), 100,000 of them would pile up on the stack.
                ++count;
                next();
            });
    }
    EXPECT_EQ(count, 100'000);
}

TEST_F(StepsTest, PauseAndEndWithTheirOwner) {
    steps(dialog.get()).wait(0.1).then(say("waited")).until(waitForPopup()).then(say("never"));
    dialog->paused = true;
    app.play(1);
    EXPECT_THAT(calls, IsEmpty());
    dialog->paused = false;
    app.play(0.1);
    EXPECT_THAT(calls, ElementsAre("waited"));
    dialog.reset();
    // With the owner gone, calling the continuation and dropping it are both silent. Dropped
    // uncalled while the owner lives, it would be logged, as the last test shows.
    next();
    next = nullptr;
    EXPECT_THAT(calls, ElementsAre("waited"));

    dialog = std::make_unique<Dialog>();
    // The step destroys its own owner, so the owner has to be looked at again before the next
    // step.
    steps(dialog.get()).then([this] { dialog.reset(); }).then(say("never"));
    dialog = std::make_unique<Dialog>();
    // Even a wait of 0 gives way to a later frame, which leaves time to end the owner first.
    steps(dialog.get()).wait(0).then(say("never"));
    dialog.reset();
    app.frame();
    EXPECT_THAT(calls, ElementsAre("waited"));
    EXPECT_EQ(stepsReport(), "");
    EXPECT_THAT(log.lines(), IsEmpty());
}

TEST_F(StepsTest, EndEarly) {
    // A condition that is not met ends the chain quietly, unlike an exception or a lost
    // continuation.
    steps(dialog.get()).onlyIf([] { return true; }).then(say("asked")).onlyIf([] { return false; }).then(say("never"));
    EXPECT_THAT(log.lines(), IsEmpty());
    steps(dialog.get(), "spin").then([] { throw std::runtime_error("no result"); }).then(say("never"));
    // The continuation is destroyed uncalled as the lambda returns. That is logged under the
    // step's name, whereas the exception above is logged under the chain's.
    steps(dialog.get(), "spin").until([](Once<>) {}, "popup").then(say("never"));
    EXPECT_THAT(calls, ElementsAre("asked"));
    EXPECT_THAT(log.lines(), ElementsAre("spin: no result", "popup: was never called"));
    EXPECT_EQ(stepsReport(), "");
}

}
}
