/*
 * Draws a skeleton of two slots on one bone and reads pixels back to see which slot lies on top.
 * The page is white, so a slot shows its plain colour, and the green patch must follow the slot
 * "low" through the change of order. A picture needs `drawNextFrame` before the frame that it
 * reads.
 */
#include "engine/App.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonData.h"
#include "engine/scene/Sprite.h"
#include "tests/engine/render/Picture.h"

namespace ravo {
namespace {

TEST(SkeletonPictureTest, DrawsSlotsAndTheirNodesInOrder) {
    App app({.width = 1280, .height = 720});
    std::vector<uint8_t> pixels(40 * 20 * 4, 255);
    const auto page = app.textures().fromPixels(40, 20, pixels.data());
    std::string fault;
    auto data = SkeletonData::read(json::parse(R"({
      "bones": [{"name": "root"}],
      "slots": [{"name": "low", "bone": "root", "image": "dot", "color": "#ff0000"},
                {"name": "high", "bone": "root", "image": "dot", "color": "#0000ff80"}],
      "animations": {"turn": {"order": [[0, ["low", "high"]], [1, ["high", "low"]]]}}})"),
                                   json::parse(R"({"dot": [0, 0, 40, 20]})"), page, fault);
    ASSERT_TRUE(data) << fault;
    auto* skeleton = app.overlay().addChild(std::make_unique<Skeleton>(data));
    skeleton->setPosition({100, 100});
    auto patch = std::make_unique<ColorLayer>(Color{0, 255, 0}, Size{10, 5});
    skeleton->addToSlot("low", std::move(patch));
    const auto picture = [&] {
        app.drawNextFrame();
        app.frame();
        return Picture(app.renderer());
    };
    skeleton->play("turn");
    auto shown = picture();
    // Blue at 128 of 255 lies over red and leaves 127 of it. After a second "low" is on top and
    // hides the blue, and its patch lies above its image.
    EXPECT_TRUE(shown.shows(90, 95, {127, 0, 128}));
    EXPECT_TRUE(shown.shows(105, 102, {0, 127, 128}));
    app.play(1);
    shown = picture();
    EXPECT_TRUE(shown.shows(90, 95, {255, 0, 0}));
    EXPECT_TRUE(shown.shows(105, 102, {0, 255, 0}));
    skeleton->setOpacity(0);
    EXPECT_TRUE(picture().shows(105, 102, {0, 0, 0}));
}

}
}
