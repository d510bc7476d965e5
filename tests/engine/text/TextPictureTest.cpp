// Labels as they come out on the screen.

#include "engine/App.h"
#include "engine/render/Image.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Label.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

struct Shot {
    Image image;
    // Rows count from the top, and x and y have to lie inside the image. The alpha is set to 255,
    // so comparisons see only red, green and blue.
    Color at(int x, int y) const {
        const uint8_t* p = &image.pixels[(size_t(y) * size_t(image.width) + size_t(x)) * 4];
        return {p[0], p[1], p[2], 255};
    }
    /// What is not black.
    struct Box {
        int left, top, right, bottom;
    };
    Box drawn() const {
        // Starts inside out, so the first bright pixel sets all four edges. They are inclusive; a
        // black image leaves right and bottom at -1.
        Box box{image.width, image.height, -1, -1};
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x)
                if (const Color c = at(x, y); c.r > 40 || c.g > 40 || c.b > 40)
                    box = {std::min(box.left, x), std::min(box.top, y), std::max(box.right, x),
                           std::max(box.bottom, y)};
        return box;
    }
};

struct TextPictureTest : testing::Test {
    explicit TextPictureTest(int height = 720) : app({.width = height * 16 / 9, .height = height}) {
        app.runScene(std::make_unique<Scene>("texts"));
        app.frame();
    }
    Label& add(Own<Label> label, Vec2 at) {
        label->setAnchor({0, 0});
        label->setPosition(at);
        return *app.scene()->addChild(std::move(label));
    }
    // Runs exactly one frame, which matters to the tests that tell a moving label from a resting
    // one.
    Shot draw() {
        app.drawNextFrame();
        app.frame();
        const std::string file = app.files().writablePath() + "shot.png";
        EXPECT_TRUE(app.renderer().screenshot(file));
        return {decodeImage(app.files().readFull(file).value_or(""))};
    }
    App app;
};

TEST_F(TextPictureTest, NewTextsMakeNoTexture) {
    std::vector<Label*> labels;
    for (int i = 0; i < 60; ++i) {
        labels.push_back(&add(Label::system("0123456789", 24), {float(i % 6) * 200, float(i / 6) * 60}));
        labels.back()->setOutline({90, 0, 0, 255}, 2);
    }
    draw();
    // The first picture has already shown all ten digits with their outline, so the numbers that
    // follow need no new letter.
    const size_t before = app.textures().uploads();
    for (int frame = 0; frame < 10; ++frame) {
        for (int i = 0; i < 60; ++i) labels[size_t(i)]->setText(std::to_string(frame * 7919 + i * 104729));
        app.drawNextFrame();
        app.frame();
    }
    EXPECT_EQ(app.textures().uploads(), before);
    EXPECT_LE(app.renderer().drawCalls(), 2u);
}

TEST_F(TextPictureTest, RestingTextStandsOnWholePixels) {
    Label& label = add(Label::system("Illicit 1,234", 19), {100, 100});
    const Image exact = draw().image;
    label.setPosition({100.3f, 99.8f});
    // The first frame after a move shows the label at its fractional place, the second at rest:
    // 100.3 and 99.8 both round to 100, where the exact picture was taken.
    const Image moving = draw().image;
    const Image resting = draw().image;
    EXPECT_NE(moving.pixels, exact.pixels);
    EXPECT_EQ(resting.pixels, exact.pixels);

    label.setScale(0);  // as dialogs begin
    draw();
    label.setScale(0.4f);
    draw();
    label.setScale(1);
    draw();
    // The draw before this one still follows a change of scale; this one is at rest and has to
    // match, with nothing left over from scales 0 and 0.4.
    EXPECT_EQ(draw().image.pixels, exact.pixels);
}

TEST_F(TextPictureTest, OutlinesAreWholeAndClose) {
    Label& label = add(Label::system("Il", 60), {100, 100});
    const Shot::Box plain = draw().drawn();
    label.setOutline({255, 0, 0, 255}, 5);
    const Shot shot = draw();
    const Shot::Box outlined = shot.drawn();
    EXPECT_NEAR(plain.left - outlined.left, 5, 1);
    EXPECT_NEAR(outlined.right - plain.right, 5, 1);
    EXPECT_NEAR(plain.top - outlined.top, 5, 1);
    EXPECT_NEAR(outlined.bottom - plain.bottom, 5, 1);
    const int middle = (plain.top + plain.bottom) / 2;
    // Walks from the red outline into the white letter. Red is full in both, so a dip would be a
    // gap between them.
    for (int x = outlined.left + 1; x < plain.left + 10; ++x)
        EXPECT_GT(shot.at(x, middle).r, 225) << x;  // no dark seam

    // The outline does not shine through a letter that fades.
    label.setOpacity(128);
    // Half opaque white on black gives 128 in red and green. An outline showing through would lift
    // red alone, to about 128 + 64 = 192.
    const Color inside = draw().at(plain.left + 6, middle);
    EXPECT_NEAR(inside.r, 128, 2);
    EXPECT_NEAR(inside.g, 128, 2);
}

TEST_F(TextPictureTest, ShadowsFallWhereTheyAreAsked) {
    Label& label = add(Label::system("I", 60), {100, 100});
    const Shot::Box plain = draw().drawn();
    // The offset counts upwards and image rows count downwards, so -20 moves the bottom edge by
    // +20.
    label.setShadow({0, 0, 255, 255}, {30, -20}, 0);
    const Shot::Box both = draw().drawn();
    EXPECT_EQ(both.left, plain.left);
    EXPECT_EQ(both.right, plain.right + 30);
    EXPECT_EQ(both.bottom, plain.bottom + 20);
    label.setShadow({0, 0, 255, 255}, {60, 0}, 8);
    const Shot soft = draw();
    EXPECT_GT(soft.drawn().right, plain.right + 62);
    EXPECT_GT(soft.at((plain.left + plain.right) / 2 + 60, 580).b, soft.at(plain.right + 62, 580).b);
}

TEST_F(TextPictureTest, LettersHaveTheirColors) {
    Label& label = add(Label::system("I I", 60), {100, 100});
    label.setTextColor({0, 255, 0, 255});
    label.setLetterColor(1, {255, 0, 0, 255});
    label.setColor({128, 128, 128, 255});
    const Shot shot = draw();
    for (const size_t letter : {0u, 1u}) {
        // The letter box is relative to the label, whose lower left corner is at 100, 100 because
        // add() sets the anchor to 0, 0. 720 - y below turns the height into an image row.
        const Vec2 middle = label.letterBox(letter).center() + Vec2{100, 100};
        EXPECT_EQ(shot.at(int(middle.x), 720 - int(middle.y)),
                  letter ? (Color{128, 0, 0, 255}) : (Color{0, 128, 0, 255}));
    }
}

struct LargeScreenTest : TextPictureTest {
    LargeScreenTest() : TextPictureTest(1440) {}
};

TEST_F(LargeScreenTest, TextIsDrawnInTheScreensPixels) {
    Label& label = add(Label::system("Sharp", 20), {100, 100});
    const Image twice = draw().image;
    // 20 at scale 1 and 40 at scale 0.5 are the same size on the screen, so the pixels have to
    // match. The extra draw lets the label come to rest.
    label.setScale(0.5f);
    label.setFontSize(40);
    draw();
    EXPECT_EQ(draw().image.pixels, twice.pixels);
}

}
}
