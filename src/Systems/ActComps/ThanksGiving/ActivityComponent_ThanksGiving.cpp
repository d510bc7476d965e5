#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::ThanksGiving() { return activity<ActivityComponent_ThanksGiving>(); }

void ActivityComponent_ThanksGiving::updateThanksGivingChallengeMul(double) {}

}
