/*
 * Checks images on their whole way from file to screen: decoding, sheets of frames, sprites, bars,
 * clips, canvases and loading in the background. Most tests write small pictures into the app's
 * resource folder, build nodes from them, draw a single frame and compare pixels of the result.
 * Expected colours are worked out by hand from positions and sizes; in a Picture, y counts upwards
 * from the bottom. Files that cannot be used must give an empty result and one line in the log.
 */
#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/render/Image.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Sprite.h"
#include "engine/storage/Files.h"
#include "tests/engine/render/Picture.h"
#include "tests/engine/storage/TempFolder.h"

#include <SDL_image.h>

#include <thread>

namespace ravo {

namespace {

constexpr Color red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255}, white{}, black{0, 0, 0};

/// An App with a resource folder that the test fills. Its frame has 320 x 180 pixels, and tests count in them.
struct ImageTest : testing::Test {
    // Declared before the app, so the folder is still there when the app is destroyed.
    TempFolder folder;
    std::unique_ptr<App> app;

    ImageTest() { start(true); }
    void start(bool draws) {
        // The old app has to go first; the assignment alone would build the new one while the old
        // one still lives.
        app.reset();
        app = std::make_unique<App>(
            AppOptions{.resources = {folder.path()}, .width = 320, .height = 180, .draws = draws});
    }
    void write(const std::string& name, std::string_view bytes) {
        // The stream is a temporary and closes at the end of this statement, so the bytes are in
        // the file before the app hears of the change.
        std::ofstream(folder / name, std::ios::binary) << bytes;
        app->files().changed();
    }
    std::string read(const std::string& name) {
        std::stringstream bytes;
        bytes << std::ifstream(folder / name, std::ios::binary).rdbuf();
        return bytes.str();
    }
    /// `color` by pixel from the upper left.
    void png(const std::string& name, int width, int height, const std::function<Color(int, int)>& color) {
        std::vector<Color> pixels;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) pixels.push_back(color(x, y));
        // The surface borrows the pixels instead of copying them, so the vector must live until it
        // is freed. A row takes width * 4 bytes, one Color a pixel.
        SDL_Surface* surface =
            SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
        EXPECT_EQ(IMG_SavePNG(surface, (folder / name).c_str()), 0);
        SDL_FreeSurface(surface);
        app->files().changed();
    }
    /// One frame with these nodes in it.
    template <class... T>
    Picture draw(std::unique_ptr<T>... nodes) {
        auto scene = std::make_unique<Scene>("test");
        // With this scale one unit of a node is one pixel of the frame.
        scene->layer().setScale(4);
        (scene->layer().addChild(std::move(nodes)), ...);
        app->runScene(std::move(scene));
        // Has to be asked for before frame(), which may otherwise find nothing to draw.
        app->drawNextFrame();
        app->frame();
        return Picture(app->renderer());
    }
    template <class T>
    static std::unique_ptr<T> at(std::unique_ptr<T> node, Vec2 position) {
        node->setPosition(position);
        return node;
    }
};

/// Red and green above, blue and white below, so that a turned or mirrored image shows.
Color quarters(int x, int y, int width, int height) {
    return y < height / 2 ? (x < width / 2 ? red : green) : (x < width / 2 ? blue : white);
}

