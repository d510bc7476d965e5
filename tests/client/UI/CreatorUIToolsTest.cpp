/*
 * Layouts are written as JSON into a package tree, built into nodes by CreatorUITools, and checked
 * by looking nodes up by path. Faulty data is checked through the log: a bad record should cost a
 * line and leave the rest standing, while an unusable file gives null. Most tests write the same
 * file, shop/ui/shop, anew, so a build has to read what was written last. The last tests cover the
 * limits on nesting and copies, and the class that wires controls to a built layout.
 */
#include "src/UI/CreatorUI/CreatorUITools.h"

#include "bench/Bench.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "src/UI/CreatorNode.h"
#include "tests/client/UI/PackageFixture.h"

namespace ravo {
namespace {

class CreatorUIToolsTest : public PackageFixture {
protected:
    // The caller owns the tree and must keep it for as long as it uses nodes found inside. Null
    // means that there was no layout to build.
    Own<Node> build(const std::string& path) { return CreatorUITools::getInstance().createUi(path); }
    // `nodes` is one record or several parted by commas, without the brackets of a list.
    Own<Node> buildNodes(const std::string& nodes) {
        writeLayout("shop/ui/shop", nodes);
        return build("shop/ui/shop");
    }
};

// A single record, so that it can be joined to others inside a list.
constexpr const char* kButton =
    R"({"type": "RVButton", "name": "button_choose", "texture_normal": "commonImages/common_coin.png"})";

TEST_F(CreatorUIToolsTest, AppliesCommonFieldsAndTheirDefaults) {
    const auto built = buildNodes(R"(
        {"type": "RVNode", "name": "plain", "children": [{"type": "RVNode"}]},
        {"type": "RVNode", "name": "full", "position": {"x": 3, "y": 4, "z": 0}, "anchor": {"x": 0, "y": 1}, "scale": {"x": 2, "y": 3},
         "rotation": -90, "visible": false, "opacity": 153, "color": [1, 2, 3, 255], "content_size": {"width": 50, "height": 60},
         "children": [{"type": "RVNode", "name": "inner"}]})");
    // This record gives nothing but a name and a child, so the values checked here are the
    // defaults.
    const Node& plain = *built->item("plain");
    EXPECT_EQ(plain.anchor(), (Vec2{0.5f, 0.5f}));
    EXPECT_EQ(plain.scale(), (Vec2{1, 1}));
    EXPECT_TRUE(plain.visible());
    EXPECT_EQ(plain.opacity(), 255);
    EXPECT_EQ(plain.children().size(), 1u) << "a node without a name is built";

    const Node& full = *built->item("full");
    EXPECT_EQ(full.position(), (Vec2{3, 4}));
    EXPECT_EQ(full.anchor(), (Vec2{0, 1}));
    EXPECT_EQ(full.scale(), (Vec2{2, 3}));
    EXPECT_EQ(full.rotation(), -90);
    EXPECT_FALSE(full.visible());
    EXPECT_EQ(full.opacity(), 153);
    EXPECT_EQ(full.color(), (Color{1, 2, 3, 255}));
    EXPECT_EQ(full.size(), (Size{50, 60}));
    // find() takes a path with slashes, item() one with dots.
    EXPECT_TRUE(built->find("full/inner")) << "a hidden node is built with its children";
    // An empty log shows that each field of the full record is known and has the right type.
    EXPECT_EQ(log.lines(), std::vector<std::string>{});
}

TEST_F(CreatorUIToolsTest, EmbeddedLayoutsAddNoStepToPaths) {
    writeLayout("common/ui/rank_icon",
                std::string(R"({"type": "RVNode", "name": "light", "position": {"x": 5, "y": 0}}, )") + kButton);
    writeLayout("common/ui/panel",
                R"({"type": "RVNode", "name": "root", "children": [{"type": "RVNode", "name": "desc"}]})");
    // One file is embedded three times under different names. Those names must not turn up in the
    // paths, or clips and language settings written for the small layout would miss their nodes.
    const auto built = buildNodes(R"(
        {"type": "RVNode", "name": "list", "children": [
          {"type": "UI_FILE", "uiPath": "common/ui/rank_icon", "ui_file_name": "icon_1", "position": {"x": 100, "y": 20, "z": 0}},
          {"type": "UI_FILE", "uiPath": "common/ui/rank_icon", "ui_file_name": "icon_2", "position": {"x": 200, "y": 20, "z": 0}},
          {"type": "UI_FILE", "uiPath": "common/ui/rank_icon", "ui_file_name": "icon_3", "position": {"x": 300, "y": 20, "z": 0}}]},
        {"type": "RVNode", "name": "root", "children": [{"type": "RVNode", "name": "own"}]},
        {"type": "UI_FILE", "uiPath": "common/ui/panel"})");

    std::vector<std::string> paths;
    std::vector<float> places;
    // The button gives no position, so its point (36, 36) lies on the origin of its instance. Its
    // x in the world is then the x of the instance: 100, 200 and 300.
    for (const auto& [path, button] : layoutButtons(*built))
        paths.push_back(path), places.push_back(button->worldPoint({36, 36}).x);
    EXPECT_EQ(paths, std::vector<std::string>(3, "list.button_choose"));
    EXPECT_EQ(places, (std::vector<float>{100, 200, 300})) << "one button an instance, in their order";
    EXPECT_EQ(built->item("list")->children().size(), 3u) << "one child an instance";
    // The place within the instance, 5, and not 105 from the list.
    EXPECT_EQ(built->item("list.light")->position(), (Vec2{5, 0}))
        << "as in its own layout: clips and overrides rely on it";
    // Looking for a direct child passes through the holders of embedded layouts as well.
    EXPECT_EQ(built->item("list.light"), built->item("list")->childByName("light"));
    EXPECT_TRUE(built->item("root.own"));
    // The first root has no "desc", so the search must go on to the next node of that name instead
    // of giving up there.
    EXPECT_TRUE(built->item("root.desc")) << "the second of two nodes named root has it";
}

TEST_F(CreatorUIToolsTest, BuildsUnderAGivenNode) {
    writeLayout("shop/ui/row", R"({"type": "RVNode", "name": "title"}, {"type": "RVNode", "name": "root"})");
    Node owner;
    // The nodes go below the given owner, and the answer is that owner itself. For a layout that
    // doesn't exist it is null.
    EXPECT_EQ(CreatorUITools::getInstance().createUiNode("shop/ui/row", owner), &owner);
    EXPECT_TRUE(owner.childByName("title"));
    EXPECT_EQ(CreatorUITools::getInstance().createUiByNode("shop/ui/none", owner), nullptr);
    EXPECT_EQ(build("shop/ui/none"), nullptr);
}

TEST_F(CreatorUIToolsTest, BrokenDataGivesALineAndTheRestOfTheScreen) {
    // These two embed each other, for the last case of the table. They have to be on disk before
    // that case is built.
    writeLayout("shop/ui/loop", R"({"type": "UI_FILE", "uiPath": "shop/ui/loop2"})");
    writeLayout("shop/ui/loop2", R"({"type": "UI_FILE", "uiPath": "shop/ui/loop"})");
    const struct {
        const char* node;
        const char* line;
    } kCases[] = {
        {R"({"type": "RVGlobe", "name": "a"})", "shop/ui/shop: a: unknown node type \"RVGlobe\""},
        {R"({"type": "RVNode", "name": "a", "opacity": "half"})", "a: opacity should be a number, is a text"},
        {R"({"type": "RVNode", "name": "a", "postion": {"x": 1, "y": 1}})", "a: unknown field \"postion\""},
        {R"({"type": "RVNode", "name": "a", "color": [1, 2, 300, 4]})", "a: color should be four numbers"},
        {R"({"type": "RVNode", "name": "a", "children": 5})", "a: children should be a list"},
        {R"({"type": "RVNode", "name": "a", "children": [7]})", "a.node: should be a record, is a number"},
        {R"({"type": "RVNode", "name": "a", "controllerList": ["UI/CreatorUI/Gravity"]})",
         "unknown component \"UI/CreatorUI/Gravity\""},
        {R"({"type": "RVSprite", "name": "a", "frame": "shop/textures/main/none.png"})",
         "a: no frame \"shop/textures/main/none.png\""},
        {R"({"type": "RVSprite", "name": "a", "texture": "../../etc/secret.png"})",
         "leads out of the resource folders"},
        {R"({"type": "Image", "name": "a", "image": "shop/textures/main/none.png"})", "a: no image"},
        {R"({"type": "Panel", "name": "a", "family": "plaid"})", "a: no image \"kit/textures/plaid/panel.png\""},
        {R"({"type": "Text", "name": "a", "style": "loud"})", "a: unknown text style"},
        {R"({"type": "RVSprite", "name": "a"})", "a: needs either frame or texture"},
        {R"({"type": "RVBMFont", "name": "a", "font_name": "shop/fonts/none.fnt", "text": "1"})",
         "a: no font \"shop/fonts/none.fnt\""},
        {R"({"type": "RVSpine", "name": "a", "spine": {"name": "shop/spines/none/spine"}})", "a: no skeleton"},
        {R"({"type": "UI_FILE", "uiPath": "shop/ui/none"})", "no layout \"shop/ui/none\""},
        {R"({"type": "UI_FILE", "uiPath": "/etc/none"})", "no layout \"/etc/none\""},
        {R"({"type": "UI_FILE", "uiPath": "shop/ui/loop"})", "\"shop/ui/loop\" embeds itself"},
    };
    for (const auto& [node, line] : kCases) {
        // A new capture for each case, so a line from an earlier one can't pass the check. The
        // fixture has a member `log` too, but before `::` C++ looks only for namespaces and types.
        const log::Capture lines;
        // The faulty record comes first, so finding "after" proves that the build went on behind
        // it.
        const auto built = buildNodes(node + std::string(R"(, {"type": "RVNode", "name": "after"})"));
        // An assertion and not an expectation, as the next line reads through the pointer.
        ASSERT_TRUE(built) << node;
        EXPECT_TRUE(built->item("after")) << node;
        EXPECT_TRUE(lines.has(line)) << node << "\n" << testing::PrintToString(lines.lines());
    }
    // Here the file as a whole is of no use: empty, no JSON, a list without a record, or no list.
    // The answer is null and not an empty tree.
    for (const char* content : {"", "{]", "[]", "5"}) {
        write("shop/ui/bad", content);
        EXPECT_EQ(build("shop/ui/bad"), nullptr) << content;
    }
    EXPECT_EQ(build("../shop/ui/shop"), nullptr);
}

// None of these files embeds itself, so the check for loops doesn't stop them. Each wide file
// embeds the next one 41 times, and three levels already make 41 * 41 * 41 = 68,921 pieces. Each
// deep file puts 250 nodes inside each other, far beyond the limit of 100.
TEST_F(CreatorUIToolsTest, LayoutsWithoutEndStopAtALimit) {
    const auto embed = [](const std::string& path) { return R"({"type": "UI_FILE", "uiPath": ")" + path + R"("})"; };
    for (int file = 0; file < 12; ++file) {
        const std::string next = std::to_string(file + 1);
        // The last pair names file 12, which the loop doesn't write.
        std::string wide = embed("bomb/ui/wide" + next), deep = embed("bomb/ui/deep" + next);
        for (int i = 0; i < 40; ++i) wide += ", " + embed("bomb/ui/wide" + next);
        for (int i = 0; i < 250; ++i) deep = R"({"type": "RVNode", "children": [)" + deep + "]}";
        writeLayout("bomb/ui/wide" + std::to_string(file), wide);
        writeLayout("bomb/ui/deep" + std::to_string(file), deep);
    }
    // Reaching a limit still gives a tree: what was built until then is kept.
    EXPECT_TRUE(build("bomb/ui/deep0"));
    EXPECT_TRUE(log.has("more than 100 nodes inside each other"));
    log::setLevel(log::Level::Off);  // the same line for every piece
    EXPECT_TRUE(build("bomb/ui/wide0"));
    // The level is set by a free function and not through the fixture, so it is put back by hand.
    log::setLevel(log::Level::Info);
    EXPECT_TRUE(log.has("the rest is left out"));
}

TEST_F(CreatorUIToolsTest, CreatorNodeWiresItsOwnControlsOnce) {
    // The layout is named in the constructor, while the controls are looked up in loadControls(),
    // when the nodes exist.
    struct Dialog : CreatorNode {
        Dialog() : CreatorNode("shop/ui/dialog") {}
        void loadControls() override {
            ++loads;
            addTouchEvent(root()->item("btn_ok"), [this] { ++taps; });
            // The layout has no such button. Wiring it must do nothing, and must not keep the
            // others from working.
            addTouchEvent(root()->item("btn_missing"), [this] { ++taps; });
        }
        int loads = 0, taps = 0;
    };
    writeLayout("shop/ui/dialog", R"({"type": "RVNode", "name": "root", "children": [
        {"type": "RVButton", "name": "btn_ok", "texture_normal": "commonImages/common_coin.png"}]})");
    // The stage takes the dialog over, so the reference holds for as long as it stays there.
    Dialog& dialog = *stage().addChild(makeCreatorNode<Dialog>());
    EXPECT_EQ(dialog.loads, 1);
    // One tap counts once. Controls wired twice would give two.
    dialog.node().item<Button>("root.btn_ok")->tap();
    EXPECT_EQ(dialog.taps, 1);
}

TEST_F(CreatorUIToolsTest, CopiesCostNoMoreThanALayoutMay) {
    std::string numbers;
    // In each copy "{n}" stands for its number. The text is 1.2 million characters long, so 200
    // copies would have to work through 240 million.
    for (int i = 0; i < 400'000; ++i) numbers += "{n}";
    // The clock starts after the long text was put together, so the bound covers the writing and
    // building of the layout alone.
    const double start = bench::threadSeconds();
    const auto built = buildNodes(R"({"type": "RVTTFFont", "name": "n{n}", "repeat": 200, "text": ")" + numbers + R"("},
                      {"type": "RVNode", "name": "last"})");
    EXPECT_LT(bench::threadSeconds() - start, 5);
    // The limit cuts the copies short, not the layout: the node behind them is still built.
    EXPECT_TRUE(built->find("n1") && built->find("last"));
    EXPECT_FALSE(built->find("n200"));
    EXPECT_TRUE(log.has("too much memory"));
}

}
}
