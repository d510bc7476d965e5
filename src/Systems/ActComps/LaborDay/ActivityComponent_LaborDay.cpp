#include "src/Systems/ActComps/LaborDay/ActivityComponent_LaborDay.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::LaborDay() { return activity<ActivityComponent_LaborDay>(); }

}
