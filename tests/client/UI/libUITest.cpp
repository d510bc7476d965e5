/*
 * Checks layout and motion helpers by the numbers they leave on nodes: places in a row, a change
 * of parent, pop and breath scales, a background and a count badge. The nodes get awkward scales,
 * anchors and parents first, so that a helper which ignores them ends at a wrong number.
 */
#include "src/UI/libUI.h"

#include "src/UI/Adapt.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

using libUITest = GameFixture;

TEST_F(libUITest, ARowIsCentredAndShrinksToItsRoom) {
    Node* plate = box({400, 100});
    std::vector<Node*> nodes;
    for (const float width : {100.0f, 50.0f, 250.0f}) {
        nodes.push_back(libUI::createNode(*plate));
        nodes.back()->setSize({width, 10});
        nodes.back()->setAnchor({0.5f, 0.5f});
    }
    nodes[1]->setVisible(false);
    // The hidden node takes neither width nor gap: 100 + 10 + 250 = 360 fits, and (400 - 360) / 2
    // = 20 is the left end.
    EXPECT_FLOAT_EQ(libUI::adaptChildrenHorizontally(plate, {.maxWidth = 500, .gap = 10}), 1);
    EXPECT_FLOAT_EQ(nodes[0]->boundingBox().x, 20);
    EXPECT_FLOAT_EQ(nodes[2]->boundingBox().x, 130);
    // The row of 360 shrinks to 180, gap included. Its centre is 200 - 20 = 180, so it reaches
    // from 90 to 270.
    EXPECT_FLOAT_EQ(libUI::adaptChildrenHorizontally(plate, {.maxWidth = 180, .gap = 10, .middle = -20}), 0.5);
    EXPECT_FLOAT_EQ(nodes[0]->boundingBox().x, 90);
    EXPECT_FLOAT_EQ(nodes[2]->boundingBox().right(), 270);
}

TEST_F(libUITest, ANodeKeepsItsPlaceOnTheScreenUnderAnotherParent) {
    Node *from = box({10, 10}, {100, 200}), *to = box({10, 10}, {-50, 3});
    from->setScale({2, 3}), to->setScale(0.5f), to->setRotation(90);
    Node* moved = libUI::createNode(*from, {.position = {7, 9}});
    const Vec2 before = moved->worldPoint();
    libUI::changeOnlyParent(moved, to);
    EXPECT_EQ(moved->parent(), to);
    EXPECT_NEAR((moved->worldPoint() - before).length(), 0, 1e-3);
    // The scale seen on screen is kept as well: 2 from the old parent divided by 0.5 from the new
    // one.
    EXPECT_FLOAT_EQ(moved->scale().x, 4);
}

TEST_F(libUITest, APopThatStartsOverEndsAtTheRightScale) {
    Node* node = box({10, 10});
    node->setScale(0.7f);
    libUI::nodePopupAction(node);
    app.play(0.1);
    // Starts in the middle of the first pop, whose passing scale must not be taken for the resting
    // one.
    libUI::nodePopupAction(node);
    app.play(1);
    EXPECT_FLOAT_EQ(node->scale().x, 0.7f);
    libUI::nodePopupAction(node);
    libUI::runBreathAction(node);  // from nothing, as the pop has left it
    app.play(1.6);
    EXPECT_NEAR(node->scale().x, 0.7f, 0.005);
}

TEST_F(libUITest, ABackgroundCoversTheWindowWhereverItStands) {
    Node* dialog = box({10, 10}, {300, 100});
    dialog->setScale(0.5f);
    Node* picture = libUI::createNode(*dialog);
    picture->setSize({1560, 720}), picture->setAnchor({0.5f, 0.5f});
    adaptBackground(picture);
    // Measured in world space, because the dialog's own offset and half scale have to be cancelled
    // out. The height of 720 fits exactly, while the picture's 1560 leaves some width over.
    const Rect covered = picture->toWorld().bounds({0, 0, 1560, 720});
    EXPECT_NEAR(covered.center().x, 640, 0.01);
    EXPECT_NEAR(covered.center().y, 360, 0.01);
    EXPECT_NEAR(covered.height, 720, 0.01);
}

TEST_F(libUITest, ACountBadgeHidesForNothing) {
    Node* badge = box({40, 40});
    libUI::updateCommonRedCount(badge, 120);
    // The label is expected as the last child; counts above 99 are cut to "99+".
    EXPECT_EQ(dynamic_cast<Label*>(badge->children().back().get())->text(), "99+");
    libUI::updateCommonRedCount(badge, 0);
    EXPECT_FALSE(badge->visible());
}

}
