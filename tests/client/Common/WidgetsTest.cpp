/*
 * Tests small building blocks of the interface: a queue that may change while it is walked, a
 * counter of finished tasks, groups of buttons switched together, and progress bars. The queue and
 * the counter run without an app; the others work on nodes of the stage and play time where
 * something moves.
 */
#include "engine/scene/Button.h"
#include "engine/scene/Lists.h"
#include "src/Common/Widgets/IButtonCtlUI.h"
#include "src/Common/Widgets/ProgressBars.h"
#include "src/Common/Widgets/RavoNode.h"
#include "src/Common/Widgets/RavoQueue.h"
#include "src/Common/Widgets/TaskWait.h"
#include "src/UI/TouchEvents.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

using WidgetsTest = GameFixture;

TEST(RavoQueue, IsWalkedFromTheFrontAndMayGrowMeanwhile) {
    RavoQueue<int> queue;
    EXPECT_EQ(queue.deQueue(), std::nullopt);
    for (const int each : {2, 3, 4}) queue.enQueue(each);
    // Unlike enQueue, push puts its value at the front, so the queue is now 1, 2, 3, 4.
    queue.push(1);
    // No value means go on to the next entry, and the first value ends the walk. Here 1 and 2 give
    // none, and 3 answers true.
    const auto isOdd = [](int n) { return n > 2 ? std::optional(n % 2 == 1) : std::nullopt; };
    EXPECT_EQ(queue.iterateCheck(isOdd), true);
    queue.iterateDelete([&](int n) {
        // The 6 added during the walk is visited too and deleted as even, which leaves 1 and 3.
        if (n == 2) queue.enQueue(6);
        return n % 2 == 0;
    });
    EXPECT_EQ(queue.getSize(), 2u);
    // False is an answer as well and must not be mistaken for going on.
    EXPECT_EQ(queue.iterateCheck([](int n) { return n == 3 ? std::optional(false) : std::nullopt; }), false);
    EXPECT_EQ(queue.deQueue(), 1);
    EXPECT_EQ(queue.deQueue(), 3);
    EXPECT_TRUE(queue.isEmpty());
}

TEST(TaskWait, CallsOnceWithTheLastReport) {
    int calls = 0;
    const auto wait = TaskWait::createTask(2, [&] { ++calls; });
    wait->done();
    EXPECT_FALSE(wait->isDone());
    wait->done();
    wait->done();
    EXPECT_TRUE(wait->isDone());
    // The count keeps falling after the end: 2 - 3 = -1. The callback runs just when it reaches 0.
    EXPECT_EQ(wait->getLeftDoneNum(), -1);
    EXPECT_EQ(calls, 1);
    // A task of 0 starts at the end, so its first report takes it to -1 and the callback is not
    // called.
    TaskWait::createTask(0, [&] { ++calls; })->done();
    EXPECT_EQ(calls, 1);
}

TEST_F(WidgetsTest, AGroupSwitchesItsButtonsAndForgetsThoseThatAreGone) {
    // Being both a node and a group, a panel in another group passes the switch on to its own
    // buttons.
    struct Panel : Node, IButtonCtlUI {};
    auto* button = stage().addChild(std::make_unique<Button>(nullptr));
    auto* inPanel = stage().addChild(std::make_unique<Button>(nullptr));
    auto* panel = stage().addChild(std::make_unique<Panel>());
    Node* gone = stage().addChild(std::make_unique<Button>(nullptr));
    panel->appendClickNodeToList(inPanel);

    IButtonCtlUI group;
    std::string told;
    group.appendClickNodeToList(nullptr);
    group.appendClickNodeToList(button, [&](Node&) { told += "old "; });
    group.appendClickNodeToList(button, [&](Node& node) { told += &node == button ? "button " : "other "; });
    for (Node* node : {gone, static_cast<Node*>(panel)}) group.appendClickNodeToList(node);
    gone->removeFromParent();
    group.enableButtons(false);
    EXPECT_FALSE(button->enabled());
    EXPECT_FALSE(inPanel->enabled());
    // The button is in the list twice but has one callback, the last one given, so that runs twice
    // and the old one not at all.
    EXPECT_EQ(told, "button button ");
    // Two entries for the button and one for the panel: null was not taken in, and the removed
    // node has been dropped.
    EXPECT_EQ(group.getClickNodeList().size(), 3u);
    group.enableButtons(true);
    EXPECT_TRUE(inPanel->enabled());
}

TEST_F(WidgetsTest, AGroupSwitchesWhateverCanBeTapped) {
    int taps = 0;
    Node* node = box({100, 100}, {600, 300});
    addTouchEvent(node, [&] { ++taps; });
    IButtonCtlUI group;
    group.appendClickNodeToList(node);
    group.enableButtons(false);
    tap({650, 350});
    EXPECT_EQ(taps, 0);
    group.enableButtons(true);
    tap({650, 350});
    EXPECT_EQ(taps, 1);
}

TEST_F(WidgetsTest, ABarGrowsOnAndFallsByFillingAgain) {
    auto* bar = stage().addChild(std::make_unique<RavoProgressBar>(nullptr));
    const auto ends = [&](float first, float last) {
        EXPECT_FLOAT_EQ(bar->percentage(), first);
        app.play(1.1);
        EXPECT_FLOAT_EQ(bar->percentage(), last);
    };
    bar->progressTo(60), ends(0, 60);
    bar->progressTo(80), ends(60, 80);
    // Going down from 80 does not run backwards: the bar restarts at 0 and fills up to 30.
    bar->progressTo(30), ends(0, 30);
    bar->_start = 20;
    // The start takes up the first 20 percent and the progress is spread over the other 80. The
    // old 30 shows as 20 + 0.8 * 30 = 44, the new 50 as 20 + 0.8 * 50 = 60.
    bar->progressTo(50), ends(44, 60);
}

TEST_F(WidgetsTest, ACircleWithoutItsPictureLeavesNothingBehind) {
    EXPECT_EQ(createCircleLoadingBar("coin.png", "none.png", "", &stage(), {}).bar, nullptr);
    EXPECT_EQ(createCircleLoadingBar("", "coin.png", "", nullptr, {}).bar, nullptr);
    // Both failed calls must leave the stage empty, including a picture that did load before the
    // other was missed.
    EXPECT_TRUE(stage().children().empty());
    const CircleLoadingBar circle = createCircleLoadingBar("coin.png", "coin.png", "", &stage(), {10, 20});
    EXPECT_EQ(circle.bar->position(), (Vec2{10, 20}));
    EXPECT_EQ(stage().children().front().get(), circle.background);
}

}