TEST_F(ImageTest, BrokenFilesGiveNothingAndOneLine) {
    png("good.png", 8, 8, [](int, int) { return red; });
    std::string huge = read("good.png");
    // In a PNG, width and height follow the 8 bytes of signature and the 8 of the first chunk's
    // length and type, hence position 16. The file stays tiny while it claims billions of pixels.
    huge.replace(16, 8, std::string("\0\1\0\0\0\1\0\0", 8));  // 65536 x 65536
    write("huge.png", huge);
    // The header takes up the first 33 bytes and stays whole; the cut goes through what follows.
    write("cut.png", read("good.png").substr(0, 50));
    write("text.png", "no image");
    write("empty.png", "");
    const auto sheet = [](std::string texture, int x) {
        return "<plist><dict><key>texture</key><string>" + texture +
               "</string><key>frames</key><dict><key>far</key><dict>" + "<key>x</key><integer>" + std::to_string(x) +
               "</integer><key>y</key><integer>0</integer>" +
               "<key>w</key><integer>4</integer><key>h</key><integer>4</integer><key>fw</key><integer>4</integer>" +
               "<key>fh</key><integer>4</integer></dict></dict></dict></plist>";
    };
    // The image is 8 wide. A frame of 4 at x = 4 ends exactly at its edge, while at x = 5 it would
    // reach 9, which spoils the sheet.
    write("good.plist", sheet("good.png", 4));
    write("far.plist", sheet("good.png", 5));
    write("lost.plist", sheet("gone.png", 0));
    write("text.plist", "no sheet");

    for (const std::string name : {"huge.png", "cut.png", "text.png", "empty.png", "none.png", "../outside.png"}) {
        // A new capture for each name, so the count below belongs to this file alone.
        log::Capture lines;
        EXPECT_FALSE(app->frames().image(name)) << name;
        EXPECT_TRUE(lines.has(name)) << name;
        EXPECT_EQ(lines.lines().size(), 1u) << name;
    }
    for (const std::string name : {"far.plist", "lost.plist", "text.plist", "none.plist"}) {
        log::Capture lines;
        app->frames().loadSheet(name);
        EXPECT_FALSE(app->frames().find("far")) << name;
        EXPECT_EQ(lines.lines().size(), 1u) << name;
    }
    // Comes after the broken sheets, because all of them but the text use the same frame name
    // "far", and it must not be found there.
    EXPECT_TRUE(app->frames().loadSheet("good.plist"));
    // The # asks for a frame of a loaded sheet instead of a file.
    EXPECT_TRUE(Sprite::create("#far"));
    EXPECT_FALSE(Sprite::create("#near"));
    app->frames().unloadSheet("good.plist");
    EXPECT_FALSE(app->frames().find("far"));
}

TEST_F(ImageTest, WhatBeginsAsAJpegIsReadAsNothingElse) {
    const std::string size = "\xff\xc0\x11\x11\x08\1\1\1\1";  // 257 x 257
    const std::string drawing = R"(<svg xmlns="http://www.w3.org/2000/svg" width="257" height="257"/>)";
    // Behind the JPEG's first bytes stands a complete SVG. A decoder that tries one format after
    // another could accept it, with other rules than the measuring went by.
    EXPECT_FALSE(decodeImage("\xff\xd8" + size + drawing));
    // Measuring needs just the header, so it succeeds where there are no pixels to decode.
    EXPECT_TRUE(measureImage("\xff\xd8" + size));
    // The explicit length of 4 keeps the zero byte, at which the literal would otherwise end.
    EXPECT_FALSE(measureImage("\xff\xd8" + std::string("\xff\xd0\0\2", 4) + size)) << "this marker has no length";
}

TEST_F(ImageTest, TrimmedAndTurnedFramesLookLikeTheirImage) {
    // The image is 24 x 16 with a transparent border of 2 at the left and 6 below; the sheet holds the rest, 22 x 10,
    // turned clockwise at (3, 5).
    const auto image = [](int x, int y) { return x < 2 || y >= 10 ? Color{0, 0, 0, 0} : quarters(x, y, 24, 16); };
    png("image.png", 24, 16, image);
    png("sheet.png", 20, 30, [&](int x, int y) {
        // Goes back from a pixel of the sheet to the trimmed image. Sheet pixel (12, 5), the upper
        // right of the turned area, gives right = 0 and down = 0, the trimmed image's upper left.
        // All around is magenta, which would show if a frame took in too much.
        const int right = y - 5, down = 9 - (x - 3);
        return right >= 0 && right < 22 && down >= 0 && down < 10 ? image(right + 2, down) : Color{255, 0, 255};
    });
    // Width and height are those of the turned area in the sheet. The offset runs from the middle
    // of the whole image to the middle of the rest: 2 + 11 - 12 = 1 to the right and 8 - 5 = 3 up.
    // The texture's name comes after the frames here, so the order of the keys must not matter.
    write("sheet.plist", R"(<plist><dict><key>frames</key><dict><key>a/image.png</key><dict>
        <key>x</key><integer>3</integer><key>y</key><integer>5</integer><key>w</key><integer>10</integer>
        <key>h</key><integer>22</integer><key>rotated</key><true/><key>ox</key><real>1</real><key>oy</key><real>3</real>
        <key>fw</key><integer>24</integer><key>fh</key><integer>16</integer></dict></dict>
        <key>texture</key><string>sheet.png</string></dict></plist>)");
    ASSERT_TRUE(app->frames().loadSheet("sheet.plist"));

    auto whole = at(Sprite::create("image.png"), {40, 40}), part = at(Sprite::create("#a/image.png"), {80, 40});
    auto wholeFlipped = at(Sprite::create("image.png"), {40, 80}),
         partFlipped = at(Sprite::create("#a/image.png"), {80, 80});
    // The size is that of the whole image, with the border that was trimmed away.
    EXPECT_EQ(part->size(), (Size{24, 16}));
    wholeFlipped->setFlip(true, true);
    partFlipped->setFlip(true, true);
    const Picture picture = draw(std::move(whole), std::move(part), std::move(wholeFlipped), std::move(partFlipped));
    // The image covers x from 28 to 51 and y from 32 to 47. Its two left columns are transparent,
    // so red begins at 30 and 29 shows the background. Flipped both ways around (40, 80), the same
    // corner lands at 51 - 2 = 49 and y = 72.
    EXPECT_TRUE(picture.shows(30, 47, red));
    EXPECT_TRUE(picture.shows(51, 47, green));
    EXPECT_TRUE(picture.shows(29, 47, black));
    EXPECT_TRUE(picture.shows(49, 72, red));
    // Every pixel of the trimmed sprites must equal the one 40 further left, which belongs to the
    // whole image.
    for (int y = 30; y < 90; ++y)
        for (int x = 20; x < 60; ++x) ASSERT_TRUE(picture.shows(x + 40, y, picture.at(x, y)));
}

