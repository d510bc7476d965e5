/*
 * Binds a part to the slot's own handles by reference, so a later header or footer is seen without
 * an update.
 */
#include "src/Hosts/Theme/SlotPart.h"

#include "src/Hosts/Theme/ThemeControl.h"

namespace ravo {

SlotPart::SlotPart(ThemeControl& slot)
    : _slot(slot), _theme(slot._theme), _header(slot._bars.getHeader()), _footer(slot._bars.getFooter()) {}

bool SlotPart::isPaused() const { return _slot.isPaused(); }

}
