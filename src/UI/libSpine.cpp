/*
 * Builds a button from the skeleton's own images, or through Button::create when the skeleton
 * lacks the normal one, and hangs it on the slot's node. That node owns it; the caller gets a
 * plain pointer.
 */
#include "src/UI/libSpine.h"

#include "engine/base/Guard.h"
#include "src/UI/TouchEvents.h"

namespace ravo::libSpine {

Button* createSlotButton(Skeleton* skeleton, std::string_view slot, SlotButton config) {
    if (!skeleton) return nullptr;
    const SpriteFramePtr normal = skeleton->image(config.normal);
    Own<Button> button = normal ? std::make_unique<Button>(normal, skeleton->image(config.pressed))
                                : Button::create(config.normal, config.pressed);
    Node* holder = skeleton->slotNode(slot);
    if (!holder || !button) {
        // When slot and image are both missing, the slot is reported.
        reportFault("slot button " + std::string(slot), holder ? "no such image" : "no such slot");
        return nullptr;
    }
    button->setName(slot);
    button->setPosition(config.pos);
    addTouchEvent(button.get(), std::move(config.onClick));
    return holder->addChild(std::move(button));
}

}