TEST_F(ImageTest, BordersKeepTheirWidth) {
    png("frame.png", 30, 30, [](int x, int y) { return x < 10 || y < 10 || x >= 20 || y >= 20 ? red : blue; });
    // Covers x from 10 to 109 and y from 30 to 89. The borders stay 10 wide, and the blue middle
    // stretches from 10 to 80.
    auto large = at(Scale9Sprite::create("frame.png", {10, 10, 10, 10}), {60, 60});
    large->setSize({100, 60});
    auto narrow = at(Scale9Sprite::create("frame.png"), {150, 60});  // half as wide as its borders
    // There is room for 5 of each border's 10 pixels, so they shrink, no blue is left, and nothing
    // sticks out beyond 145 to 154.
    narrow->setSize({10, 60});
    auto bar = at(ProgressBar::create("frame.png"), {220, 60});
    bar->setCapInsets({10, 10, 10, 10});
    bar->setSize({100, 60});
    // Half of the bar from 170 to 269 ends at 219. That pixel is blue: the picture is laid out at
    // full width and then cut, so the right border is missing rather than moved.
    bar->setPercentage(50);
    const Picture picture = draw(std::move(large), std::move(narrow), std::move(bar));
    const struct {
        int x, y;
        Color color;
    } cases[] = {
        {10, 60, red},  {19, 60, red},    {21, 60, blue},  {98, 60, blue},   {101, 60, red},
        {109, 60, red}, {110, 60, black}, {60, 30, red},   {60, 39, red},    {60, 40, blue},
        {60, 89, red},  {145, 60, red},   {154, 60, red},  {144, 60, black}, {155, 60, black},
        {171, 60, red}, {182, 60, blue},  {219, 60, blue}, {220, 60, black},
    };
    for (const auto& c : cases) EXPECT_TRUE(picture.shows(c.x, c.y, c.color));
}

TEST_F(ImageTest, BarsFillFromTheirMidpointOrLikeAClock) {
    png("white.png", 40, 40, [](int, int) { return white; });
    const auto bar = [&](float x, float percent, Vec2 midpoint, Vec2 rate) {
        auto node = at(ProgressBar::create("white.png"), {x, 60});
        node->setMidpoint(midpoint);
        node->setChangeRate(rate);
        node->setPercentage(percent);
        return node;
    };
    const auto clock = [&](float x, float percent) {
        auto node = at(ProgressBar::create("white.png", ProgressBar::Kind::Radial), {x, 60});
        node->setPercentage(percent);
        return node;
    };
    // The first bar grows from the left, the second from the top, and 150 percent counts as full.
    // The clocks start at the top and turn to the right: 30 percent are 108 degrees and reach the
    // upper right sample but not the lower right one at 135; 70 percent are 252 and leave out just
    // the upper left.
    const Picture picture = draw(bar(40, 25, {0, 0.5f}, {1, 0}), bar(90, 25, {0.5f, 1}, {0, 1}),
                                 bar(140, 150, {}, {1, 1}), clock(190, 30), clock(240, 70));
    // Upper left, upper right, lower left, lower right of each.
    const struct {
        int x;
        bool shown[4];
    } cases[] = {
        {40, {true, false, true, false}},   {90, {true, true, false, false}}, {140, {true, true, true, true}},
        {190, {false, true, false, false}}, {240, {false, true, true, true}},
    };
    for (const auto& c : cases)
        for (int i = 0; i < 4; ++i)
            EXPECT_TRUE(picture.shows(c.x + (i & 1 ? 14 : -16), i & 2 ? 45 : 75, c.shown[i] ? white : black));
}

