/*
 * Checks how the chosen language reaches the screen: through tables that alter nodes, through
 * functions tied to a node, and through texts looked up by key. A table leads from a node's path
 * to a row per language, and a row holds the properties to change. Tests set the language on the
 * one shared controller, apply a table or ask for a text, and compare the result. Packages and
 * text files are written to a test folder, so that a missing one can be tried as well.
 */
#include "src/UI/Language/LanguageController.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Event/EventCenter.h"
#include "tests/client/UI/PackageFixture.h"

namespace ravo {
namespace {

class LanguageControllerTest : public PackageFixture {
protected:
    LanguageController& languages() { return LanguageController::getInstance(); }
    // The package is where a row's image paths start; the path "" in a table means the node
    // itself.
    void apply(Node& node, const char* table, const char* package = "commonImages") {
        languages().updateLanguageByConfig(node, {.down_key = package, .node = json::parse(table)});
    }
};

TEST_F(LanguageControllerTest, KeepsTheLanguageAndNamesItsPackages) {
    EXPECT_EQ(languages().getLanguageKey(), LANGUAGE::ENGLISH);
    EXPECT_EQ(languages().getActivityLanguageResSuffix(), "");
    // An unknown name is ignored and the language stays as it was.
    languages().setLanguageKey("Klingon");
    EXPECT_FALSE(languages().isChangedLanguage());
    languages().setLanguageKey(LANGUAGE::GERMAN);
    EXPECT_TRUE(languages().isChangedLanguage());
    EXPECT_EQ(languages().getActivityLanguageResSuffix(), "_german");
    EXPECT_EQ(languages().getActivityLanguageResSuffix(LANGUAGE::JAPANESE), "_japanese");
    EXPECT_EQ(languages().getResLanguageKey("chinese"), LANGUAGE::CHINESE);
    EXPECT_EQ(languages().getResLanguageKey("coins"), "");
    // A controller made afresh must come up in German, so the choice is stored outside the object.
    EXPECT_EQ(LanguageController().getLanguageKey(), LANGUAGE::GERMAN) << "the next start knows it";
}

TEST_F(LanguageControllerTest, ChoosesTheRowOfTheLanguageElseTheDefault) {
    // The child has a row for English only: in the other languages there is no default either, and
    // it keeps its x of 7. "child/none" names no node, which must pass without a line in the log.
    const char* table = R"({"": {"English": {"pos_x": 1}, "Chinese": {"pos_x": 2}, "default": {"pos_x": 3}},
                            "child": {"English": {"pos_x": 1}}, "child/none": {"default": {"pos_x": 9}}})";
    const struct {
        std::string_view language;
        float own, child;
    } kCases[] = {
        {LANGUAGE::ENGLISH, 1, 1}, {LANGUAGE::CHINESE, 2, 7}, {LANGUAGE::GERMAN, 3, 7}, {LANGUAGE::JAPANESE, 3, 7}};
    for (const auto& [language, own, child] : kCases) {
        Node node;
        node.addChild(Node::create())->setName("child");
        node.childByName("child")->setPosition({7, 8});
        languages().setLanguageKey(language);
        apply(node, table);
        EXPECT_EQ(node.position().x, own) << language;
        EXPECT_EQ(node.childByName("child")->position(), (Vec2{child, 8})) << language;
    }
    EXPECT_EQ(log.lines(), std::vector<std::string>{});
}

TEST_F(LanguageControllerTest, ARowChangesOnlyWhatItNames) {
    auto label = Label::system("old");
    label->setPosition({5, 6});
    label->setScale({2, 3});
    label->setOutline({1, 2, 3, 255}, 4);
    // Half of a pair may be named alone: scale_x makes (2, 3) into (4, 3), and the stroke's size
    // changes while its color stays. The %s is kept as it stands, since a row's text is not filled
    // in.
    apply(*label,
          R"({"": {"English": {"label": "%s left\n", "pos_y": 9, "scale_x": 4, "anchor_point_x": 0, "stroke_size": 2,
                                       "line_height": 30, "color": [1, 1, 1, 255]}}})");
    EXPECT_EQ(label->text(), "%s left\n");
    EXPECT_EQ(label->position(), (Vec2{5, 9}));
    EXPECT_EQ(label->scale(), (Vec2{4, 3}));
    EXPECT_EQ(label->anchor(), (Vec2{0, 0.5f}));
    EXPECT_EQ(label->outlineColor(), (Color{1, 2, 3, 255}));
    EXPECT_EQ(label->outlineWidth(), 2);
    // "scale" on its own sets both directions.
    apply(*label, R"({"": {"default": {"scale": 0.5}}})");
    EXPECT_EQ(label->scale(), (Vec2{0.5f, 0.5f}));
    EXPECT_EQ(log.lines(), std::vector<std::string>{});
}

TEST_F(LanguageControllerTest, AButtonKeepsTheImagesThatARowDoesNotName) {
    const auto button = Button::create("commonImages/common_coin.png", "commonImages/common_coin.png");
    // Both frames start from the same image, so the pressed one can only differ later if the row
    // has replaced it.
    const SpriteFramePtr normal = button->normalFrame(), pressed = button->pressedFrame();
    std::filesystem::create_directories(folder / "commonImages");
    std::filesystem::copy(app.files().resolve("commonImages/common_coin.png"), folder / "commonImages/other.png");
    // Tells the file system that the folder has new content before the image is asked for.
    app.files().changed();
    apply(*button, R"({"": {"default": {"pressed": "other.png"}}})");
    EXPECT_EQ(button->normalFrame(), normal);
    EXPECT_NE(button->pressedFrame(), pressed);
}

