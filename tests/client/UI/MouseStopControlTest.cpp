/*
 * Moves a simulated mouse over plain boxes and checks which hover listeners hear "in" or "out",
 * and in what order. Each listener made by listen writes into said; move places the mouse, lets
 * the given seconds pass and then empties said, so an expectation covers one move alone.
 */
#include "src/UI/MouseStopControl.h"

#include "tests/client/UI/GameFixture.h"

#include <gmock/gmock.h>

namespace ravo {

using testing::ElementsAre;
using testing::IsEmpty;

struct MouseStopControlTest : GameFixture, Tracked {
    MouseStopControl& hover = MouseStopControl::getInstance();
    std::vector<std::string> said;
    void listen(const char* name, Node* node, double delay = 0) {
        // The delay holds back the "in" alone; an "out" comes at once.
        hover.addListener(
            node,
            [this, name](Vec2, Hover to) { said.push_back(name + std::string(to == Hover::In ? " in" : " out")); },
            this, delay);
    }
    std::vector<std::string> move(Vec2 at, double seconds = 0) {
        app.input().mouseMoved(at);
        app.play(seconds);
        return std::exchange(said, {});
    }
};

TEST_F(MouseStopControlTest, OneNodeAtATimeIsUnderTheMouse) {
    Node *left = box({100, 100}, {100, 100}), *right = box({100, 100}, {200, 100}), *over = box({20, 20}, {120, 120});
    // A null node is accepted, and its listener is never heard.
    listen("left", left), listen("right", right), listen("over", over), listen("none", nullptr);
    EXPECT_THAT(move({150, 150}), ElementsAre("left in"));
    EXPECT_THAT(move({151, 150}), IsEmpty());
    EXPECT_THAT(move({130, 130}), ElementsAre("left out", "over in"));
    // left ends at x 200 and right begins there; the shared edge belongs to neither.
    EXPECT_THAT(move({200, 150}), ElementsAre("over out")) << "the edge between left and right";
    EXPECT_THAT(move({250, 150}), ElementsAre("right in"));
    right->removeFromParent();
    // A removed node still gets its "out", at the next move.
    EXPECT_THAT(move({250, 150}), ElementsAre("right out"));
}

TEST_F(MouseStopControlTest, WhoLeavesMayTakeTheNextOneAlong) {
    Node *left = box({100, 100}, {100, 100}), *right = box({100, 100}, {200, 100});
    // Removes right while the move onto it is being handled.
    hover.addListener(
        left, [&](Vec2, Hover to) { to == Hover::Out ? right->removeFromParent() : said.push_back("left"); }, this);
    listen("right", right, 0.5);
    EXPECT_THAT(move({150, 150}), ElementsAre("left"));
    // right was already the next one, so it hears "out" without ever an "in".
    EXPECT_THAT(move({250, 150}, 1), ElementsAre("right out"));
}

TEST_F(MouseStopControlTest, ADelayedInComesOnlyWhenTheMouseStays) {
    listen("slow", box({100, 100}, {100, 100}), 0.5);
    EXPECT_THAT(move({150, 150}, 0.2), IsEmpty());
    // The "out" comes even though the mouse left before the "in" was due.
    EXPECT_THAT(move({10, 10}, 1), ElementsAre("slow out"));
    EXPECT_THAT(move({150, 150}, 0.6), ElementsAre("slow in"));
}

TEST_F(MouseStopControlTest, WhatIsRemovedIsNoLongerUnderTheMouse) {
    Node* node = box({100, 100}, {100, 100});
    listen("first", node, 0.5);
    move({150, 150});
    // Also cancels the delayed "in" that is still pending.
    hover.removeListener(node, this);
    app.play(1);
    listen("second", node);
    EXPECT_THAT(move({151, 150}), ElementsAre("second in"));
    hover.removeNodeListener(node);
    EXPECT_THAT(move({10, 10}), IsEmpty());
}

}
