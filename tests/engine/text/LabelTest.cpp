/*
 * Checks how Label measures, breaks and aligns text, and what it does with missing or broken
 * fonts, on an App that draws nothing. Most expected widths are measured with other labels through
 * width(), so the cases rest on proportions and not on the pixel counts of one font. lines()
 * rebuilds the line breaks from the letter boxes for the wrapping tests to compare.
 */
#include "engine/scene/Label.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/render/Fonts.h"
#include "engine/storage/Files.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>

#include <chrono>
#include <fstream>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::FloatNear;

/// Measures without a GL context. Files of `folder` come before the build's resources.
struct LabelTest : testing::Test {
    LabelTest() { app.files().addSearchPath(folder.path()); }

    // The unnamed stream is destroyed, and so flushed and closed, at the end of its statement;
    // changed() therefore runs when the bytes are already written.
    void write(const std::string& name, std::string_view bytes) {
        std::ofstream(folder / name, std::ios::binary) << bytes;
        app.files().changed();
    }
    static float width(std::string_view text, float size = 20) { return Label::system(text, size)->size().width; }

    /// What stands on each line, without blanks.
    static std::vector<std::string> lines(const Label& label) {
        std::vector<std::string> result;
        // NAN differs from every number, so the first letter opens a line and result.back() below
        // never meets an empty list.
        float y = NAN;
        size_t letter = 0;
        for (size_t at = 0; at < label.text().size();) {
            const char32_t c = utf8::next(label.text(), at);
            // Blanks and line feeds have no letter box, so the index moves only for visible
            // letters: the W behind the line feed in AlignsEachLineInTheBox is letter 2.
            if (c == ' ' || c == '\n') continue;
            const Rect box = label.letterBox(letter++);
            if (box.y != y) result.emplace_back();
            y = box.y;
            utf8::append(result.back(), c);
        }
        EXPECT_EQ(letter, label.letterCount());
        return result;
    }

    // Has to stand before app: members are destroyed in reverse order, so the folder outlives the
    // App that searches it.
    TempFolder folder;
    App app{{.draws = false}};
};

TEST_F(LabelTest, SizeFollowsEachChangeAtOnce) {
    auto label = Label::system("88", 20);
    const Size small = label->size();
    EXPECT_GT(small.width, 20);
    label->setText("8888");
    EXPECT_FLOAT_EQ(label->size().width, 2 * small.width);
    label->setFontSize(40);
    EXPECT_FLOAT_EQ(label->size().width, 4 * small.width);
    label->setText("8\n8\n");
    // The line feed at the end opens a third, empty line that counts: 3 lines at twice the font
    // size are 6 small heights, and 3 lines of 50 are 150 below.
    EXPECT_FLOAT_EQ(label->size().height, 6 * small.height);
    label->setLineHeight(50);
    EXPECT_FLOAT_EQ(label->size().height, 150);
    label->setText("");
    EXPECT_EQ(label->size().width, 0);

    label->setText("Steuerr\u00FCckerstattung");
    const float wide = label->size().width;
    label->setFontVersion(1);
    EXPECT_LT(label->size().width, wide);
    EXPECT_GT(label->size().width, 0.85f * wide);
}

TEST_F(LabelTest, WrapsWhereItsScriptBreaks) {
    const struct {
        std::string text;
        // 0 sets no limit, so only line feeds break the text. The ideographs are 20 wide at size
        // 20: 81 holds four of them, 61 three.
        float box;
        // As lines() gives them, without blanks. In the case with the stop, four ideographs would
        // fit, but the stop would then begin the next line, so the one before it moves down too
        // and the split is 3 and 3.
        std::vector<std::string> lines;
    } cases[] = {
        {"alpha beta gamma", width("alpha beta"), {"alphabeta", "gamma"}},
        {"alpha beta gamma", width("alpha beta") - 1, {"alpha", "beta", "gamma"}},
        {"alpha  beta", width("alpha "), {"alpha", "beta"}},  // blanks hang over the edge
        {"one\ntwo three", 0, {"one", "twothree"}},
        {"well-known", width("well-kn"), {"well-", "known"}},
        {"WWWWW", width("WW") + 1, {"WW", "WW", "W"}},  // too long for a line
        {"i WWWWW", width("i WWW") + 1, {"i", "WWW", "WW"}},
        {"W", 1, {"W"}},  // nothing narrower is left
        {"\u7ACB\u5373\u9818\u53D6\u91D1\u5E63", 81, {"\u7ACB\u5373\u9818\u53D6", "\u91D1\u5E63"}},
        {"\u7ACB\u5373\u9818\u53D6\u3002\u5E63",
         81,
         {"\u7ACB\u5373\u9818", "\u53D6\u3002\u5E63"}},  // no line begins with a stop
        {"\u7121\u6599\u300C\u30B3\u30A4\u30F3",
         61,
         {"\u7121\u6599", "\u300C\u30B3\u30A4", "\u30F3"}},  // none ends with a quote
    };
    for (const auto& each : cases) {
        auto label = Label::system(each.text, 20);
        label->setBox({each.box, 0});
        EXPECT_EQ(lines(*label), each.lines) << each.text;
        EXPECT_FLOAT_EQ(label->size().height, Label::system("x", 20)->size().height * float(each.lines.size()));
        // With a box the label is as wide as the box, however short its lines; without one it is
        // as wide as its widest line.
        EXPECT_FLOAT_EQ(label->size().width, each.box > 0 ? each.box : width("two three"));
    }
}

