// The program that paints bitmap fonts, from a description to a label.

#include "engine/App.h"
#include "engine/render/Fonts.h"
#include "engine/render/Image.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Label.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "tests/engine/storage/TempFolder.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <sstream>

namespace ravo {
namespace {

// Runs the fontmaker program, which has to lie beside the test program, as a process of its own.
// make gives true when that ends with 0, and read gives an empty text for a file that isn't there.
struct FontmakerTest : testing::Test {
    bool make(const std::string& description) {
        std::ofstream(folder / "f.font.json") << description;
        const auto tool = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "fontmaker";
        const std::string command =
            tool.string() + " " + (folder / "f.font.json") + " " + (folder / "f") + " 2>/dev/null";
        return std::system(command.c_str()) == 0;
    }
    std::string read(const std::string& name) {
        std::stringstream text;
        text << std::ifstream(folder / name, std::ios::binary).rdbuf();
        return text.str();
    }
    TempFolder folder;
};

TEST_F(FontmakerTest, LettersHaveRoomAndTheirColors) {
    ASSERT_TRUE(make(R"({"size": 60, "characters": "A1.gÄ €", "fill": ["#FFFF00", "#FF8000"], "highlight": 0,
                         "outline": {"color": "#0000FF", "width": 4}, "shadow": {"color": "#00FF0080", "x": 3, "y": 6, "blur": 4}})"));
    const Image page = decodeImage(read("f.png"));
    ASSERT_TRUE(page) << page.error;
    const auto pixel = [&](int x, int y) { return &page.pixels[(size_t(y) * size_t(page.width) + size_t(x)) * 4]; };

    int letters = 0, x, y, width, height, under;
    std::istringstream lines(read("f.fnt"));
    for (std::string line; std::getline(lines, line);) {
        unsigned id;
        if (std::sscanf(line.c_str(), "char id=%u x=%d y=%d width=%d height=%d", &id, &x, &y, &width, &height) != 5)
            continue;
        ++letters;
        if (id == ' ') continue;
        // The field says how far below the letter's picture a second one of the same size stands;
        // both get the same border check.
        ASSERT_EQ(std::sscanf(line.c_str() + line.find("under="), "under=%d", &under), 1);
        for (const int top : {y, y + under}) {  // nothing is cut off: the border is clear
            // Alpha is never negative, so a sum of 0 means that both edges are clear.
            for (int i = 0; i < width; ++i)
                EXPECT_EQ(pixel(x + i, top)[3] + pixel(x + i, top + height - 1)[3], 0) << char(id);
            for (int i = 0; i < height; ++i)
                EXPECT_EQ(pixel(x, top + i)[3] + pixel(x + width - 1, top + i)[3], 0) << char(id);
        }
        if (id != '1') continue;
        int fill = 0, green = 255;  // down its stem: yellow to orange
        for (int i = 0; i < height; ++i) {
            const uint8_t* p = pixel(x + width / 2, y + i);
            // Only opaque pixels count, so soft edges don't disturb the colors.
            if (p[3] < 255) continue;
            ++fill;
            // Green falls from 255 in #FFFF00 to 128 in #FF8000; one step up is allowed for
            // rounding.
            EXPECT_LE(p[1], green + 1);
            green = p[1];
        }
        EXPECT_NEAR(fill, 43, 3);
        EXPECT_NEAR(green, 128, 6);
    }
    // Counts the space too, which has a line of its own but is skipped above.
    EXPECT_EQ(letters, 7);

    // The engine loads what the program wrote and has to find the outline, the gradient and a
    // letter beyond ASCII in it.
    App app({.resources = {folder.path()}, .draws = false});
    const Face& face = app.fonts().font("f.fnt").main();
    ASSERT_TRUE(face.painted);
    EXPECT_EQ(face.painted->outline, 4);
    EXPECT_EQ(face.painted->outlineColor, (Color{0, 0, 255, 255}));
    EXPECT_GT(face.painted->top.g, face.painted->bottom.g);
    EXPECT_NE(face.glyph(U'Ä'), 0u);
}

TEST_F(FontmakerTest, OutlinesLieUnderTheNeighbours) {
    // The letters stand 8 closer while each outline reaches out 10, so neighbours overlap.
    ASSERT_TRUE(make(
        R"({"size": 60, "characters": "H", "fill": ["#FFFF00"], "spacing": -8, "outline": {"color": "#0000FF", "width": 10}})"));
    App app({.resources = {folder.path()}});
    app.runScene(std::make_unique<Scene>("letters"));
    app.frame();
    Label& label = *app.scene()->addChild(Label::bitmap("f.fnt"));
    label.setPosition({300, 300});
    const auto yellow = [&](const char* text) {
        label.setText(text);
        app.drawNextFrame();
        app.frame();
        app.renderer().screenshot(folder / "shot.png");
        const Image shot = decodeImage(read("shot.png"));
        int count = 0;
        // Sums the red bytes: the yellow fill has 255 and the blue outline 0, so half-covered edge
        // pixels count in part.
        for (size_t i = 0; i < shot.pixels.size(); i += 4) count += shot.pixels[i];
        return count / 255;
    };
    const int one = yellow("H");
    EXPECT_GT(one, 500);
    // An outline painted over the letter beside it would take yellow away; a fiftieth of one
    // letter is the room given.
    EXPECT_NEAR(yellow("HHH"), 3 * one, one / 50);
}

TEST_F(FontmakerTest, RefusesWhatCantBe) {
    // Among these, "sise" is a misspelt key, and the last outline lacks its color.
    for (const char* description :
         {"", "[]", "{", R"({"sise": 40})", R"({"size": 4000})", R"({"size": "big"})", R"({"fill": []})",
          R"({"fill": ["red"]})", R"({"font": "no such font.ttf"})", R"({"outline": {"width": 3}})"}) {
        EXPECT_FALSE(make(description)) << description;
        // No earlier case may have succeeded in this folder, so an empty text shows that a refused
        // description leaves no font behind.
        EXPECT_EQ(read("f.fnt"), "") << description;
    }
}

}
}
