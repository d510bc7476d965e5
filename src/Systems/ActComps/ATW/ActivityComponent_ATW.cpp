#include "src/Systems/ActComps/ATW/ActivityComponent_ATW.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::ATW() { return activity<ActivityComponent_ATW>(); }

bool ActivityComponent_ATW::isAtwBoostDayAvailable() const { return false; }

std::optional<int> ActivityComponent_ATW::getAtwBoostDayThemeTipType(double) const { return 0; }

}