// A centred label does not fill each line as far as it can. Four of the five words fit the first
// box, which would leave "ee" alone; the break moves back to give three and two.
TEST_F(LabelTest, CentredLinesAreBalanced) {
    const struct {
        std::string text;
        // 101 holds five letters of 20. Seven split into 3 and 4 behind the comma, but into 5 and
        // 2 behind the particle: a good place to break counts for more than equal lengths.
        float box;
        std::vector<std::string> lines;
    } cases[] = {
        {"aa bb cc dd ee", width("aa bb cc dd") + 1, {"aabbcc", "ddee"}},
        {"aa bb\ncc dd ee ff", width("cc dd ee") + 1, {"aabb", "ccdd", "eeff"}},  // each paragraph by itself
        {"a a WWWWWW", width("a WWWWWW") + 1, {"aa", "WWWWWW"}},                  // no word breaks for it
        {"aa VIP-W", width("aa VIP-") + 1, {"aa", "VIP-W"}},                      // nor does a short part end a line
        {"\u524D\u306B\u30C8\u30FC\u30AF\u30F3", 81, {"\u524D\u306B", "\u30C8\u30FC\u30AF\u30F3"}},
        {"\u8CB7\u5E63\uFF0C\u5373\u53EF\u9818\u53D6",
         101,
         {"\u8CB7\u5E63\uFF0C", "\u5373\u53EF\u9818\u53D6"}},  // behind a mark
        {"\u6B21\u306B\u91D1\u8CA8\u3092\u6E21\u3059",
         101,
         {"\u6B21\u306B\u91D1\u8CA8\u3092", "\u6E21\u3059"}},  // behind a particle
    };
    for (const auto& each : cases) {
        auto label = Label::system(each.text, 20);
        label->setAlign(Align::Center);
        label->setBox({each.box, 0});
        EXPECT_EQ(lines(*label), each.lines) << each.text;
        EXPECT_FLOAT_EQ(label->size().width, each.box);
    }
}

TEST_F(LabelTest, AlignsEachLineInTheBox) {
    auto label = Label::system("WW\nW", 20);
    const float line = label->size().height / 2, wide = width("W");
    label->setBox({200, 100});
    // The second argument is the vertical place: Left means the top of the box, Right the bottom.
    // y grows upwards, so these are 100 and 0.
    label->setAlign(Align::Left, Align::Left);
    EXPECT_FLOAT_EQ(label->letterBox(2).x, 0);
    EXPECT_FLOAT_EQ(label->letterBox(0).top(), 100);
    label->setAlign(Align::Right, Align::Right);
    EXPECT_FLOAT_EQ(label->letterBox(2).right(), 200);
    EXPECT_FLOAT_EQ(label->letterBox(2).y, 0);
    label->setAlign(Align::Center);
    EXPECT_FLOAT_EQ(label->letterBox(2).x, 100 - wide / 2);
    // The two lines are centred as one block, from 50 - line to 50 + line, so they meet at 50.
    EXPECT_FLOAT_EQ(label->letterBox(2).top(), 50);
    EXPECT_FLOAT_EQ(label->letterBox(0).top(), 50 + line);
    EXPECT_EQ(label->letterBox(3), Rect{});
}

TEST_F(LabelTest, EveryLanguageHasItsLetters) {
    Font& font = app.fonts().font("commonfonts/Glober-Heavy.ttf");
    const std::string_view text =
        "COLLECT your coins! \u00C4\u00D6\u00DC\u00E4\u00F6\u00FC\u00DF \u20AC "
        "\u6BCF\u65E5\u734E\u52F5\uFF1A\u7ACB\u5373\u9818"
        "\u53D6\u4F60\u7684\u514D\u8CBB\u91D1\u5E63 "
        "\u6BCE\u65E5\u30DC\u30FC\u30CA\u30B9\u3092\u53D7\u3051\u53D6\u308D\u3046\uFF01";
    for (size_t at = 0; at < text.size();) {
        const char32_t c = utf8::next(text, at);
        EXPECT_NE(font.glyph(c).index, 0u) << std::hex << uint32_t(c);
        // Letters below 0x2E80, where the CJK blocks of Unicode begin, have to come from the font
        // itself, the others from another face. The euro sign, 0x20AC, is thus the font's own.
        EXPECT_EQ(font.glyph(c).face == &font.main(), c < 0x2E80) << std::hex << uint32_t(c);
    }
    EXPECT_EQ(font.glyph(U'\U0010FFFD').index, 0u);
    EXPECT_GT(font.glyph(utf8::kBad).advance, 0);
}

