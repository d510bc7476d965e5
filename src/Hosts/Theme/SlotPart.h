#pragma once
// A part of the slot's controller that waits and calls back: its waits stand still with the slot.

#include "engine/base/Handle.h"

namespace ravo {

class SlotPart : public Tracked {
public:
    bool isPaused() const override { return _slot.isPaused(); }

protected:
    explicit SlotPart(const Tracked& slot) : _slot(slot) {}

private:
    const Tracked& _slot;  // owns this part
};

}
