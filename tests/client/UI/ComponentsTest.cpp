/*
 * Small trees of nodes are built by hand, given a widget or layout controller, and measured
 * afterwards. The settings go in as parsed JSON through addController, and the first arrangement
 * is expected as soon as that call returns. Later changes take effect after a frame or an explicit
 * update, so a test must run one before it measures again. Trees that depend on the window hang on
 * the fixture's stage; the others are plain local nodes.
 */
#include "src/UI/CreatorUI/Controllers.h"

#include "engine/render/View.h"
#include "tests/client/UI/PackageFixture.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

class ComponentsTest : public PackageFixture {
protected:
    // Builds the record of name and config that a layout holds in its controllerList, so the tests
    // can write settings just as they stand in a layout file.
    static Value component(const char* name, const char* config) {
        return Value::map({{"name", std::string("UI/CreatorUI/") + name}, {"config", json::parse(config)}});
    }
    // Compares the box after scale and anchor, not the position, to within 0.01. The checks don't
    // stop at the first miss, and `what` tells which case of a loop it was.
    static void expectBox(const Node& node, Rect wanted, const char* what) {
        const Rect box = node.boundingBox();
        EXPECT_NEAR(box.x, wanted.x, 0.01) << what;
        EXPECT_NEAR(box.y, wanted.y, 0.01) << what;
        EXPECT_NEAR(box.width, wanted.width, 0.01) << what;
        EXPECT_NEAR(box.height, wanted.height, 0.01) << what;
    }
};

// The y axis points up, so "top": 0 gives 200 - 20 = 180. A distance below 1 is a share of the
// parent: 0.5 is 100 units and gives 200 - 100 - 20 = 80, while 1 is one unit and gives 179. On
// the right, 0.25 of 400 leaves 400 - 100 - 40 = 260.
TEST_F(ComponentsTest, WidgetAlignsToTheParentsEdges) {
    // Two opposite edges set the size: 200 - 60 - 40 = 100. If they ask for more than there is, as
    // 150 + 150 of 200, the height stops at 0 instead of turning negative.
    const struct {
        const char* config;
        Rect box;
    } kCases[] = {
        // a box of 40 x 20 at (10, 10) in a parent of 400 x 200
        {R"({})", {10, 10, 40, 20}},
        {R"({"top": 0})", {10, 180, 40, 20}},
        {R"({"top": 0.5})", {10, 80, 40, 20}},
        {R"({"top": 1})", {10, 179, 40, 20}},
        {R"({"bottom": 30, "left": 5})", {5, 30, 40, 20}},
        {R"({"right": 0.25})", {260, 10, 40, 20}},
        {R"({"horizontalCenter": 0, "verticalCenter": -10})", {180, 80, 40, 20}},
        {R"({"top": 60, "bottom": 40})", {10, 40, 40, 100}},
        {R"({"top": 150, "bottom": 150})", {10, 150, 40, 0}},
    };
    for (const auto& [config, box] : kCases) {
        Node parent;
        parent.setSize({400, 200});
        Node& node = *parent.addChild(Node::create());
        // Scale and anchor are uneven on purpose, so a widget that ignores either one misses the
        // box. The width is 20 * 2 = 40, and the left edge 30 - 0.5 * 40 = 10.
        node.setSize({20, 20});
        node.setScale({2, 1});
        node.setAnchor({0.5f, 0});
        node.setPosition({30, 10});
        addController(node, component("CreatorWidget", config));
        expectBox(node, box, config);
    }
}

TEST_F(ComponentsTest, WidgetFollowsItsParentAndTheWindow) {
    Node& parent = *stage().addChild(Node::create());
    parent.setSize({400, 200});
    Node& node = *parent.addChild(Node::create());
    addController(node, component("CreatorWidget", R"({"right": 10, "top": 10})"));
    // The parent grows after the widget was attached. A widget that kept the first size would
    // leave the node at (390, 190).
    parent.setSize({600, 300});
    app.frame();
    EXPECT_EQ(node.position(), (Vec2{590, 290}));

    // The holder of a dialog has no size: it stands in the middle of the window, and for all of it.
    Node& holder = *stage().addChild(Node::create());
    Node& root = *holder.addChild(Node::create());
    root.setSize({720, 100});
    root.setAnchor({0.5f, 0.5f});
    addController(root, component("CreatorWidget", R"({"top": 206, "bottom": 146})"));
    app.view().setPortrait(true);
    app.frame();
    // The portrait window is 1280 high, and 206 + 146 = 352 of it stays free, which leaves 928.
    EXPECT_EQ(root.size(), (Size{720, 1280 - 352}));
    // Positions count from the middle of the window, where the holder stands. The free strip is
    // wider at the top than at the bottom, so the middle of the root lies 30 below it.
    EXPECT_EQ(root.position(), (Vec2{0, (146.f - 206) / 2}));
    // The size is handed over directly and the window keeps its own, so the height must come from
    // the argument: 1560 - 352 = 1208.
    static_cast<CreatorWidget*>(getController(root, "CreatorWidget"))->updateSize({720, 1560});
    EXPECT_EQ(root.size().height, 1560 - 352);
}