TEST_F(ImageTest, ColourAndOpacityReachTheChildrenInsideAClip) {
    auto clip = at(std::make_unique<ClipNode>(), {100, 60});
    clip->setColor({255, 128, 0});
    clip->setOpacity(128);
    auto shape = std::make_unique<ColorLayer>(white, Size{20, 20});
    shape->setPosition({10, 0});
    // The stencil lets through x from 110 to 129, though the children reach from 100 to 149.
    clip->setStencil(std::move(shape));
    clip->addChild(std::make_unique<ColorLayer>(Color{255, 255, 255, 128}, Size{50, 20}));
    auto closed = std::make_unique<Node>();
    closed->setColor(red);
    closed->setOpacity(10);
    // Stops colour and opacity here: neither this node's red and 10 nor those of the clip reach
    // the blue layer.
    closed->setCascades(false, false);
    closed->addChild(std::make_unique<ColorLayer>(blue, Size{20, 20}));
    clip->addChild(std::move(closed));
    EXPECT_FALSE(clip->clipsPoint({115, 70}));
    EXPECT_TRUE(clip->clipsPoint({105, 70}));
    const Picture picture = draw(std::move(clip));
    // Both opacities multiply: 128/255 twice is about 0.252. Of the clip's colour (255, 128, 0)
    // that leaves 64, 32 and 0 over black.
    EXPECT_TRUE(picture.shows(125, 70, {64, 32, 0}));
    EXPECT_TRUE(picture.shows(115, 70, blue));
    EXPECT_TRUE(picture.shows(105, 70, black));
    EXPECT_TRUE(picture.shows(135, 70, black));
}

TEST_F(ImageTest, ACanvasKeepsWhatWasPainted) {
    auto canvas = at(std::make_unique<CanvasNode>(Size{40, 20}), {100, 60});
    ColorLayer coat(red, {40, 20});
    // Hidden nodes can be painted too; paint() does not ask whether they are visible.
    coat.setVisible(false);
    canvas->paint(coat);
    // A frame between the two paintings, which the first one has to survive.
    app->frame();  // draws nothing
    auto hole = DrawNode();
    hole.setBlend(Blend::Erase);
    hole.polygon({{0, 0}, {10, 0}, {10, 20}, {0, 20}}, white);
    hole.setPosition({10, 0});
    canvas->paint(hole);
    // The blue layer is added first and so lies behind the canvas, which covers x from 80 to 119.
    // The hole from 90 to 99 lets it show through.
    const Picture picture = draw(at(std::make_unique<ColorLayer>(blue, Size{100, 100}), {60, 20}), std::move(canvas));
    EXPECT_TRUE(picture.shows(81, 60, red));
    EXPECT_TRUE(picture.shows(95, 60, blue));
    EXPECT_TRUE(picture.shows(101, 60, red));
}

TEST_F(ImageTest, ImagesArriveFromTheWorker) {
    png("image.png", 8, 4, [](int, int) { return red; });
    write("text.png", "no image");
    log::Capture lines;
    std::vector<TexturePtr> images;
    for (const char* name : {"image.png", "image.png", "text.png"})
        app->textures().fileAsync(name, [&](TexturePtr image) { images.push_back(std::move(image)); });
    EXPECT_TRUE(images.empty());
    // Answers arrive during frame() and not inside fileAsync(). A broken file must answer as well,
    // or this loop would not end.
    while (images.size() < 3) {
        app->frame();
        std::this_thread::yield();
    }
    ASSERT_TRUE(images[0]);
    EXPECT_EQ(images[0]->width, 8);
    EXPECT_EQ(images[1], images[0]);
    EXPECT_EQ(images[2], nullptr);
    EXPECT_EQ(app->textures().file("image.png"), images[0]);
    // Two requests in the background and one direct call share a single texture, and the broken
    // file uploads none.
    EXPECT_EQ(app->textures().uploads(), 1u);
    // Still under way when start() destroys the app, so its callback must be dropped.
    app->textures().fileAsync("image.png", [](TexturePtr) { FAIL() << "the app is gone"; });
    start(false);
    // An app that does not draw still knows the size of an image.
    EXPECT_EQ(Sprite::create("image.png")->size(), (Size{8, 4}));
}

}

}
