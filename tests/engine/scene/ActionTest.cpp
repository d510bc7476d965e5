/*
 * Runs actions on nodes of a scene and checks when their steps happen and where the nodes end up.
 * Steps made by mark() write letters into a shared log, and frames() turns that log into a string
 * with a bar after each frame, so an expected string is a timetable. Most of the cases turn on
 * time: what is left over goes to the next step, steps without length must not hang a loop, and
 * anything started inside a frame waits for the next one. The rest checks values: end positions,
 * curves, images and progress.
 */
#include "engine/scene/Action.h"

#include "engine/base/Log.h"
#include "engine/base/Once.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "tests/engine/scene/SceneFixture.h"

#include <SDL_image.h>

namespace ravo {
namespace {

using namespace action;

class ActionTest : public SceneFixture {
protected:
    /// A step that writes one letter.
    Action mark(char letter) {
        // A call has no length, so the letter appears in the frame in which the step is reached.
        return call([this, letter] { log += letter; });
    }
    /// The log after each of these frames, with a "|" between.
    std::string frames(std::initializer_list<double> lengths) {
        // Letters before a bar were written during that frame; "a||" means the second frame wrote
        // nothing.
        for (const double each : lengths) app.frame(each), log += '|';
        // Empties the log as it returns it, so the next call shows only what is new.
        return std::exchange(log, {});
    }

