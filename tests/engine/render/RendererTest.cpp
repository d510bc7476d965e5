/*
 * Draws small scenes with a Renderer and checks the colours that come out, read back from a
 * screenshot through Picture. A test begins a frame, puts boxes into it, takes a Picture and
 * compares single pixels, with y counted from the bottom. The expected colours follow from
 * premultiplied blending, so a wrong factor shows up as a wrong number. Probe points lie on both
 * sides of the edges that matter, so a shape that is shifted, mirrored or badly cut fails too. The
 * last test has no graphics context and asks only that calls can be made and sizes are known.
 */
#include "engine/render/Renderer.h"
#include "tests/engine/render/Picture.h"

namespace ravo {

namespace {

// Design size and pixel size are both 64 by 64, so one unit is one pixel and the coordinates drawn
// can be probed as they stand.
struct RendererTest : testing::Test {
    Renderer renderer{{.width = 64, .height = 64}};

    void begin() { renderer.beginFrame({64, 64}, {64, 64}); }
    // A texture of one pixel, given as straight colour and stored premultiplied: red 200 at alpha
    // 128 becomes 200 * 128 / 255 = 100.
    TexturePtr dot(uint8_t r, uint8_t g, uint8_t b, uint8_t a) {
        const std::vector<uint8_t> pixel{uint8_t(r * a / 255), uint8_t(g * a / 255), uint8_t(b * a / 255), a};
        // The closure keeps its own copy of the pixel, so it can still deliver it after this call
        // has returned.
        return renderer.makeTexture(1, 1, [pixel] { return pixel; });
    }
    // Corners go lower left, lower right, upper left, upper right. The second texture coordinate
    // is 1 at the bottom and 0 at the top, so the first row of a texture ends up at the top of the
    // box.
    void box(Rect r, Color color, Blend blend = Blend::Normal, Effect effect = Effect::None, TexturePtr texture = {}) {
        const Vertex corners[4] = {{r.x, r.y, 0, 1, color},
                                   {r.right(), r.y, 1, 1, color},
                                   {r.x, r.top(), 0, 0, color},
                                   {r.right(), r.top(), 1, 0, color}};
        renderer.quad(texture, corners, blend, effect);
    }
};

// With alpha 128 about half of what lies below remains: "half over" gives 100 + 100 * 127 / 255 =
// 150 for red. The tint of alpha 51 is a fifth, so blue is 50 * 0.8 + 51 = 91. Multiply and Erase
// use only the alpha of the texture: its red of 255 leaves no trace in the results.
TEST_F(RendererTest, BlendsAndTints) {
    const Color below{100, 200, 50};
    const struct {
        const char* what;
        Blend blend;
        Effect effect;
        Color texture, tint, result;
    } cases[] = {
        {"half over", Blend::Normal, Effect::None, {200, 0, 0, 128}, {}, {150, 100, 25}},
        {"tint and opacity multiply",
         Blend::Normal,
         Effect::None,
         {255, 255, 255, 255},
         {0, 0, 255, 51},
         {80, 160, 91}},
        {"adds light", Blend::Additive, Effect::None, {100, 100, 100, 255}, {255, 255, 255, 128}, {150, 250, 100}},
        {"takes the place", Blend::Replace, Effect::None, {200, 0, 0, 128}, {}, {100, 0, 0}},
        {"mask", Blend::Multiply, Effect::None, {255, 0, 0, 128}, {}, {50, 100, 25}},
        {"rubs out", Blend::Erase, Effect::None, {255, 0, 0, 64}, {}, {75, 150, 37}},
        {"grey", Blend::Normal, Effect::Gray, {255, 0, 0, 255}, {}, {76, 76, 76}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        begin();
        box({0, 0, 64, 64}, below);
        // Only the left half is covered, so the pixel at x = 48 proves that the blend mode changed
        // nothing outside the box.
        box({0, 0, 32, 64}, c.tint, c.blend, c.effect, dot(c.texture.r, c.texture.g, c.texture.b, c.texture.a));
        const Picture picture(renderer);
        EXPECT_TRUE(picture.shows(16, 32, c.result));
        EXPECT_TRUE(picture.shows(48, 32, {100, 200, 50}));
    }
}

// The two clips span 8 to 40 and 24 to 64, so only 24 to 40 may turn red: pixels 24 and 39 are in,
// 23 and 40 are out.
TEST_F(RendererTest, ClipsMeetAndEnd) {
    const Rect all{0, 0, 64, 64};
    begin();
    renderer.pushClip({8, 8, 32, 32});
    renderer.pushClip({24, 24, 40, 40});
    box(all, {255, 0, 0});
    renderer.popClip();
    renderer.popClip();
    // This corner lies outside both clips and shows only if both have really been taken back.
    box({0, 0, 4, 4}, {0, 255, 0});
    // Turned by 45 degrees, the box is a diamond around (48, 16).
    const float r = std::sqrt(0.5f);
    // The half diagonal is 8 * 1.414 = 11.3. So (57, 16), 9 to the right of the centre, is in, and
    // (61, 16) is out. (55, 23) would lie in the box unturned, but is 7 + 7 = 14 away along the
    // axes and must stay black.
    renderer.clipped({-8, -8, 16, 16}, {r, -r, r, r, 48, 16}, [&] { box(all, {0, 0, 255}); });

    const Picture picture(renderer);
    const struct {
        int x, y;
        Color color;
    } cases[] = {
        {24, 24, {255, 0, 0}}, {39, 39, {255, 0, 0}}, {23, 24, {0, 0, 0}},   {24, 23, {0, 0, 0}}, {40, 39, {0, 0, 0}},
        {2, 2, {0, 255, 0}},   {48, 16, {0, 0, 255}}, {57, 16, {0, 0, 255}}, {55, 23, {0, 0, 0}}, {61, 16, {0, 0, 0}},
    };
    for (const auto& c : cases) EXPECT_TRUE(picture.shows(c.x, c.y, c.color));
}

// The shapes split the frame into four quadrants, and one pixel from the middle of each tells
// which of them the stencil let through.
TEST_F(RendererTest, StencilsNestAndInvert) {
    const auto left = [&] { box({0, 0, 32, 64}, {}); };
    const auto low = [&] { box({0, 0, 64, 32}, {}); };
    // The inner closure copies the colour, because the parameter is gone by the time the stencil
    // calls it.
    const auto paint = [&](Color color) { return [this, color] { box({0, 0, 64, 64}, color); }; };
    // A shape of 60 % is in at a threshold of 0.5 and out at 0.7.
    const auto faint = [&] { box({0, 0, 64, 64}, {255, 255, 255, 153}); };

    const struct {
        const char* what;
        std::function<void()> draw;
        Color lowLeft, lowRight, highLeft, highRight;
    } cases[] = {
        {"one",
         [&] {
             renderer.stencil(left, 0.5f, false, paint({255, 0, 0}));
         },
         {255, 0, 0},
         {0, 0, 0},
         {255, 0, 0},
         {0, 0, 0}},
        {"inverted",
         [&] {
             renderer.stencil(left, 0.5f, true, paint({255, 0, 0}));
         },
         {0, 0, 0},
         {255, 0, 0},
         {0, 0, 0},
         {255, 0, 0}},
        {"both hold, and the outer one again behind the inner one",
         [&] {
             // Left and low is red, left and not low is green. The second inner stencil works only
             // if the first one has put the outer mask back as it was.
             renderer.stencil(left, 0.5f, false, [&] {
                 renderer.stencil(low, 0.5f, false, paint({255, 0, 0}));
                 renderer.stencil(low, 0.5f, true, paint({0, 255, 0}));
             });
             // Neither left nor low leaves the upper right for blue. The lower right is in none of
             // the three combinations and stays black.
             renderer.stencil(left, 0.5f, true, [&] { renderer.stencil(low, 0.5f, true, paint({0, 0, 255})); });
         },
         {255, 0, 0},
         {0, 0, 0},
         {0, 255, 0},
         {0, 0, 255}},
        {"a shape that overlaps itself counts once",
         [&] {
             // The left half is drawn twice and the lower left three times. A mask that counted or
             // toggled per box would get these quadrants wrong, and only the upper right is
             // outside the shape.
             renderer.stencil(
                 [&] {
                     left();
                     left();
                     low();
                 },
                 0.5f, true, paint({255, 0, 0}));
         },
         {0, 0, 0},
         {0, 0, 0},
         {0, 0, 0},
         {255, 0, 0}},
        {"threshold",
         [&] {
             // 153 / 255 is 0.6, so the left half is painted at 0.5 and the right half stays black
             // at 0.7.
             renderer.stencil(faint, 0.5f, false, [&] { box({0, 0, 32, 64}, {255, 0, 0}); });
             renderer.stencil(faint, 0.7f, false, [&] { box({32, 0, 32, 64}, {255, 0, 0}); });
         },
         {255, 0, 0},
         {0, 0, 0},
         {255, 0, 0},
         {0, 0, 0}},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        begin();
        c.draw();
        const Picture picture(renderer);
        EXPECT_TRUE(picture.shows(16, 16, c.lowLeft));
        EXPECT_TRUE(picture.shows(48, 16, c.lowRight));
        EXPECT_TRUE(picture.shows(16, 48, c.highLeft));
        EXPECT_TRUE(picture.shows(48, 48, c.highRight));
    }
}

// The same boxes go straight into the frame and into a target, which is then laid over the same
// grey 32 units up and to the right. Both ways must give equal colours, so the target has to keep
// its alpha and start out transparent.
TEST_F(RendererTest, TargetsShowWhatWasDrawnIntoThem) {
    const TexturePtr target = renderer.makeTarget(32, 32);
    const auto draw = [&] {
        box({0, 0, 32, 16}, {200, 100, 0, 128});
        box({0, 0, 16, 32}, {0, 0, 250, 128});
    };
    begin();
    box({0, 0, 64, 64}, {100, 100, 100});
    renderer.pushClip({0, 0, 32, 32});  // of the frame, not of the target
    draw();
    renderer.into(target, draw);
    renderer.popClip();
    box({32, 32, 32, 32}, {}, Blend::Normal, Effect::None, target);

    const Picture picture(renderer);
    // The four points lie under both boxes, the first alone, the second alone and neither.
    for (const Vec2 at : {Vec2{8, 8}, {24, 8}, {8, 24}, {24, 24}}) {
        const int x = int(at.x), y = int(at.y);
        EXPECT_TRUE(picture.shows(x + 32, y + 32, picture.at(x, y)));
    }
    // A fixed colour as well, since two equally wrong halves would agree with each other: 200 *
    // 128 / 255 + 100 * 127 / 255 = 150.
    EXPECT_TRUE(picture.shows(24, 8, {150, 100, 50}));
}

TEST_F(RendererTest, FramesOfAnyShapeStandUpright) {
    // Design units are larger than pixels here, and the row length is no multiple of four bytes.
    for (const Size pixels : {Size{321, 180}, Size{180, 321}}) {
        const Size design{pixels.width * 4, pixels.height * 4};
        renderer.beginFrame(design, pixels);
        // 40 design units are 10 pixels, so a probe 5 pixels in hits the middle of a box. Red is
        // at the upper left and green at the lower right; a picture upside down or mirrored would
        // put one of them at (5, 5).
        box({0, design.height - 40, 40, 40}, {255, 0, 0});
        box({design.width - 40, 0, 40, 40}, {0, 255, 0});
        renderer.endFrame();
        const Picture picture(renderer);
        // These stop the test on a wrong size, because Picture::at() does not check its
        // coordinates against the image.
        ASSERT_EQ(picture.width(), pixels.width);
        ASSERT_EQ(picture.height(), pixels.height);
        EXPECT_TRUE(picture.shows(5, picture.height() - 5, {255, 0, 0}));
        EXPECT_TRUE(picture.shows(picture.width() - 5, 5, {0, 255, 0}));
        EXPECT_TRUE(picture.shows(5, 5, {0, 0, 0}));
    }
}

// Empty corners, a null texture and an empty clip must all be accepted. A target still reports the
// width it was asked for, while a screenshot has nothing to save and returns false.
TEST(RendererWithoutContext, DrawsNothingAndKnowsSizes) {
    Renderer renderer({.context = false});
    renderer.beginFrame({64, 64}, {64, 64});
    renderer.quad(nullptr, {});
    renderer.polygon(std::vector<Vec2>{{0, 0}, {1, 0}, {0, 1}}, {}, 1, {}, {});
    renderer.pushClip({});
    renderer.popClip();
    EXPECT_EQ(renderer.makeTarget(30, 20)->width, 30);
    EXPECT_FALSE(renderer.screenshot(testing::TempDir() + "none.png"));
}

}

}
