/*
 * The opening and closing motions of windows are played in frames of a hundredth of a second, and
 * the time at which something first happens is noted by name. A test starts a motion with note()
 * as its callback, lets watch() play it, and compares the times through expectAt(). All three
 * share `when`, which keeps the first time of each event, so it must be cleared before another
 * window is watched. The later tests cover the target of a shrinking window, a second close, and
 * the shield against touches.
 */
#include "src/UI/DialogMotion.h"

#include "src/UI/Dialog.h"
#include "tests/client/UI/GameFixture.h"

#include <map>

namespace ravo {
namespace {

class DialogMotionTest : public GameFixture {
protected:
    /// Plays hundredths of a second, and tells what happened when.
    void watch(const NodeHandle& window, double seconds) {
        // Times count from the start of each watch, not from the start of the test.
        passed = 0;
        // Counting in whole frames keeps rounding errors from adding up. The product is rounded,
        // as 100 times a fraction may end just below the whole number.
        for (int i = 1; i <= std::lround(seconds * 100); ++i) {
            app.frame(0.01);
            passed = i / 100.0;
            // The handle turns empty when the node is destroyed, which may happen in the frame
            // just played, so it is checked before the window is read. emplace() leaves an
            // existing entry alone, so the first time stays.
            if (!window) {
                when.emplace("removed", passed);
                continue;
            }
            largest = std::max(largest, window->scale().x);
            if (window->opacity() == 255) when.emplace("opaque", passed);
            if (window->opacity() == 0) when.emplace("faded", passed);
            if (window->scale().x < 0.001f) when.emplace("shrunk", passed);
        }
    }
    Once<> note(std::string name) {
        // Callbacks run inside a frame, while `passed` still holds the end of the one before. The
        // added hundredth makes their times agree with those noted after the frame. The name is
        // copied, as the callback outlives this call.
        return [this, name] { when.emplace(name, passed + 0.01); };
    }
    /// A frame runs what is due until its end.
    void expectAt(const std::string& event, double seconds, const char* what) {
        // A negative time means that the event must not happen. An event that is absent counts as
        // -1 and so misses each real time. The tolerance is one frame and a little for rounding.
        if (seconds < 0)
            EXPECT_FALSE(when.contains(event)) << what << ": " << event;
        else
            EXPECT_NEAR(when.contains(event) ? when[event] : -1, seconds, 0.0101) << what << ": " << event;
    }

