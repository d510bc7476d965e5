#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::HourPromotion() { return activity<ActivityComponent_HourPromotion>(); }

void ActivityComponent_HourPromotion::addAdvertiseNotConfigButShowHourPromotion(const std::function<bool(int id)>&,
                                                                                std::vector<int>&) const {}

}
