#pragma once
#include "engine/base/Once.h"

namespace ravo {

class SlotMachine;

/// Closes before the machine, and opens on what `change` has put there. `opened` when it has gone.
void drawCurtain(SlotMachine& slot, Once<> change, Once<> opened);

}
