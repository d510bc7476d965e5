#pragma once
// Nodes on a skeleton's slots. The skeleton may be missing: then the result is nullptr.

#include "engine/scene/Button.h"
#include "engine/scene/Skeleton.h"

namespace ravo::libSpine {

inline Node* getNodeForSlot(Skeleton* skeleton, std::string_view slot) {
    return skeleton ? skeleton->slotNode(slot) : nullptr;
}

struct SlotButton {
    std::string normal, pressed;  ///< images of the skeleton, else as in Sprite::create
    std::function<void()> onClick;
    Vec2 pos;  ///< from the slot
};
/// A button that follows the slot, named after it. A missing slot or image is a fault.
Button* createSlotButton(Skeleton* skeleton, std::string_view slot, SlotButton button);

}
