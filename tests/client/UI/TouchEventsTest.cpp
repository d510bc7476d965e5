/*
 * Drives touches through the app's input and checks which node answers, how far a finger may slip,
 * and how a pressed node looks. Handlers write to local strings and counters, which the tests
 * compare after the touches. Looks are read only after two frames have passed.
 */
#include "src/UI/TouchEvents.h"

#include "tests/client/UI/GameFixture.h"

namespace ravo {

using TouchEventsTest = GameFixture;

TEST_F(TouchEventsTest, AnyNodeTakesTapsAndALaterHandlerTakesTheEarlierOnesPlace) {
    Node* node = box({100, 100});
    std::string said;
    addTouchEvent(node, [&] { said += "a"; });
    addTouchEvent(node, [&] { said += "b"; });
    tap({700, 400}), tap({10, 10});
    EXPECT_EQ(said, "b");
    addTouchEvent(nullptr, [] {});

    addTouchBtnMoveArea(node, [&] { said += "c"; });
    // The limit of 20 holds for each axis, not for the distance: {20, -20} is about 28 long and
    // still counts, while 21 along one axis does not.
    const auto slipBy = [this](Vec2 way) {
        app.input().touchBegan({700, 400}), app.input().touchEnded(Vec2{700, 400} + way);
    };
    slipBy({20, -20}), slipBy({21, 0}), slipBy({0, 21});
    EXPECT_EQ(said, "bc");
}

TEST_F(TouchEventsTest, AListScrollsUnderWhatCanBeTapped) {
    Node* list = box({500, 500}, {400, 100});
    int scrolled = 0, taps = 0;
    // The counter's new value is never zero, so the list claims every touch that reaches it.
    addTouchListener(*list, {.began = [&](const Touch&) { return ++scrolled; }});
    Node* cell = list->addChild(Node::create());
    cell->setSize({100, 100});
    addTouchEvent(cell, [&] { ++taps; });
    const auto swipe = [&] { app.input().touchBegan({450, 150}), app.input().touchEnded({450, 180}); };
    swipe();
    EXPECT_EQ(std::pair(taps, scrolled), std::pair(1, 0));
    // Without the mark the cell keeps the touch and even a slip of 30 is a tap. With it the list
    // hears both touches, and only the still one taps.
    list->setMark("isScrollView", true);
    swipe(), tap({450, 150});
    EXPECT_EQ(std::pair(taps, scrolled), std::pair(2, 2));
}

TEST_F(TouchEventsTest, PressedNodesChangeTheirLookAndTakeItBack) {
    Node *node = box({100, 100}), *picture = box({10, 10});
    // The listed picture changes in place of the touched node, whose scale stays 1.
    addTouchEventZoom(node, [] {}, 1.2f, {picture});
    addTouchEventDark(box({100, 100}, {100, 100}), [] {}, {picture});
    app.input().touchBegan({700, 400}), app.frame(), app.frame();
    EXPECT_FLOAT_EQ(picture->scale().x, 1.2f);
    EXPECT_FLOAT_EQ(node->scale().x, 1);
    app.input().touchEnded({0, 0}), app.frame(), app.frame();
    EXPECT_FLOAT_EQ(picture->scale().x, 1);
    app.input().touchBegan({150, 150}), app.frame(), app.frame();
    EXPECT_EQ(picture->color(), (Color{115, 115, 115, 255}));
    app.input().touchCancelled(), app.frame(), app.frame();
    EXPECT_EQ(picture->color(), Color{});
}

}