TEST_F(ComponentsTest, LayoutArrangesOneColumn) {
    Node list;
    // The height of 7 fits nothing, so it must be replaced by the height of the content.
    list.setSize({100, 7});
    list.setAnchor({0.5f, 1});
    for (const float height : {20.f, 30.f, 40.f}) {
        Node& row = *list.addChild(Node::create());
        row.setSize({50, height});
        // Rows are anchored in their middle, so a layout that took positions for lower edges would
        // be off by half a row.
        row.setAnchor({0.5f, 0.5f});
        row.setPosition({50, 0});
    }
    list.children()[1]->setVisible(false);
    // Lower edges of the visible rows, in the order of the children.
    const auto lows = [&] {
        std::vector<float> lows;
        for (const auto& row : list.children())
            if (row->visible()) lows.push_back(row->boundingBox().y);
        return lows;
    };
    addController(list,
                  component("CreatorLayout", R"({"type": 2, "resizeMode": 1, "verticalDirection": 1, "spacingY": 5,
                                                       "paddingTop": 10, "paddingBottom": 2})"));
    EXPECT_EQ(list.size(), (Size{100, 10 + 20 + 5 + 40 + 2})) << "a hidden row takes no room";
    // Filled from the top: 77 - 10 - 20 = 47 for the first row, then 47 - 5 - 40 = 2, which is
    // just the bottom padding.
    EXPECT_THAT(lows(), ElementsAre(47, 2));

    auto& layout = *getController<CreatorLayout>(&list);
    list.children()[1]->setVisible(true);
    // The setters are followed by updateLayout() before anything is measured. The row shown again
    // counts from then on.
    layout.setVerticalDirection(0);
    layout.setSpacingY(0);
    layout.updateLayout();
    EXPECT_EQ(list.size().height, 102);
    // Filled from the bottom and without gaps: the padding of 2, then 2 + 20 = 22 and 22 + 30 =
    // 52. The last row ends at 92, and the top padding of 10 makes 102.
    EXPECT_THAT(lows(), ElementsAre(2, 22, 52));
}

TEST_F(ComponentsTest, EmbeddedLayoutsCountWithTheirNodes) {
    Node list;
    list.setSize({200, 100});
    for (const float height : {20.f, 30.f}) {
        Node& instance = *list.addChild(Node::create());
        // Marks the node as the mere holder of an embedded layout. It gets no size of its own, so
        // the controllers must look past it, up to the list and down to its child.
        instance.setNoStep(true);
        instance.setPosition({15, 0});
        instance.addChild(Node::create())->setSize({50, height});
    }
    Node& first = *list.children()[0]->children()[0];
    addController(first, component("CreatorWidget", R"({"right": 0})"));
    EXPECT_EQ(first.position().x, 200 - 15 - 50) << "aligned to the node that embeds it";
    addController(list,
                  component("CreatorLayout", R"({"type": 2, "resizeMode": 1, "verticalDirection": 0, "spacingY": 4})"));
    EXPECT_EQ(list.size().height, 54);
    // The second one starts after the 20 of the first and the gap of 4. A column sets only y, so x
    // keeps its 15.
    EXPECT_EQ(list.children()[1]->position(), (Vec2{15, 24}));
}

// The hidden child of 99 adds neither its width nor a second gap. The last child is anchored in
// its middle, so its position is 30 + 4 and half of 50.
TEST_F(ComponentsTest, LayoutLinesUpARow) {
    Node row;
    for (const float width : {30.f, 99.f, 50.f}) row.addChild(Node::create())->setSize({width, 10});
    row.children()[1]->setVisible(false);
    row.children()[2]->setAnchor({0.5f, 0});
    addController(row, component("CreatorLayout", R"({"type": 1, "resizeMode": 1, "spacingX": 4})"));
    EXPECT_EQ(row.size().width, 30 + 4 + 50);
    EXPECT_EQ(row.children()[2]->position().x, 30 + 4 + 25);
}

// A controller is added under its full path but found by the last part of it. A controller that
// isn't there, or a null node, gives null.
TEST_F(ComponentsTest, ControllersAreFoundByName) {
    Node node;
    EXPECT_TRUE(addController(node, "UI/CreatorUI/CreatorLayout")) << "the name alone: the default settings";
    EXPECT_EQ(getController(node, "CreatorLayout"), node.component<CreatorLayout>());
    EXPECT_EQ(getController(node, "CreatorWidget"), nullptr);
    EXPECT_EQ(getController<Animation>(nullptr), nullptr);
}

}
}
