/*
 * Checks the helpers that scale and cut labels, stop the actions of a branch, and convert
 * positions between nodes. Each test builds a few nodes on the fixture's stage, calls a helper,
 * and compares the resulting scale, text, action count or box.
 */
#include "src/Common/Nodes.h"

#include "engine/scene/Action.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {
namespace {

using NodesTest = GameFixture;

TEST_F(NodesTest, LabelsFitTheirRoom) {
    // Widths are unscaled. 400 in a room of 200 gives 0.5 whatever the scale was before. A label
    // 50 wide at scale 2 takes 100 and fits, so adjusting leaves it at 2 while shrinking with a
    // limit of 1 brings it down. Width 0 must not be divided by.
    const struct {
        const char* what;
        float width, scale, room;
        float shrunk, adjusted;
    } cases[] = {
        {"too wide", 300, 1, 150, 0.5f, 0.5f},
        {"fits", 100, 1, 150, 1, 1},
        {"has become shorter", 150, 0.5f, 200, 1, 1},
        {"grows as far as it can", 400, 0.25f, 200, 0.5f, 0.5f},
        {"stands larger than asked for, and fits", 50, 2, 200, 1, 2},
        {"empty", 0, 0.5f, 200, 1, 1},
    };
    for (const auto& each : cases) {
        Node* label = box({each.width, 20});
        label->setScale(each.scale);
        adjustLabelByWidth(label, each.room);
        EXPECT_FLOAT_EQ(label->scale().x, each.adjusted) << each.what;
        // Works on the label just adjusted, and both returns the scale and sets it.
        EXPECT_FLOAT_EQ(shrinkLabel(label, each.room, 1), each.shrunk) << each.what;
        EXPECT_FLOAT_EQ(label->scale().y, each.shrunk) << each.what;
    }
}

TEST_F(NodesTest, ALongTextIsCutBetweenItsCharacters) {
    Label* label = stage().addChild(Label::ttf("fonts/text.ttf", 20));
    // Sets the text to measure it, so limits follow the font in use; the call under test then
    // overwrites that text.
    const auto widthOf = [&](std::string_view text) { return label->setText(text), label->size().width; };
    const std::string name = "Großmütterchen Müller";
    setLabelWithMaxWidth(label, name, 1000, 500);
    EXPECT_EQ(label->text(), name);
    setLabelWithMaxWidth(label, name, 100, widthOf("Großmütterche") + 1);
    EXPECT_EQ(label->text(), "Großmütterche...");
    const std::string chinese = "恭喜您贏得大獎";  // 3 bytes each: 11 is inside the fourth
    setLabelWithMaxWidth(label, chinese, 10, widthOf("恭喜您贏") + 1);
    EXPECT_EQ(label->text(), "恭喜您贏...");
    // When no character can be kept, the dots stand alone.
    setLabelWithMaxWidth(label, "WWWWWWWWWW", 10, 500);
    EXPECT_EQ(label->text(), "...");
}

TEST_F(NodesTest, ABranchMayKeepItsActions) {
    Node *root = box({10, 10}), *child = root->addChild(Node::create()), *kept = root->addChild(Node::create());
    Node* below = kept->addChild(Node::create());
    // The mark protects the whole branch: the node below carries none and keeps its action too.
    kept->setMark("stopTag", "ignore");
    for (Node* each : {root, child, kept, below}) each->run(action::wait(10));
    stopAllActions(root);
    EXPECT_EQ(root->actionCount() + child->actionCount(), 0);
    EXPECT_EQ(kept->actionCount() + below->actionCount(), 2);
}

TEST_F(NodesTest, PlacesInOtherNodesSpaces) {
    Node *shelf = box({10, 10}, {100, 50}), *icon = shelf->addChild(Node::create());
    shelf->setScale(2), icon->setPosition({30, 5});
    Node* window = box({200, 100}, {60, 60});
    window->setScale(0.5f);
    // The icon stands at 100 + 30 * 2 = 160 and 50 + 5 * 2 = 60. From the window's corner at (60,
    // 60) that is (100, 0), or (200, 0) at its scale of 0.5, and the offset (1, 2) is added in the
    // window's own units.
    EXPECT_EQ(toNodePos(window, icon, {1, 2}), Vec2(201, 2));
    EXPECT_EQ(toNodePos(window, scene()), Vec2());  // it has no parent

    const Rect drawn = window->boundingBox();
    EXPECT_EQ(getGlobalPosWithPoint(window, 0.5f, 0.5f), drawn.center());
    // A new anchor alone would shift the window, so the position has to be corrected for the box
    // to stay.
    window->setScale(1), changeAnchor(window, 0.5f, {});
    EXPECT_EQ(window->boundingBox(), Rect(60, 60, 200, 100));
}

TEST_F(NodesTest, ARoundedRectangleIsOnePolygonInsideItsBox) {
    EXPECT_EQ(drawNodeRoundRect({0, 0, 100, 50}, 2, 10, {})->pointCount(), 404);
}

}
}
