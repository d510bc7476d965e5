#include "src/Systems/ActComps/RepeatWin/ActivityComponent_RepeatWin.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::RepeatWin() { return activity<ActivityComponent_RepeatWin>(); }

void ActivityComponent_RepeatWin::updateRepeatWinLimit(double) {}

}