TEST_F(LanguageControllerTest, ImagesComeFromTheLanguagesPackage) {
    const auto sprite = std::make_unique<Sprite>(nullptr);
    const char* table = R"({"": {"default": {"path": "common_coin.png"}}})";
    apply(*sprite, table);
    ASSERT_TRUE(sprite->frame());
    const SpriteFramePtr english = sprite->frame();

    languages().setLanguageKey(LANGUAGE::GERMAN);
    apply(*sprite, table);
    // The same table now points to commonImages_german, because the suffix of the language is
    // added to the package.
    EXPECT_EQ(sprite->frame(), english) << "no German package: the old image stays";
    EXPECT_TRUE(log.has("no image \"commonImages_german/common_coin.png\""));
    std::filesystem::create_directories(folder / "commonImages_german");
    std::filesystem::copy(app.files().resolve("commonImages/common_coin.png"),
                          folder / "commonImages_german/common_coin.png");
    app.files().changed();
    apply(*sprite, table);
    EXPECT_NE(sprite->frame(), english);
    // A path that climbs out of its package is refused and logged.
    apply(*sprite, R"({"": {"default": {"path": "../common_coin.png"}}})");
    EXPECT_TRUE(log.has("leads out of the resource folders"));
}

TEST_F(LanguageControllerTest, TellsTheScreenThatItIsDone) {
    Node node;
    std::vector<bool> calls;
    for (int i = 0; i < 2; ++i)
        languages().updateLanguageByConfig(node, {}, [&](bool first) { calls.push_back(first); });
    // The flag is true only for the first update of this node.
    EXPECT_EQ(calls, (std::vector<bool>{true, false}));
}

TEST_F(LanguageControllerTest, ANodesOwnFunctionFollowsTheLanguage) {
    std::string heard;
    auto node = Node::create();
    languages().updateLanguageByFunc(*node, [&](std::string_view language) { heard += language.front(); });
    languages().setLanguageKey(LANGUAGE::GERMAN);
    languages().setLanguageKey(LANGUAGE::GERMAN);
    node.reset();
    languages().setLanguageKey(LANGUAGE::JAPANESE);
    // E comes from registering, which calls the function at once, and G from the first change.
    // Setting German again changes nothing, and after the node is gone its function is no longer
    // called.
    EXPECT_EQ(heard, "EG");
}

TEST_F(LanguageControllerTest, LooksTextsUpByKey) {
    faults.expect("language key");
    write(
        "language_german/src/German/DailyMission_German_Language",
        R"x({"title": "Aufgaben", "left": "Noch %s von %d (%s%%)", "lines": ["Hol dir", "%s Münzen"], "discount": "100% sicher"})x");
    // The group WT_SHORT_GAME belongs to the file WTShortGame, so capitals in file names do not
    // simply follow the underscores.
    write("language_german/src/German/WTShortGame_German_Language", R"({"rank": "Platz"})");
    write("language_english/src/English/DailyMission_English_Language", R"({"new": "NEW MISSION"})");
    languages().setLanguageKey(LANGUAGE::GERMAN);
    const auto text = [&](const char* key, std::vector<Value> values = {}) {
        return languages().getLanguageString(key, values);
    };
    EXPECT_EQ(text("DAILY_MISSION.title"), "Aufgaben");
    EXPECT_EQ(text("WT_SHORT_GAME.rank"), "Platz");
    EXPECT_EQ(text("DAILY_MISSION.new"), "NEW MISSION") << "English stands in";
    // %d cuts 5.9 down to 5, %% becomes a single sign, and the value too many is ignored.
    EXPECT_EQ(text("DAILY_MISSION.left", {2, 5.9, 40, "spare"}), "Noch 2 von 5 (40%)");
    EXPECT_EQ(text("DAILY_MISSION.left", {2}), "Noch 2 von %d (%s%)") << "what has no value stays";
    EXPECT_EQ(text("DAILY_MISSION.left", {"%s%n"}), "Noch %s%n von %d (%s%)") << "a value is no format";
    // "% s" would be a placeholder to printf, but here it has to stay text.
    EXPECT_EQ(text("DAILY_MISSION.discount"), "100% sicher");
    // For a list the first value picks the line, counting from 1, and the rest fill it in: {2,
    // 500} takes the second line and puts 500 into it. Numbers outside 1 to 2 give an empty text.
    EXPECT_EQ(text("DAILY_MISSION.lines", {1}), "Hol dir");
    EXPECT_EQ(text("DAILY_MISSION.lines", {2, 500}), "500 Münzen");
    for (const int none : {0, 3, -1}) EXPECT_EQ(text("DAILY_MISSION.lines", {none}), "");
    // Unknown keys, unknown groups, a key without a dot and one that looks like a path all give an
    // empty text.
    for (const char* none : {"DAILY_MISSION.none", "NO_GROUP.title", "title", "", "../X.a"})
        EXPECT_EQ(text(none), "") << none;
    std::string heard = "nothing";
    EventCenter::getInstance().registerEvent(EVENTNAMES::USER::LANGUAGE_CHANGED, "test",
                                             [&] { heard = text("DAILY_MISSION.title"); });
    languages().setLanguageKey(LANGUAGE::ENGLISH);
    // The English file has no "title", so any text here would be left over from the German table.
    EXPECT_EQ(text("DAILY_MISSION.title"), "") << "another language, another table";
    // The listener asks for the text during the change, so the old table must be gone before the
    // event is sent.
    EXPECT_EQ(heard, "") << "also for who hears of the change";
}

}
}
