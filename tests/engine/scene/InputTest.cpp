/*
 * Sends touches, keys and wheel turns straight into the app's input and checks which listeners
 * hear them, and in what order. The touch listeners made here share one string, to which they add
 * their name and + for began, ~ for moved, - for ended or ! for cancelled. A gesture run by
 * `touch()` hands that string back and empties it, so the next expectation starts clean.
 */
#include "engine/scene/Input.h"

#include "engine/base/Log.h"
#include "engine/scene/Lists.h"
#include "tests/engine/scene/SceneFixture.h"

namespace ravo {
namespace {

class InputTest : public SceneFixture {
protected:
    /// A node whose listener writes "name+" when asked, then what it hears of the touch.
    Node* listen(Node& parent, std::string name, bool claims, bool swallow, int zOrder = 0) {
        Node* node = add(parent, name, zOrder);
        const auto write = [this, name](char what) { return [=, this](const Touch&) { log += name + what + ' '; }; };
        // The comma writes first and then answers with `claims`. A listener that answers false has
        // been asked, but hears no move and no end.
        addTouchListener(*node, {.began = [=](const Touch& touch) { return write('+')(touch), claims; },
                                 .moved = write('~'),
                                 .ended = write('-'),
                                 .cancelled = write('!'),
                                 .swallow = swallow});
        return node;
    }
    std::string touch() {
        app.input().touchBegan({10, 10});
        app.input().touchMoved({20, 10});
        app.input().touchEnded({20, 10});
        return std::exchange(log, {});
    }
    std::string log;
};

// Siblings of equal order are asked from the last added to the first, and a child before its
// parent. At first c claims without swallowing, b declines and a still gets its turn; moves and
// ends then reach c and a in that same order.
TEST_F(InputTest, AsksTheTopMostFirst) {
    Node* const a = listen(layer(), "a", true, true);
    Node* const b = listen(*a, "b", false, true);
    Node* const c = listen(layer(), "c", true, false);
    EXPECT_EQ(touch(), "c+ b+ a+ c~ a~ c- a- ");
    a->setZOrder(1);
    EXPECT_EQ(touch(), "b+ a+ a~ a- ");  // a swallows it
    // Below zero a child stands behind its parent, so a is asked first, swallows the touch, and b
    // is not asked at all.
    b->setZOrder(-1);
    EXPECT_EQ(touch(), "a+ a~ a- ");
    c->setGlobalZOrder(1);
    EXPECT_EQ(touch(), "c+ a+ c~ a~ c- a- ");
    layer().setVisible(false);
    listen(app.overlay(), "over", false, true);
    EXPECT_EQ(touch(), "over+ ");
}

TEST_F(InputTest, HearsOneFinger) {
    listen(layer(), "a", true, true);
    Input& input = app.input();
    input.touchMoved({1, 1});
    input.touchEnded({1, 1});
    EXPECT_EQ(log, "");
    input.touchBegan({1, 1});
    // The first finger counts until it ends or is cancelled: this second one is dropped, and so is
    // the end that comes after the cancel.
    input.touchBegan({2, 2});
    input.touchCancelled();
    input.touchEnded({2, 2});
    EXPECT_EQ(log, "a+ a! ");
}

TEST_F(InputTest, AFingerOnASceneThatEndsTouchesNothingMore) {
    listen(layer(), "old", true, true);
    app.input().touchBegan({1, 1});
    // The old listener hears a cancel in place of the end, and until the next frame a new touch
    // finds nobody.
    app.runScene(std::make_unique<Scene>("next"));
    app.input().touchEnded({1, 1});
    EXPECT_EQ(std::exchange(log, {}), "old+ old! ");
    EXPECT_EQ(touch(), "");
    app.frame(0);
    listen(layer(), "new", true, true);
    EXPECT_EQ(touch(), "new+ new~ new- ");
}

TEST_F(InputTest, DropsAListenerThatGoesInMidTouch) {
    NodeHandle a = listen(layer(), "a", true, false), b = listen(layer(), "b", true, false),
               c = listen(layer(), "c", true, false);
    addTouchListener(*c, {.began = [](const Touch&) { return true; },
                          .moved =
                              [&](const Touch&) {
                                  // Being on top, c hears the move first, so b is gone before its
                                  // turn, and c's own listeners go while one of them is running.
                                  // That leaves a to hear the end.
                                  if (b) b->removeFromParent();
                                  removeAllListeners(*c);
                              },
                          .swallow = false});
    EXPECT_EQ(touch(), "c+ b+ a+ c~ a~ a- ");
    const Own<Node> out = a->detach();
    EXPECT_EQ(touch(), "");
}

TEST_F(InputTest, SurvivesAFaultyListener) {
    log::Capture quiet;
    listen(layer(), "a", true, true);
    // An exception out of `began` is logged and does not stop the touch from reaching a, which
    // stands below.
    addTouchListener(*add(layer()), {.began = [](const Touch&) -> bool { throw std::runtime_error("oh"); }});
    EXPECT_EQ(touch(), "a+ a~ a- ");
    EXPECT_TRUE(quiet.has("oh"));
}

TEST_F(InputTest, TellsTheWayAndTheTime) {
    Touch last;
    addTouchListener(layer(),
                     {.began = [](const Touch&) { return true; }, .ended = [&](const Touch& touch) { last = touch; }});
    app.input().touchBegan({1, 1});
    app.input().touchMoved({5, 1});
    app.play(0.5);
    app.input().touchEnded({9, 1});
    EXPECT_EQ(last.start, Vec2(1, 1));
    EXPECT_EQ(last.previous, Vec2(5, 1));
    EXPECT_EQ(last.at, Vec2(9, 1));
    EXPECT_NEAR(last.seconds, 0.5, 1e-6);
}

TEST_F(InputTest, AKeyAndATurnOfTheWheelGoToWhoeverTakesThem) {
    // The topmost node is asked first: c declines, b takes Back and the layer is not asked. Nobody
    // takes Enter, so all three write their names.
    const auto hear = [&](Node& node, char name, bool takes) {
        addKeyListener(node, [=, this](Key key) { return log += name, takes && key == Key::Back; });
        addMouseListener(node,
                         {.scrolled = [=, this](Vec2, Vec2 wheel) { return log += name, takes && wheel.y != 0; }});
    };
    hear(layer(), 'a', true);
    hear(*add(layer()), 'b', true);
    hear(*add(layer()), 'c', false);
    app.input().keyReleased(Key::Back);
    EXPECT_EQ(log, "cb");
    app.input().keyReleased(Key::Enter);
    EXPECT_EQ(log, "cbcba");
    app.input().mouseScrolled({}, {0, 1});
    EXPECT_EQ(log, "cbcbacb");
}

TEST_F(InputTest, ClipsCoverWhatTheyCutOff) {
    auto* const clip = layer().addChild(std::make_unique<ClipNode>());
    clip->setSize({100, 100});
    auto* const list = clip->addChild(std::make_unique<ScrollView>(Size{300, 50}, Direction::Vertical));
    Node* const row = add(list->inner());
    row->setSize({500, 500});
    EXPECT_TRUE(hits(*row, {10, 10}));
    EXPECT_FALSE(hits(*row, {150, 10}));  // outside of the clip
    EXPECT_FALSE(hits(*row, {10, 60}));   // outside of the list
    clip->setClips(false);
    EXPECT_TRUE(hits(*row, {150, 10}));
    row->setScale(0);
    EXPECT_FALSE(hits(*row, {600, 600}));
}

}
}
