/*
 * Plays touches on buttons through the app's input and checks what their handlers hear, which
 * image they show and when they count as tapped. The fixture's buttons write into one shared
 * string, a letter for the event or "!" for a tap, so order and missing calls can be read off it.
 * Most tests need no drawing. The last one draws a button and compares its picture with the area
 * that takes touches.
 */
#include "engine/scene/Button.h"

#include "engine/App.h"
#include "tests/engine/render/Picture.h"

#include <gtest/gtest.h>

namespace ravo {
namespace {

// Has a size but no texture, which is enough without drawing. The fixture's three images look
// alike and are told apart by their pointers.
SpriteFramePtr image(float width, float height) {
    return std::make_shared<SpriteFrame>(SpriteFrame{.size = {width, height}});
}

struct ButtonTest : testing::Test {
    App app{{.draws = false}};
    SpriteFramePtr normal = image(100, 50), down = image(100, 50), off = image(100, 50);
    std::string heard;

    Handle<Button> add(std::string name, Vec2 at, SpriteFramePtr disabled = {}) {
        auto made = std::make_unique<Button>(normal, down, disabled);
        made->setPosition(at);
        // The letters follow the values of Button::Event from 0: began, moved, ended, cancelled. A
        // change to the order of that enum has to be made here too.
        made->setHandler(
            [this, name](Button::Event event, const Touch&) { heard += name + "BMEC"[static_cast<int>(event)] + ' '; });
        made->setOnTap([this, name] { heard += name + "! "; });
        return app.overlay().addChild(std::move(made));
    }
    /// Down at the first point, over the others, up at the last.
    std::string touch(std::initializer_list<Vec2> way) {
        // Starts afresh, so the result holds this touch alone. The list needs at least one point;
        // a single one means down and up in the same place without a move.
        heard.clear();
        app.input().touchBegan(*way.begin());
        for (const Vec2* at = way.begin() + 1; at < way.end(); ++at) app.input().touchMoved(*at);
        app.input().touchEnded(way.end()[-1]);
        return heard;
    }
};

// The button is centred on (100, 100) and 100 by 50 large, so it spans 50 to 150 across and 75 to
// 125 up. The x of 49 just misses.
TEST_F(ButtonTest, TapsAndCancels) {
    const auto button = add("a", {100, 100});
    EXPECT_EQ(touch({{60, 80}}), "aB aE a! ");
    EXPECT_EQ(touch({{49, 80}}), "") << "beside it";
    EXPECT_EQ(touch({{60, 80}, {60, 300}}), "aB aM aC ") << "dragged off";
    EXPECT_EQ(touch({{60, 80}, {60, 300}, {140, 80}}), "aB aM aM aE a! ") << "and back on";
    // From 60 to 71 is 11 units, one more than allowed. The touch still ends on the button, but no
    // tap follows.
    button->setTapTolerance(10);
    EXPECT_EQ(touch({{60, 80}, {71, 80}}), "aB aM aE ") << "too far for a tap";
    button->setScale(0);
    // With a scale of 0 there is no area left: neither the centre nor a point far away may hit.
    EXPECT_EQ(touch({{100, 100}}) + touch({{1, 1}}), "") << "shrunk to nothing, as dialogs are before they open";
    button->setScale(1);
    heard.clear();
    app.input().touchBegan({60, 80});
    app.input().touchCancelled();
    EXPECT_EQ(heard, "aB aC ");
}

TEST_F(ButtonTest, SwallowsUnlessToldOtherwise) {
    add("behind", {100, 100});
    // Added later, so it lies on top and is asked first.
    const auto front = add("front", {100, 100});
    EXPECT_EQ(touch({{100, 100}}), "frontB frontE front! ");
    front->setSwallow(false);
    EXPECT_EQ(touch({{100, 100}}), "frontB behindB frontE front! behindE behind! ");
    front->setSwallow(true);
    // A disabled button lets touches through to what is behind it, even when set to swallow.
    front->setEnabled(false);
    EXPECT_EQ(touch({{100, 100}}), "behindB behindE behind! ");
}

TEST_F(ButtonTest, ShowsItsState) {
    const auto plain = add("a", {100, 100}), own = add("b", {300, 100}, off);
    app.input().touchBegan({100, 100});
    EXPECT_EQ(plain->frame(), down);
    app.input().touchMoved({100, 300});
    // Dragged off, it shows its normal image again although the finger is still down.
    EXPECT_EQ(plain->frame(), normal);
    app.input().touchEnded({100, 300});

    plain->setEnabled(false);
    own->setEnabled(false);
    // Without an image of its own for this state the normal one is greyed; with one, that image is
    // shown and stays ungreyed.
    EXPECT_EQ(plain->frame(), normal);
    EXPECT_EQ(plain->effect(), Effect::Gray);
    EXPECT_EQ(own->frame(), off);
    EXPECT_EQ(own->effect(), Effect::None);
    own->setEnabled(true);
    EXPECT_EQ(own->frame(), normal);
}

// What a button does when it is pressed is often its own end, or that of the dialog around it.
TEST_F(ButtonTest, MayEndInItsOwnCall) {
    for (const bool inHandler : {true, false}) {
        for (const bool remove : {true, false}) {
            SCOPED_TRACE(testing::Message() << "handler " << inHandler << ", removed " << remove);
            auto button = add("a", {100, 100});
            int taps = 0;
            // Holds the handle by value, so the closure does not depend on the loop's variable.
            const auto end = [&taps, button, remove] {
                ++taps;
                if (remove)
                    button->removeFromParent();
                else
                    button->setEnabled(false);
            };
            if (inHandler) {
                button->setHandler([end](Button::Event event, const Touch&) {
                    if (event == Button::Event::Ended) end();
                });
                // Adds 100 so that it stands out: a tap that still came after the handler had
                // ended the button would make 101.
                button->setOnTap([&taps] { taps += 100; });
            } else {
                button->setOnTap(end);
            }
            touch({{100, 100}});
            // The second touch must find nothing to press, whether the button is gone or only
            // disabled.
            touch({{100, 100}});
            app.frame();
            EXPECT_EQ(taps, 1);
            EXPECT_EQ(button.alive(), !remove);
            // A disabled button is still there and has to go before the next round.
            if (button) button->removeFromParent();
        }
    }
}

TEST_F(ButtonTest, DisabledUnderTheFingerIsCancelled) {
    const auto button = add("a", {100, 100});
    app.input().touchBegan({100, 100});
    // Disabling cancels the touch at once, and the finger lifted afterwards brings neither an end
    // nor a tap.
    button->setEnabled(false);
    EXPECT_FALSE(button->pressed());
    app.input().touchEnded({100, 100});
    EXPECT_EQ(heard, "aB aC ");
}

TEST_F(ButtonTest, TapFromCodeGoesTheSameWay) {
    const auto button = add("a", {100, 100});
    // tap() sends the same began, ended and tap as a finger would, and does nothing on a disabled
    // button.
    button->tap();
    EXPECT_EQ(heard, "aB aE a! ");
    button->setEnabled(false);
    button->tap();
    EXPECT_EQ(heard, "aB aE a! ");
}

TEST(ButtonPictureTest, ZoomsItsPictureNotItsBox) {
    App app({.width = 1280, .height = 720});
    const uint8_t white[] = {255, 255, 255, 255};
    Handle<Button> button = app.overlay().addChild(std::make_unique<Button>(std::make_shared<SpriteFrame>(
        SpriteFrame{.texture = app.textures().fromPixels(1, 1, white), .pixels = {0, 0, 1, 1}, .size = {1, 1}})));
    button->setSize({100, 50});
    button->setPosition({100, 100});
    button->setPressedScale(1.2f);
    const auto picture = [&] {
        // A Picture shows the last frame drawn, so a fresh one is drawn each time before it is
        // taken.
        app.drawNextFrame();
        app.frame();
        return Picture(app.renderer());
    };
    EXPECT_TRUE(picture().shows(45, 100, {0, 0, 0}));
    app.input().touchBegan({100, 100});
    // The finger is still down. At 1.2 the picture is 120 wide and reaches from 40 to 160, so 45
    // and 155 turn white, while the box that takes touches still begins at 50.
    const Picture zoomed = picture();
    EXPECT_TRUE(zoomed.shows(45, 100, {255, 255, 255}));
    EXPECT_TRUE(zoomed.shows(155, 100, {255, 255, 255}));
    EXPECT_FALSE(hits(*button, {45, 100}));
}

}
}
