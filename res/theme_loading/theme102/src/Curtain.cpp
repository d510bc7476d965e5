/*
 * Slides two mirrored halves of a curtain over the machine, runs one callback while they are shut
 * and another when they have gone. The halves move by actions of their own, while a chain of steps
 * on their common parent waits for the same durations, so both must be built from the same
 * constants.
 */
#include "res/theme_loading/theme102/src/Curtain.h"

#include "engine/base/Steps.h"
#include "engine/scene/Action.h"
#include "src/Hosts/Theme/View/SlotMachine.h"

namespace ravo {

namespace {

constexpr int kAboveGames = 200;
constexpr float kClose = 0.5f, kClosed = 0.25f, kOpen = 0.6f;  // seconds

/// From the edge of the room to its middle, and back.
void drawHalf(Node& curtain, const SlotMachine& slot, float side) {
    auto half = Sprite::create(slot.getPic("nopack/curtain.png"));
    if (!half) return;
    constexpr float kOverlap = 8;  // below the edges of header and footer
    const Rect room = slot.room();
    // In a room 1280 wide with its middle at 640, the right half is 640 wide and moves between
    // 1600, just outside, and 960, where it reaches exactly to the middle.
    const Vec2 closed = room.center() + Vec2{side * room.width / 4, 0};
    const Vec2 open = closed + Vec2{side * room.width / 2, 0};
    half->setScale({room.width / 2 / half->size().width, (room.height + 2 * kOverlap) / half->size().height});
    half->setFlip(side > 0, false);
    half->setPosition(open);
    half->run(action::sequence(action::moveTo(kClose, closed).eased(ease::sineOut()), action::wait(kClosed),
                               action::moveTo(kOpen, open).eased(ease::sineIn())));
    curtain.addChild(std::move(half));
}

}

void drawCurtain(SlotMachine& slot, Once<> change, Once<> opened) {
    Node* curtain = slot.addChild(Node::create(), kAboveGames);
    for (const float side : {-1.f, 1.f}) drawHalf(*curtain, slot, side);
    slot.sounds().play("curtain");
    steps(curtain, "curtain")
        .wait(kClose)
        .then([change = std::move(change)] { change(); })
        .wait(kClosed + kOpen)
        .then([curtain = NodeHandle(curtain), opened = std::move(opened)]() mutable {
            // Moved out first, because this step belongs to the curtain that the next line
            // removes.
            const Once<> next = std::move(opened);
            curtain->removeFromParent();
            next();
        });
}

}