TEST_F(LabelTest, MissingAndBrokenFontsGiveTheStandInAndOneLine) {
    log::Capture log;
    std::string font = *app.files().read("commonfonts/Glober-Heavy.ttf");
    write("empty.ttf", "");
    write("half.ttf", font.substr(0, font.size() / 2));
    write("noise.ttf", font.substr(0, 12) + std::string(50'000, '\x7F'));
    write("noise.fnt", "info size=nan\nchar id=x\n\"\npage");
    write("half.fnt", app.files().read("commonfonts/prize_fnt01.fnt")->substr(0, 700));
    for (const std::string name :
         {"none.ttf", "empty.ttf", "half.ttf", "noise.ttf", "noise.fnt", "half.fnt", "none.fnt", "../up.ttf"}) {
        // Each font is asked for twice but may log only once, so its failure has to be remembered.
        for (int i = 0; i < 2; ++i) {
            auto label = name.ends_with(".fnt") ? Label::bitmap(name, "Coins 5") : Label::ttf(name, 0, "Coins 5");
            EXPECT_FLOAT_EQ(label->size().width, width("Coins 5", 30)) << name;
            EXPECT_EQ(label->fontFile(), name);
        }
        EXPECT_EQ(std::ranges::count_if(log.lines(), [&](auto& line) { return line.find(name) != line.npos; }), 1)
            << name;
    }
    EXPECT_FLOAT_EQ(Label::ttf("none.ttf", 22, "5")->size().width, width("5", 22));
    EXPECT_FLOAT_EQ(Label::ttf("", 0, "5")->size().width, width("5", 18));

    write("none.ttf", font);  // its package arrived
    EXPECT_NE(Label::ttf("none.ttf", 30, "Coins 5")->size().width, width("Coins 5", 30));
}

TEST_F(LabelTest, ReadsBitmapFonts) {
    write("f.fnt",
          "info face=\"a b\" size=20\ncommon lineHeight=24 base=18 scaleW=64 scaleH=64 pages=1\r\npage id=0 "
          "file=\"f.png\"\n"
          "chars count=2\nchar id=65 x=0 y=0 width=10 height=12 xoffset=1 yoffset=6 xadvance=12.5 page=0\n"
          "char id=8364 x=10 y=0 width=10 height=12 xoffset=1 yoffset=6 xadvance=11 page=0\nsomething else=1\n"
          "kernings count=1\nkerning first=65 second=8364 amount=-2");
    auto label = Label::bitmap("f.fnt", "AA\u20ACA");
    // Three A of 12.5, a euro of 11 and the kerning of -2, which applies only from A to euro: 37.5
    // + 11 - 2 = 46.5. Size 40 is twice the file's 20, so the next size is 93 by 48.
    EXPECT_EQ(label->size(), (Size{12.5f * 3 + 11 - 2, 24}));
    label->setFontSize(40);
    EXPECT_EQ(label->size(), (Size{25 * 3 + 22 - 4, 48}));
    label->setText("\u91D1");  // from the fonts that help out, at the same size
    EXPECT_FLOAT_EQ(label->size().width, width("\u91D1", 40));
}

TEST_F(LabelTest, HoldsSizesAndLengthsInSaneLimits) {
    auto label = Label::system("88", 20);
    for (const float size : {-5.f, NAN, INFINITY, 1e30f}) {
        label->setFontSize(size);
        label->setBox({size, size});
        label->setLineHeight(size);
        EXPECT_GT(label->letterBox(0).width, 0) << size;
        EXPECT_LT(label->letterBox(0).width, 1000) << size;
    }
    label->setText(std::string(5'000'000, 'x'));
    EXPECT_LE(label->letterCount(), 10'000u);
}

TEST_F(LabelTest, RollingNumbersKeepTheirWidth) {
    for (const auto* font : {"commonfonts/prize_fnt01.fnt", "commonfonts/Glober-Heavy.ttf"}) {
        auto label = Label::bitmap(font, "1,111.17");
        // Both texts have six digits, a comma and a point in the same places, so equal widths need
        // digits of one width. Label::bitmap gets the ttf as well and has to take it.
        const float wide = label->size().width;
        label->setText("7,408.00");
        EXPECT_FLOAT_EQ(label->size().width, wide) << font;
    }
}

}
}
