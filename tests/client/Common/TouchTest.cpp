/*
 * Sends raw touches and presses of the back key into the app and checks which handlers answer.
 * Handlers append words to one text, and the helpers return that text and empty it, so one
 * comparison covers both what was called and in which order. The hit tests at the start compare
 * the ways of asking whether a point is within a node.
 */
#include "src/Common/Touch.h"

#include "tests/client/UI/GameFixture.h"

namespace ravo {
namespace {

class TouchTest : public GameFixture {
protected:
    Button* button(Size size, Vec2 at) {
        Button* made = stage().addChild(std::make_unique<Button>(nullptr));
        made->setSize(size);
        made->setPosition(at);
        return made;
    }
    std::function<void()> say(std::string what) {
        return [this, what] { said += what; };
    }

    // Each answers what was said to it.
    std::string touch(Vec2 at, int moves = 0) {
        app.input().touchBegan(at);
        // The moves stay at one point, so they test the number of move events and not a distance.
        for (int i = 0; i < moves; ++i) app.input().touchMoved(at);
        app.input().touchEnded(at);
        return std::exchange(said, {});
    }
    // Time passes before the key is released, because a press too soon after an answered one is
    // ignored.
    std::string back(double after) {
        app.play(after);
        app.input().keyReleased(Key::Back);
        return std::exchange(said, {});
    }
    std::string said;
};

TEST_F(TouchTest, HitBoxes) {
    // The default arguments are lost in a function pointer, so this wrapper fills them in and fits
    // the table.
    const auto withDefaults = [](const Touch& touch, const Node& node) { return containsPointWithScale(touch, node); };
    const struct {
        const char* name;
        bool (*hits)(const Touch&, const Node&);
        float scale;
        Vec2 inside, outside;  // in the units of a node of 100 x 50
    } cases[] = {
        {"plain", containsPoint, 1, {100, 50}, {100.5f, 50}},
        {"scaled", containsPoint, 2, {200, 100}, {200.5f, 100}},
        {"repaired", containsPointByRepair, 2, {100, 50}, {100.5f, 50}},
        {"around the origin", containsPointWithAncor, 1, {-50, -25}, {50.5f, 0}},
        {"a part, lower left", withDefaults, 1, {10.1f, 12.6f}, {9.9f, 12.6f}},
        {"a part, upper right", withDefaults, 1, {74.9f, 40.9f}, {74.9f, 41.1f}},
    };
    for (const auto& each : cases) {
        Node* node = box({100, 50}, {200, 100});
        node->setScale(each.scale);
        // Points are turned from node units into world units, scale included. At scale 2 the plain
        // test accepts twice the node's size, up to 200 x 100 of its own units, while the repaired
        // one stops at 100 x 50. The part reaches from about 10 to 75 across and from 12.5 to 41
        // upwards.
        EXPECT_TRUE(each.hits({.at = node->worldPoint(each.inside)}, *node)) << each.name;
        EXPECT_FALSE(each.hits({.at = node->worldPoint(each.outside)}, *node)) << each.name;
    }
}

TEST_F(TouchTest, AClickInsideAndOutside) {
    addClickEvent(box({100, 100}), say("click"),
                  {.down = [&](Node&) { said += "down "; }, .up = [&](Node&) { said += "up "; }});
    EXPECT_EQ(touch({700, 400}), "down up click");
    EXPECT_EQ(touch({10, 10}), "");
    // The upper node takes a touch that hits both, so the first one says nothing. A touch beside
    // it runs clickOutEvent instead.
    addClickEvent(box({100, 100}), say("in"), {.clickOutEvent = say("out")});  // above the first
    EXPECT_EQ(touch({700, 400}), "in");
    EXPECT_EQ(touch({10, 10}), "out");
}

TEST_F(TouchTest, AFingerThatMovesIsNoTap) {
    Button* moving = button({100, 100}, {640, 360});
    addBtnEvent(moving, say("tap"));
    // Six moves cancel the tap, five are still allowed, even though the finger has not left its
    // place.
    EXPECT_EQ(touch({640, 360}, 6), "");
    EXPECT_EQ(touch({640, 360}, 5), "tap");
}

TEST_F(TouchTest, AButtonOfThreeNodesShowsThatItIsPressed) {
    Node* node = box({100, 100}, {640, 360});
    auto made = std::make_unique<Button>(nullptr);
    made->setSize({100, 100});
    node->addChild(std::move(made))->setName("button");
    Node *normal = node->addChild(Node::create()), *press = node->addChild(Node::create());
    normal->setName("normal"), press->setName("press");
    // The three children are told apart by their names, so those are set before this call.
    specialBtnFunc(node, say("tap"));
    app.input().touchBegan({640, 360});
    EXPECT_TRUE(press->visible() && !normal->visible());
    app.input().touchEnded({640, 360});
    EXPECT_TRUE(normal->visible() && !press->visible());
    // The first tap is from the touch sent by hand above, which did not empty the text.
    EXPECT_EQ(touch({640, 360}), "taptap");
    node->setMark("touchEnabled", false);
    EXPECT_EQ(touch({640, 360}), "");
}

TEST_F(TouchTest, OnePressOfTheBackKeyClosesOneDialog) {
    Node *lower = box({10, 10}), *upper = box({10, 10});
    addKeyboardEvent(lower, say("lower"));
    addKeyboardEvent(upper, [&] { said += "upper", upper->removeFromParent(); });
    // The node registered last is asked first, and its handler may remove its own node while it
    // runs.
    EXPECT_EQ(back(1), "upper");
    EXPECT_EQ(back(0.2), "");
    // The pause counts from the last answered press, not from the ignored one: 0.2 + 0.2 = 0.4
    // seconds is long enough, 0.2 was not.
    EXPECT_EQ(back(0.2), "lower");
    EXPECT_EQ(back(1), "");  // it answers once

    addKeyboardEvent(lower, say("again"), {.onetimeonly = false});
    EXPECT_EQ(back(1) + back(1), "againagain");
    // Without a callback the node still takes the key, so the handler below it hears nothing.
    addKeyboardEvent(box({10, 10}));  // a shield
    EXPECT_EQ(back(1), "");
}

}
}
