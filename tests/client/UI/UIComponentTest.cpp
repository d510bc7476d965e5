/*
 * Attaches behaviours to plain nodes through ctorUIComponent and checks what they do to the node.
 * Setters return the component, so a test configures it in one chain, then changes a language, a
 * value or the time and reads the node itself. Sizes and scales found on the node at the start
 * serve as the full or resting state that later changes are measured against.
 */
#include "src/UI/UIComponent.h"

#include "engine/scene/Button.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/libUI.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {

struct UIComponentTest : GameFixture {
    Label* label() { return stage().addChild(libUI::createFontTTF("fonts/text.ttf", 40)); }
};

TEST_F(UIComponentTest, ALabelSaysItsTextInEveryLanguage) {
    auto& languages = LanguageController::getInstance();
    Label* shown = label();
    auto& text = ctorUIComponent<LanguageLabel>(shown);
    // Each text is given once and read in two languages, so the label must follow a language
    // change by itself. A number is either filled in, as in "3 DAYS", or picks a part of the text,
    // as 2 does for content_exit; 5 finds no part and gives an empty text. A string_base is shown
    // untranslated, and a string_list without German falls back to its English entry.
    const std::tuple<LanguageText, const char*, const char*> texts[] = {
        {{"COMMON_BUTTON.open"}, "OPEN", "ÖFFNEN"},
        {{"COMMON.x_days", {3}}, "3 DAYS", "3 TAGE"},
        {{"COMMON_POP.content_exit", {2}}, "and close the game?", "und das Spiel beenden?"},
        {{"COMMON_POP.content_exit", {5}}, "", ""},
        {{.string_key = "COMMON.days", .string_format = "2 %s"}, "2 DAYS", "2 TAGE"},
        {{.string_base = "85%"}, "85%", "85%"},
        {{.string_list = {{"English", "COOL"}}}, "COOL", "COOL"}};
    for (const auto& [config, english, german] : texts) {
        text.setStringConfig(config);
        languages.setLanguageKey(LANGUAGE::ENGLISH);
        EXPECT_EQ(shown->text(), english);
        languages.setLanguageKey(LANGUAGE::GERMAN);
        EXPECT_EQ(shown->text(), german);
    }
    // Upper case must reach letters beyond ASCII, such as ü, and leave signs without case as they
    // are.
    text.setStringCase(LANGUAGE_STRING_CASE::UPPER).setStringConfig({.string_base = "für 3 Tage über 10 × 金幣"});
    EXPECT_EQ(shown->text(), "FÜR 3 TAGE ÜBER 10 × 金幣");
}

TEST_F(UIComponentTest, ALongTextShrinksAndAShortOneGrowsBack) {
    Label* shown = label();
    // Set before the component is attached, so that 0.8 and not 1 is the scale a short text
    // returns to.
    shown->setScale(0.8f);
    auto& text = ctorUIComponent<LanguageLabel>(shown).setOriginMaxWidth(200);
    text.setStringConfig({.string_base = "a text that is far too long for its place"});
    EXPECT_NEAR(text.getLanguageSize().width, 200, 0.1);
    text.setStringConfig({.string_base = "no"});
    EXPECT_FLOAT_EQ(shown->scale().x, 0.8f);
}

TEST_F(UIComponentTest, ABehaviourIsAttachedOnceAndAMissingNodeIsNoFault) {
    Label* shown = label();
    EXPECT_EQ(&ctorUIComponent<LanguageLabel>(shown), &ctorUIComponent<LanguageLabel>(shown));
    EXPECT_TRUE(hasUIComponent<LanguageLabel>(shown));
    EXPECT_FALSE(hasUIComponent<ScaleBubble>(shown));
    // A null node still yields a component whose calls can be chained, so callers need no check of
    // their own.
    ctorUIComponent<CommonButton>(nullptr).label().setStringConfig({"COMMON_BUTTON.ok"});
}

TEST_F(UIComponentTest, ABubbleOpensAndFoldsUpByItself) {
    Node* node = box({100, 50});
    // Opening, waiting and folding take 0.1 + 1 + 0.1 = 1.2, which the 0.2 and 1.1 played below
    // just exceed.
    auto& bubble = ctorUIComponent<ScaleBubble>(node).setOptions({.showTime = 0.1f, .hideTime = 0.1f, .autoDelay = 1});
    int ended = 0;
    const auto end = [&] { ++ended; };
    bubble.updateShow({.opposite = true, .onShowEnd = end});
    app.play(0.2);
    EXPECT_EQ(ended, 1);
    EXPECT_FLOAT_EQ(node->scale().x, 1);
    app.play(1.1);
    EXPECT_FALSE(node->visible());
    bubble.updateShow({.onShowEnd = end});
    // No time passes before the checks, so the quiet call must hide the node at once. The expected
    // 3 is one end for each updateShow call, the interrupted one included.
    bubble.updateShow({.show = false, .quiet = true, .onShowEnd = end});  // in the middle of the first motion
    EXPECT_EQ(ended, 3);
    EXPECT_FALSE(node->visible());
}

TEST_F(UIComponentTest, ABarGrowsFromItsLeftEndWithAGlowOnTop) {
    // With the anchor in the middle, shrinking from 300 to 120 would shift the left end by 90
    // unless the position is corrected.
    for (const float anchor : {0.0f, 0.5f}) {
        Node* bar = box({300, 20});
        bar->setAnchor({anchor, 0.5f});
        const float left = bar->boundingBox().x;
        Node* glow = box({10, 10});
        auto& progress = ctorUIComponent<Scale9ProgressBar>(bar).setTopSpine(glow);
        progress.setPercentage(40);
        EXPECT_FLOAT_EQ(bar->boundingBox().x, left);
        EXPECT_FLOAT_EQ(bar->size().width, 120);
        EXPECT_FLOAT_EQ(glow->position().x, left + 120);
        // A value above 100 stops at the full width of 300, where the glow disappears.
        progress.progressTo(0.5f, 250);
        app.play(0.6);
        EXPECT_FLOAT_EQ(bar->size().width, 300);
        EXPECT_FALSE(glow->visible());
    }
}

TEST_F(UIComponentTest, EveryPlayerHasAPicture) {
    Node* holder = box({100, 100});
    auto& head = ctorUIComponent<CommonHead>(holder);
    for (const int64_t id : {0, 1, 12, 13, -5, 1'000'000'007}) {
        head.updateHead({.user_icon_id = id, .head_size = 72});
        // Each update replaces the former picture instead of adding one. The assertion stops the
        // test before the child is looked up.
        ASSERT_EQ(holder->children().size(), 1) << id;
        EXPECT_FLOAT_EQ(holder->childByName("head")->scale().x, 0.5f);
    }
    EXPECT_TRUE(log.lines().empty());
}

}
