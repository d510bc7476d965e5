#include "src/Systems/PowerBar/PowerBar.h"

#include "src/UI/PopupController.h"

namespace ravo {

void loadPowerBar() { popups().addAbsentPopups({"crazy_click"}); }

}
