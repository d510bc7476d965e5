#include "src/Hosts/Theme/SlotPart.h"

#include "src/Hosts/Theme/ThemeControl.h"

namespace ravo {

bool SlotPart::isPaused() const { return _slot.isPaused(); }

}
