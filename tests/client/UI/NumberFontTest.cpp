/*
 * Checks that a missing font leaves the text readable, that each look turns a value into the right
 * string, and that a fixed label is exchanged when the language changes. Labels are measured
 * against ones made directly, since the App draws nothing.
 */
#include "src/UI/NumberFont.h"

#include "src/Common/RavoState.h"
#include "src/UI/Language/LanguageController.h"
#include "tests/client/UI/GameFixture.h"

namespace ravo {
namespace {

class NumberFontTest : public GameFixture {};

TEST_F(NumberFontTest, AMissingFontStillShowsTheText) {
    // The size 99 asked for below is not used for a missing font: the width is that of the system
    // font at 30.
    const Size plain = Label::system("1,234", 30)->size();
    for (const char* font : {"nowhere/coins.fnt", "nowhere/fnt/text.ttf", "3"}) {
        const auto label = FONTS::create(font, "1,234", 99);
        EXPECT_EQ(label->text(), "1,234");
        EXPECT_EQ(label->size().width, plain.width) << font;
    }
    // Without a size, a font that exists is set at 18.
    EXPECT_EQ(FONTS::create("fonts/text.ttf", "1")->size().height,
              Label::ttf("fonts/text.ttf", 18, "1")->size().height);
    EXPECT_EQ(getFntWidth(nullptr), 0);
}

TEST_F(NumberFontTest, ShowsNumbersInItsLook) {
    struct Case {
        NumberLook look;
        Value value;
        const char* text;
    };
    // A number is shortened unless the look says otherwise: showAll keeps the digits with commas,
    // isNormal keeps them without. Text that is no number passes unchanged.
    for (const Case& each : std::initializer_list<Case>{{{.prev = "X"}, 1234567, "X1.23M"},
                                                        {{.prev = "X", .showAll = true}, 1234567, "X1,234,567"},
                                                        {{.formatCount = 5}, 1234567, "1.23M"},
                                                        {{.formatCount = 5}, "", ""},
                                                        {{.isNormal = true}, "SOON", "SOON"},
                                                        {{.isNormal = true}, 1234567, "1234567"}}) {
        NumberFont number("sys", each.look);
        EXPECT_EQ(number.setString(each.value), each.text);
        // The returned string and the label on screen must agree.
        EXPECT_EQ(dynamic_cast<Label&>(*number.children()[0]).text(), each.text);
    }
}

TEST_F(NumberFontTest, FixedLabelsFollowTheLanguage) {
    Label* english = stage().addChild(Label::system("SPIN"));
    english->setPosition({100, 50});
    english->setName("spin");
    EXPECT_EQ(localize(*english, 1), english);
    LanguageController::getInstance().setLanguageKey(LANGUAGE::GERMAN);
    // With 3 the label stays even in German; with 1 it is replaced.
    EXPECT_EQ(localize(*english, 3), english);
    const Label* german = localize(*english, 1);
    EXPECT_EQ(german->text(), "spin_german");
    // The replacement stands 10 further right at the same height.
    EXPECT_EQ(german->position(), Vec2(110, 50));
    // It also takes over the name, so a later search finds it.
    EXPECT_EQ(stage().childByName("spin"), german);
}

}
}