    double passed = 0;
    // watch() only raises it, so a test resets it between windows.
    float largest = 0;
    std::map<std::string, double> when;
};

constexpr double kNever = -1;

TEST_F(DialogMotionTest, WindowsOpen) {
    // The times include the delay: with 1 second of it the small window is opaque at 1.24 and open
    // at 1.48. It overshoots in proportion to its scale, to about 0.5 * 1.09. popWin_5 keeps the
    // scale it finds.
    struct {
        const char* name;
        float (*motion)(Node*, PopWin);
        PopWin options;
        float startScale, startOpacity;
        double opaque, opened;
        float largest, scale;
    } cases[] = {
        {"popWin", popWin, {}, 0.1f, 0, 0.25, 0.49, 1.09f, 1},
        {"popWin_4", popWin_4, {.duration = 0.36f}, 0.1f, 0, 0.298, 0.586, 1.09f, 1},
        {"popWin_4, small", popWin_4, {.delay = 1, .scale = 0.5f}, 0.1f, 0, 1.24, 1.48, 0.54f, 0.5f},
        {"popWin_6", popWin_6, {}, 0.1f, 255, 0.01, 0.49, 1.09f, 1},
        {"popWin_3", popWin_3, {}, 0.8f, 0, 0.31, 0.41, 1.1f, 1},
        {"popWin_5", popWin_5, {.duration = 0.5f, .is_in = true}, 0.8f, 125, 0.81, 0.81, 0.8f, 0.8f},
    };
    for (auto& each : cases) {
        Node* window = box({100, 100});
        // The window starts hidden and at another scale, so a motion has to show it and set its
        // first scale itself, before a frame is played.
        window->setScale(0.8f);
        window->setVisible(false);
        when.clear(), largest = 0;
        each.options.callback = note("opened");
        // The answer is 0.4 whatever delay or duration is given.
        EXPECT_FLOAT_EQ(each.motion(window, std::move(each.options)), 0.4f) << each.name;
        EXPECT_TRUE(window->visible()) << each.name;
        EXPECT_FLOAT_EQ(window->scale().x, each.startScale) << each.name;
        EXPECT_EQ(window->opacity(), each.startOpacity) << each.name;
        watch(window, 2);
        expectAt("opaque", each.opaque, each.name);
        expectAt("opened", each.opened, each.name);
        EXPECT_NEAR(largest, each.largest, 0.005) << each.name;
        EXPECT_FLOAT_EQ(window->scale().x, each.scale) << each.name;
    }
}

TEST_F(DialogMotionTest, WindowsClose) {
    // The window goes 0.1 after the callback, but not before its motion ends. A callback at 1
    // removes it at 1.1; one at 0.1 leaves it until 0.41, and it is gone before a frame could show
    // it shrunk. Double `speed` takes twice as long: 0.3 becomes 0.6, and 0.4 becomes 0.8.
    struct {
        const char* name;
        float (*motion)(Node*, PopExit);
        PopExit options;
        float answer;
        double faded, shrunk, callback, removed;
    } cases[] = {
        {"popExitWin", popExitWin, {}, 0.41f, 0.31, 0.41, 0.41, 0.51},
        {"a late callback", popExitWin, {.callDelay = 1}, 0.41f, 0.31, 0.41, 1, 1.1},
        {"an early one", popExitWin, {.callDelay = 0.1f}, 0.41f, 0.31, kNever, 0.1, 0.41},
        {"slower", popExitWin, {.speed = 2}, 0.81f, 0.61, 0.81, 0.81, 0.91},
        {"popExitWin_3", popExitWin_3, {}, 0.21f, 0.21, kNever, 0.41, 0.51},
        {"popExitEase", popExitEase, {}, 0.51f, kNever, 0.41, 0.41, 0.51},
        {"fadeoutWin", fadeoutWin, {}, 0.21f, 0.21, kNever, 0.21, 0.31},
    };
    for (auto& each : cases) {
        Node* window = box({100, 100});
        when.clear();
        each.options.callback = note("callback");
        each.options.isRemoveSelf = true;
        EXPECT_FLOAT_EQ(each.motion(window, std::move(each.options)), each.answer) << each.name;
        watch(window, 1.5);
        expectAt("faded", each.faded, each.name);
        expectAt("shrunk", each.shrunk, each.name);
        expectAt("callback", each.callback, each.name);
        expectAt("removed", each.removed, each.name);
    }
}

TEST_F(DialogMotionTest, AWindowShrinksIntoItsTargetWhereverThatStands) {
    Node *frame = box({10, 10}, {100, 50}), *bar = box({10, 10}, {900, 600});
    // The parents differ in place and scale, so the target's position has to be converted through
    // the world. Copying its numbers would lead elsewhere.
    frame->setScale(0.5f), bar->setScale(2);
    Node *window = frame->addChild(Node::create()), *icon = bar->addChild(Node::create());
    window->setPosition({300, 200}), icon->setPosition({-20, 5});
    popExitEase(window, {.targetNode = icon});
    // Longer than the motion takes. The window isn't told to remove itself, so it can still be
    // measured.
    app.play(0.6);
    EXPECT_NEAR((window->worldPoint() - icon->worldPoint()).length(), 0, 0.01);
}

TEST_F(DialogMotionTest, ADialogClosesOnce) {
    Dialog* dialog = scene()->addChild(std::make_unique<Dialog>());
    dialog->node().addChild(Node::create())->setName("root");
    // The dialog is already in the scene, so it is taken off the count.
    const size_t others = scene()->children().size() - 1;
    EXPECT_FLOAT_EQ(closeDialog(dialog, popExitWin, {note("gone"), note("later")}), 0.41f);
    // A close while another is under way answers 0 and drops its callbacks. The first one goes on
    // undisturbed.
    EXPECT_EQ(closeDialog(dialog, popExitWin, {note("twice"), note("twice")}), 0);
    EXPECT_TRUE(dialog->not_on_destory_hideAction);
    watch(dialog, 1);
    expectAt("removed", 0.41, "the dialog");
    expectAt("gone", 0.41, "its callback");
    expectAt("later", 0.51, "after the removal");
    expectAt("twice", kNever, "a second close");
    EXPECT_EQ(scene()->children().size(), others);
    EXPECT_TRUE(log.lines().empty());
}

TEST_F(DialogMotionTest, AShieldedWindowKeepsTouchesToItselfUntilItCloses) {
    int behind = 0;
    Node* ground = box({1280, 720}, {});
    // The count is also the answer: a number above zero means that the listener takes the touch.
    addTouchListener(*ground, {.began = [&](const Touch&) { return ++behind; }});
    Node* window = box({10, 10})->addChild(Node::create());
    // Lets time pass, taps on the window's place, and tells how many touches got through to the
    // ground since the last call.
    const auto touches = [&](double after) {
        app.play(after);
        tap({10, 10});
        return std::exchange(behind, 0);
    };
    popWin_2(window);
    EXPECT_EQ(touches(0.5), 0);
    popExitWin_2(window);
    // popExitWin_2 lifts the shield as soon as it starts.
    EXPECT_EQ(touches(0), 1);
    popWin_2(window);
    fadeoutWin(window);
    // fadeoutWin keeps it up while the window fades: still there at 0.28, gone at 0.33.
    EXPECT_EQ(touches(0.28), 0);
    EXPECT_EQ(touches(0.05), 1);
}

}
}
