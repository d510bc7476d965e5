#pragma once
// A part of the slot that waits and calls back: its waits stand still with the slot.

#include "engine/base/Handle.h"

namespace ravo {

class ThemeControl;

class SlotPart : public Tracked {
public:
    bool isPaused() const override;

protected:
    explicit SlotPart(ThemeControl& slot) : _slot(slot) {}
    ThemeControl& _slot;  ///< owns this part
};

}
