#include "engine/render/View.h"
#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Skeleton.h"
#include "src/UI/CreatorNode.h"
#include "src/UI/CreatorUI/CreatorUITools.h"
#include "src/UI/Language/LanguageController.h"
#include "tests/client/UI/PackageFixture.h"

namespace ravo {
namespace {

class KitPiecesTest : public PackageFixture {
protected:
    Node& show(const std::string& path) { return *stage().addChild(CreatorUITools::getInstance().createUi(path)); }
    // Wraps the nodes in the file's outer list, whose first entry is left empty. The path is the
    // same each time, so a second call in one test would overwrite the first layout.
    Node& showNodes(const std::string& nodes) {
        write("shop/ui/shop", "[{}, " + nodes + "]");
        return show("shop/ui/shop");
    }
    void TearDown() override { EXPECT_EQ(log.lines(), std::vector<std::string>()); }
};

TEST_F(KitPiecesTest, PartsHaveTheirNamesAndChildrenCountFromTheMiddle) {
    const Node& built = showNodes(R"({"type": "Window", "name": "root", "title": "SHOP", "close": true, "children": [
        {"type": "Bar", "name": "progress", "percent": 40, "text": "", "names": {"label": "txt_count"}},
        {"type": "Row", "name": "row", "size": [200, 80], "children": [{"name": "mark", "at": [10, 0]}]}]})");
    EXPECT_TRUE(built.item<Button>("root.btn_close"));
    EXPECT_EQ(built.item<Label>("root.title.label")->text(), "SHOP");
    EXPECT_EQ(built.item<ProgressBar>("root.progress.bar")->percentage(), 40);
    // The bar's label is found under the name that "names" gives it.
    EXPECT_TRUE(built.item<Label>("root.progress.txt_count"));
    EXPECT_EQ(built.item("root.row")->position(), Vec2());
    // The row is 200 by 80, so its middle is (100, 40), and a child at [10, 0] ends up at (110,
    // 40).
    EXPECT_EQ(built.item("root.row.mark")->position(), (Vec2{110, 40}));
}

TEST_F(KitPiecesTest, ACaptionFollowsTheLanguageAndStaysOnItsButton) {
    LanguageController::getInstance().setLanguageKey(LANGUAGE::GERMAN);
    const Node& built = showNodes(R"({"type": "Button", "name": "btn", "size": [200, 84],
        "text": {"English": "GO", "German": "JETZT SOFORT EINSAMMELN"}})");
    Label& label = *built.item<Label>("btn.label");
    // The caption is fitted while frames run, so some must pass before its width is read.
    app.play(0.1);
    EXPECT_EQ(label.text(), "JETZT SOFORT EINSAMMELN");
    EXPECT_LT(label.boundingBox().width, 200);
    label.setText("OK");
    app.play(0.1);
    // The shrinking must be undone for a short text, not kept from the long one.
    EXPECT_EQ(label.scale(), (Vec2{1, 1}));
}

TEST_F(KitPiecesTest, TheUprightFormIsTheLayoutWithItsDifferences) {
    write("shop/ui/plain", R"([{}, {"name": "root"}])");
    write("shop/ui/part", R"([{}, {"name": "inner", "v": {"visible": false}}])");
    const Node& wide = showNodes(R"({"name": "root", "children": [
        {"name": "item{n}", "repeat": 3, "step": [100, 50], "at": [0, 10], "v": {"columns": 2}},
        {"type": "UI_FILE", "uiPath": "shop/ui/part"}]})");
    // No file with _v exists here; a "v" on a node deep inside is enough to give the layout an
    // upright form.
    EXPECT_TRUE(hasPortraitLayout("shop/ui/shop"));
    EXPECT_FALSE(hasPortraitLayout("shop/ui/plain"));
    // Three in a row with a step of 100 stand at -100, 0 and 100, each raised by 10.
    EXPECT_EQ(wide.item("root.item3")->position(), (Vec2{100, 10}));
    EXPECT_TRUE(wide.item("root.inner")->visible());

    app.view().setPortrait(true);
    const auto dialog = makeCreatorNode<CreatorNode>("shop/ui/shop");
    const Node& upright = dialog->node();
    // Two columns stand at -50 and 50, two rows at 25 and -25, all raised by 10: item1 is at (-50,
    // 35). The third is alone in its row and so is centered, at (0, -15).
    EXPECT_EQ(upright.item("root.item1")->position(), (Vec2{-50, 35}));
    EXPECT_EQ(upright.item("root.item3")->position(), (Vec2{0, -15}));
    // The "v" of a file that is drawn in through UI_FILE counts as well.
    EXPECT_FALSE(upright.item("root.inner")->visible());
}

TEST_F(KitPiecesTest, TheKitSkeletonPlaysAnyNameAndHasEverySlot) {
    Node& built = showNodes(R"({"type": "Spine", "name": "spine", "slots": {"prize": [0, 30]}})");
    Skeleton& skeleton = *built.item<Skeleton>("spine");
    std::vector<std::string> completed;
    skeleton.setOnComplete([&](const std::string& name) { completed.push_back(name); });
    ASSERT_TRUE(skeleton.play("open_3"));
    app.play(2.5);
    // Exactly one entry: the animation has ended within 2.5 seconds and has not been reported
    // again.
    EXPECT_EQ(completed, std::vector<std::string>{"open_3"});
    EXPECT_EQ(skeleton.slotNode("prize")->position(), (Vec2{0, 30}));
    // "label" is not among the slots of the layout, yet it gets a node of its own.
    EXPECT_NE(skeleton.slotNode("label"), skeleton.slotNode("prize"));
}

}
}
