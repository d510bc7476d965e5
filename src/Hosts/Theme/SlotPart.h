#pragma once
// A part of the slot that waits and calls back: its waits stand still with the slot.

#include "engine/base/Handle.h"

namespace ravo {

class HeaderWidget;
class Theme;
class ThemeControl;
class ThemeFooter;

class SlotPart : public Tracked {
public:
    explicit SlotPart(ThemeControl& slot);
    bool isPaused() const override;

protected:
    ThemeControl& _slot;  ///< owns this part
    const Handle<Theme>& _theme;
    // Both come once the slot's pictures are there.
    const Handle<HeaderWidget>& _header;
    const Handle<ThemeFooter>& _footer;
};

}
