/*
 * Tests delayed and repeated calls, which are known by a name within a group. Each test adds calls
 * that write a word into a shared list, plays the app for some seconds, and compares the words and
 * their order. The group may be a text, an owner whose end cancels its calls, or by default the
 * current scene.
 */
#include "src/Common/TimerCallFunc.h"

#include "engine/base/Log.h"
#include "src/Common/GameScene.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct TimerCallFuncTest : testing::Test {
    App app{{.draws = false}};
    log::Capture log;
    std::vector<std::string> calls;
    std::function<void()> say(std::string word) {
        return [this, word] { calls.push_back(word); };
    }
    // Clears the list first, so the answer holds just the calls of this stretch of time.
    std::vector<std::string> play(double seconds) {
        calls.clear();
        app.play(seconds);
        return calls;
    }
};

TEST_F(TimerCallFuncTest, TheFirstAddOfANameWins) {
    timers().addCallFunc("x", 1, say("first"), "a");
    // The name is still taken in group a, so this is ignored although it would be due sooner. In
    // group b the same name is free.
    timers().addCallFunc("x", 0.1, say("second"), "a");
    timers().addCallFunc("x", 1, say("another group"), "b");
    EXPECT_THAT(play(0.9), IsEmpty());
    EXPECT_THAT(play(0.2), ElementsAre("first", "another group"));
    EXPECT_THAT(play(2), IsEmpty());
}

TEST_F(TimerCallFuncTest, ACallMayAddItselfAgainOrEndItself) {
    // The function refers to itself by reference, so this variable has to live as long as its
    // calls are pending.
    std::function<void()> again = [&] {
        calls.push_back("again");
        timers().addCallFunc("again", 1, again, "a");
    };
    timers().addCallFunc("again", 0, again, "a");
    int left = 3;
    timers().addLoopCallFunc(
        "loop", 1,
        [&] {
            calls.push_back("loop");
            if (--left == 0) timers().clearGroup("b");
        },
        "b");
    EXPECT_THAT(play(0.5), ElementsAre("again"));
    EXPECT_THAT(play(1), ElementsAre("loop", "again"));
    play(3);
    // The loop ran once before, so its third run, at 3 seconds, clears its own group from inside
    // the call. The other one comes at about 2, 3 and 4 seconds.
    EXPECT_EQ(std::ranges::count(calls, "loop"), 2);
    EXPECT_EQ(std::ranges::count(calls, "again"), 3);
}

TEST_F(TimerCallFuncTest, AGroupIsCancelledWhole) {
    timers().addCallFunc("1", 1, say("1"), "a");
    timers().addLoopCallFunc("2", 1, say("2"), "a");
    timers().addCallFunc("1", 1, say("of b"), "b");
    timers().clearGroup("a");
    // Clearing frees the names at once, so 1 can be added again in the same frame.
    timers().addCallFunc("1", 1, say("new"), "a");
    timers().unscheduleFunc("unknown", "a");
    // With no argument this cancels the group of the current scene, not every group, so the calls
    // in a and b stay.
    timers().unscheduleGroup();
    EXPECT_THAT(play(2), ElementsAre("of b", "new"));
}

TEST_F(TimerCallFuncTest, ScenesKeepTheirCallsOwnersTakeThemAlong) {
    timers().addCallFunc("nobody's", 1, say("x"));  // there is no scene yet
    GameScene* lobby = enterScene(std::make_unique<GameScene>("LobbyScene"));
    timers().addCallFunc("default", 1, say("default"));
    timers().addCallFunc("named", 1, say("named"), lobby);
    auto dialog = std::make_unique<Tracked>();
    timers().addCallFunc("dialog", 1, say("dialog"), dialog.get());
    timers().addLoopCallFunc("tagged", 1, say("tagged"), "tag", dialog.get());
    play(0.1);
    enterScene(std::make_unique<GameScene>("PlayScene"));
    dialog.reset();
    // The same name is free again because the scene is another one. Cancelling the group of
    // PlayScene then leaves the call made under LobbyScene, and that one still comes.
    timers().addCallFunc("default", 1, say("cancelled"));
    timers().unscheduleGroup();
    // The call named has gone with the lobby, its owner, and dialog and tagged with the dialog. An
    // owner's end cancels its calls even when the group is a text of its own.
    EXPECT_THAT(play(2), ElementsAre("default"));
    EXPECT_FALSE(timers().pending("tagged", "tag"));
}

TEST_F(TimerCallFuncTest, ALoopThatFailedMayBeStartedAnew) {
    timers().addLoopCallFunc(
        "loop", 1, [] { throw std::runtime_error("no coins"); }, "a");
    play(3);
    EXPECT_TRUE(log.has("no coins"));
    // A name that is taken would make this add do nothing, so the word anew proves that the
    // exception removed the loop.
    timers().addLoopCallFunc("loop", 1, say("anew"), "a");
    EXPECT_THAT(play(1), ElementsAre("anew"));
}

}
}