    NodeHandle node = layer().addChild(Node::create());
    std::string log;
};

// The frames end at 0.02, 0.07 and 0.17 s. The wait ends at 0.03, which leaves 0.04 s for the move
// in the second frame. The move ends at 0.13, and the 0.04 s after that are enough for the last
// wait, so b and c share a frame.
TEST_F(ActionTest, TimeLeftOverGoesToTheNextStep) {
    node->run(sequence(wait(0.03f), mark('a'), moveBy(0.1f, {100, 0}), mark('b'), wait(0.02f), mark('c')));
    EXPECT_EQ(frames({0.02}), "|");
    EXPECT_EQ(frames({0.05}), "a|");
    EXPECT_NEAR(node->position().x, 40, 1e-3);  // 0.04 s of the move have passed
    EXPECT_EQ(frames({0.1}), "bc|");
    EXPECT_EQ(node->position(), Vec2(100, 0));
    EXPECT_EQ(node->actionCount(), 0);
}

// A wait of 0 gives up the rest of the frame in which it begins, while a negative or NaN length
// takes no time at all. In the second case the first frame ends the first wait, the second frame
// ends the other and writes a, and the third writes b.
TEST_F(ActionTest, WaitsOfNothingAndLess) {
    struct {
        const char* what;
        Action action;
        const char* frames;
    } cases[] = {
        {"0 is the next frame", sequence(wait(0), mark('a')), "a|||"},
        {"each of them", sequence(wait(0), wait(0), mark('a'), wait(0), mark('b')), "|a|b|"},
        {"reached in a frame", sequence(mark('a'), wait(0), mark('b')), "a|b||"},
        {"less ends at once", sequence(wait(-1), mark('a'), wait(-0.5f), mark('b')), "ab|||"},
        {"so does a move", sequence(moveTo(-1, {}), moveBy(NAN, {}), mark('a'), wait(0.02f), mark('b')), "a|b||"},
        {"nothing to do", sequence(sequence({}), spawn({}), repeat(mark('x'), 0), mark('a')), "a|||"},
    };
    // Not const, because run() takes the action over by move.
    for (auto& each : cases) {
        node->run(std::move(each.action));
        EXPECT_EQ(frames({0.01, 0.01, 0.01}), each.frames) << each.what;
    }
}

// Both letters fall due exactly at the end of a play(), so a sum of frame lengths that rounds a
// hair short must still count as arrived.
TEST_F(ActionTest, SixtyFramesAreASecond) {
    node->run(sequence(wait(0.5f), mark('a'), wait(0.5f), mark('b')));
    app.play(0.5);
    EXPECT_EQ(log, "a");
    app.play(0.5);
    EXPECT_EQ(log, "ab");
}

// A new round starts with the time the last one left over. Rounds of 0.02 s end at 0.02, 0.04 and
// 0.06, so the frame up to 0.05 writes two letters and the next one the third. Starting from zero
// in each frame would lose time.
TEST_F(ActionTest, RepetitionsKeepTheTime) {
    node->run(sequence(repeat(sequence(wait(0.02f), mark('a')), 3), mark('b')));
    EXPECT_EQ(frames({0.05, 0.05}), "aa|ab|");
    node->run(forever(sequence(wait(0.03f), mark('a'))));
    EXPECT_EQ(frames({0.02, 0.02, 0.05, 0.03}), "|a|aa|a|");
}

// A round that uses up no time would repeat without end inside one frame, so the loop has to stop
// after one round and go on in the next frame. A move of 1e-12 s counts as such a round too: taken
// off 0.1 s, it may vanish in rounding.
TEST_F(ActionTest, ALoopWithoutALengthRunsOnceAFrame) {
    struct {
        const char* what;
        Action action;
    } cases[] = {
        {"a call", forever(mark('a'))},
        {"a group", forever(sequence(wait(-1), mark('a'), moveTo(0, {5, 5})))},
        {"a wait for the next frame", forever(sequence(wait(0), mark('a')))},
        {"lost in rounding", forever(sequence(moveBy(1e-12f, {1, 0}), mark('a')))},
        {"a loop in a loop", forever(repeat(repeat(mark('a'), 1), 1))},
    };
    for (auto& each : cases) {
        // The shared tag makes each loop replace the one before it; otherwise the letters of
        // earlier cases would pile up.
        node->run(std::move(each.action), 7);
        EXPECT_EQ(frames({0.1, 0.1, 0.1}), "a|a|a|") << each.what;
    }
}

// Within a frame the branches run in the order listed, not by due time: a is due at 0.02 and b at
// 0, yet a comes first. The group ends at 0.05 with its longest branch, and the 0.01 s left in the
// second frame carry through c to d.
TEST_F(ActionTest, TogetherLastsAsLongAsTheLongest) {
    node->run(
        sequence(spawn(sequence(wait(0.02f), mark('a')), wait(0.05f), mark('b')), mark('c'), wait(0.01f), mark('d')));
    EXPECT_EQ(frames({0.03, 0.03}), "ab|cd|");
}

// Even a node whose turn is still to come in this frame must not start early, or the result would
// depend on the order of the nodes.
TEST_F(ActionTest, StartedInACallbackBeginsInTheNextFrame) {
    Node* other = layer().addChild(Node::create());  // its actions come later in the frame
    const auto start = [&] {
        node->run(mark('a'));
        other->run(mark('b'));
    };
    node->run(call(start));
    EXPECT_EQ(frames({0.01, 0.01}), "|ab|");
    // Posted calls run ahead of the actions in a frame, and what they start still waits for the
    // next one.
    app.post(start);
    EXPECT_EQ(frames({0.01, 0.01}), "|ab|");
}

// A second action with tag 5 replaces the first, so a is never written. Stopping tag 6 removes c,
// and the action without a tag is touched by neither.
TEST_F(ActionTest, ATagFindsStopsAndReplaces) {
    node->run(sequence(wait(0.01f), mark('a')), 5);
    node->run(sequence(wait(0.01f), mark('b')), 5);
    node->run(sequence(wait(0.01f), mark('c')), 6);
    node->run(sequence(wait(0.01f), mark('d')));
    EXPECT_TRUE(node->hasAction(5));
    node->stopAction(6);
    EXPECT_FALSE(node->hasAction(6));
    EXPECT_EQ(frames({0.02}), "bd|");

    // The running sequence is replaced from within its own call. Its a must not follow, and the
    // new b begins one frame later.
    node->run(sequence(call([&] { node->run(mark('b'), 5); }), mark('a')), 5);  // replaces itself
    EXPECT_EQ(frames({0.01, 0.01, 0.01}), "|b||");
}

TEST_F(ActionTest, PauseHoldsOneNode) {
    Node* child = node->addChild(Node::create());
    child->run(forever(mark('c')));
    // The pause takes hold between two steps of the same sequence: a is due in that frame but is
    // written only after resume(). The child is not paused with its parent.
    node->run(sequence(call([&] { node->pause(); }), mark('a')));
    EXPECT_EQ(frames({0.01, 0.01}), "c|c|");
    node->resume();
    EXPECT_EQ(frames({0.01}), "ca|");
}

// Steps behind removeSelf() still run as long as they need no further frame, so a and n appear.
// The wait for the next frame never ends, which drops y, and z, another action of the same node,
// no longer gets its turn.
TEST_F(ActionTest, DiesWithItsNodeButForTheStepsBehindItsRemoval) {
    Once<> next([this] { log += 'n'; });
    node->run(forever(mark('x')));
    node->run(sequence(removeSelf(), mark('a'), call(std::move(next)), sequence(wait(0), mark('y'))));
    node->run(mark('z'));
    EXPECT_EQ(frames({0.01, 0.01}), "xan||");
    // The handle empties itself when the node is gone, so it can be asked without touching freed
    // memory.
    EXPECT_FALSE(node);

    node = layer().addChild(Node::create());
    // Removal from inside a plain call is stricter than removeSelf(): the z right behind it does
    // not run.
    node->run(sequence(call([&] { node->removeFromParent(); }), mark('z')));
    EXPECT_EQ(frames({0.01, 0.01}), "||");
}

TEST_F(ActionTest, AFaultInACallEndsNothingElse) {
    // Lookup of a name before :: passes over variables, so this finds the namespace although the
    // fixture has a member called log.
    log::Capture quiet;
    int calls = 0;
    const auto fail = [&] { ++calls, throw std::runtime_error("lost my coins"); };
    node->run(forever(sequence(call(fail), mark('a'))));
    node->run(tween(1, [&](Node&, float) { fail(); }));
    node->setUpdate([&](double) { fail(); });
    EXPECT_EQ(frames({0.01, 0.01, 0.01}), "a|a|a|");
    // Three callbacks fail and the count is three after three frames: a callback that has thrown
    // is not called again, while the a behind it goes on being written.
    EXPECT_EQ(calls, 3);
    EXPECT_TRUE(quiet.has("lost my coins"));
}

// From 350 to 10 degrees the shorter way is 20 degrees up, so halfway is 0 or 360; the remainder
// accepts both. Tinting starts from white, so red is 127.5 at half time and rounds to 128. The
// ends are compared exactly: 0.1 and 0.7 have no exact binary form, so the last step must set the
// target and not add up to it.
TEST_F(ActionTest, MovesEndAtTheirTarget) {
    node->setPosition({10, 20});
    node->setRotation(350);
    node->setOpacity(200);
    node->run(spawn(moveTo(1, {0.1f, 0.7f}), scaleTo(1, {0.3f, 3}), rotateTo(1, 10), fadeTo(1, 50),
                    tintTo(1, {0, 105, 255})));
    app.play(0.5);
    EXPECT_NEAR(node->position().x, 5.05, 1e-3);
    EXPECT_NEAR(std::remainder(node->rotation(), 360), 0, 1e-3);  // by the shorter way
    EXPECT_EQ(node->opacity(), 125);
    EXPECT_EQ(node->color(), Color(128, 180, 255));
    app.play(0.5);
    EXPECT_EQ(node->position(), Vec2(0.1f, 0.7f));
    EXPECT_EQ(node->scale(), Vec2(0.3f, 3));
    EXPECT_EQ(node->rotation(), 10);
    EXPECT_EQ(node->opacity(), 50);
    EXPECT_EQ(node->color(), Color(0, 105, 255));

    node->setScale(2);
    node->setRotation(0);
    // Scales multiply and turns add in each round: 2 * 2 * 2 = 8, 2 * 0.5 * 0.5 = 0.5, and 300
    // twice is 600, not folded back to 240.
    node->run(repeat(spawn(scaleBy(0.1f, {2, 0.5f}), rotateBy(0.1f, 300)), 2));
    app.play(0.2);
    EXPECT_EQ(node->scale(), Vec2(8, 0.5f));
    EXPECT_EQ(node->rotation(), 600);
}

// Two relative moves and a drag act on one position. None may overwrite the others, so a move has
// to add what it gained since the last frame: 2 * 10 + 100 = 120 across, and 30 up from the curve.
TEST_F(ActionTest, RelativeMovesAddUp) {
    node->run(repeat(moveBy(0.1f, {10, 0}), 2));
    node->run(bezierBy(0.2f, {0, 50}, {0, 50}, {0, 30}));
    app.play(0.1);
    node->setPosition(node->position() + Vec2{100, 0});  // dragged meanwhile
    app.play(0.1);
    EXPECT_NEAR(node->position().x, 120, 1e-3);
    EXPECT_NEAR(node->position().y, 30, 1e-3);
}

TEST_F(ActionTest, PathsThroughTheAir) {
    // Two jumps in a second last half a second each, so the first is at its full height of 50 at
    // 0.25 s.
    node->run(jumpTo(1, {100, 0}, 50, 2));
    app.play(0.25);
    EXPECT_NEAR(node->position().x, 25, 1e-3);
    EXPECT_NEAR(node->position().y, 50, 1e-2);  // the top of the first of two jumps
    app.play(0.75);
    EXPECT_EQ(node->position(), Vec2(100, 0));
    // The curve starts at (100, 0). At half time the four points weigh 1, 3, 3 and 1 eighths: x =
    // (100 + 300) / 8 = 50 and y = (240 + 240) / 8 = 60.
    node->run(bezierTo(1, {100, 80}, {0, 80}, {0, 0}));
    app.play(0.5);
    EXPECT_NEAR(node->position().x, 50, 1e-3);
    EXPECT_NEAR(node->position().y, 60, 1e-3);
    app.play(0.5);
    EXPECT_EQ(node->position(), Vec2(0, 0));
}

// 0.5 s, then the longer branch of 2 s, then two rounds of 0.25 s make 3 s. Each clone keeps its
// own progress, so two nodes write two letters each.
TEST_F(ActionTest, AnActionCanBeCopiedAndMeasured) {
    const Action once = sequence(wait(0.5f), spawn(wait(1), wait(2)), repeat(sequence(wait(0.25f), mark('a')), 2));
    EXPECT_FLOAT_EQ(once.duration(), 3);
    EXPECT_TRUE(std::isinf(forever(wait(1)).duration()));
    node->run(once.clone());
    layer().run(once.clone());
    app.play(3);
    EXPECT_EQ(log, "aaaa");
}

TEST(Easing, FollowsItsTable) {
    struct {
        const char* name;
        Easing easing;
        float quarter, half, most;
    } table[] = {
        {"linear", ease::linear(), 0.25f, 0.5f, 0.9f},
        {"back out", ease::backOut(), 0.81741f, 1.08770f, 1.01431f},
        {"in 2", ease::in(2), 0.0625f, 0.25f, 0.81f},
        {"in 5", ease::in(5), 0.00098f, 0.03125f, 0.59049f},
        {"out 2", ease::out(2), 0.5f, 0.70711f, 0.94868f},
        {"out 3", ease::out(3), 0.62996f, 0.79370f, 0.96549f},
        {"in and out 3", ease::inOut(3), 0.0625f, 0.5f, 0.996f},
        {"sine in", ease::sineIn(), 0.07612f, 0.29289f, 0.84357f},
        {"sine out", ease::sineOut(), 0.38268f, 0.70711f, 0.98769f},
        {"cubic in", ease::cubicIn(), 0.01563f, 0.125f, 0.729f},
        {"cubic out", ease::cubicOut(), 0.57813f, 0.875f, 0.999f},
        {"cubic in and out", ease::cubicInOut(), 0.0625f, 0.5f, 0.996f},
        {"quad in", ease::quadIn(), 0.0625f, 0.25f, 0.81f},
    };
    for (const auto& [name, easing, quarter, half, most] : table) {
        const auto at = [&](float t) { return easing.curve(t, easing.rate); };
        EXPECT_NEAR(at(0), 0, 1e-6) << name;
        EXPECT_NEAR(at(0.25f), quarter, 1e-4) << name;
        EXPECT_NEAR(at(0.5f), half, 1e-4) << name;
        EXPECT_NEAR(at(0.9f), most, 1e-4) << name;
        // Exact, because an eased move has to land precisely on its target.
        EXPECT_EQ(at(1), 1) << name;
    }
}

TEST_F(ActionTest, ImagesChangeOverTime) {
    // The three images differ in width, so the width of the sprite tells which one is showing.
    for (const int width : {1, 2, 3}) {
        SDL_Surface* const picture = SDL_CreateRGBSurfaceWithFormat(0, width, 1, 32, SDL_PIXELFORMAT_RGBA32);
        IMG_SavePNG(picture, fmt::format("{}{}.png", app.files().writablePath(), width).c_str());
        SDL_FreeSurface(picture);
    }
    app.files().addSearchPath(app.files().writablePath());
    auto* const sprite = layer().addChild(std::make_unique<Sprite>(nullptr));
    std::string shown;
    // Qualified because the fixture's own frames() would hide it. Frames end at 0.07, 0.14, 0.21,
    // 0.28, 0.35 and 0.42 s; with 0.1 s an image the third one shows twice, and the loop starts
    // over at 0.3.
    sprite->run(action::frames({"1.png", "2.png", "3.png"}, 0.1f, true));
    for (int i = 0; i < 6; ++i) {
        app.frame(0.07);
        shown += std::to_string(std::lround(sprite->size().width));
    }
    EXPECT_EQ(shown, "123312");

    auto* const bar = layer().addChild(std::make_unique<ProgressBar>(nullptr));
    bar->run(progressFromTo(1, 20, 60));
    app.play(0.5);
    EXPECT_NEAR(bar->percentage(), 40, 1e-3);
}

TEST_F(ActionTest, EasedGroupsEaseEachMove) {
    // The easing reaches both branches: half time counts as a quarter, so x is 25 and the scale is
    // 1 + 4 * 0.25 = 2.
    node->run(spawn(moveTo(1, {100, 0}), scaleTo(1, 5)).eased(ease::in(2)));
    app.play(0.5);
    EXPECT_NEAR(node->position().x, 25, 1e-3);
    EXPECT_NEAR(node->scale().x, 2, 1e-3);
}

}
}
