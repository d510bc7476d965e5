#include "src/Systems/ActComps/LupSpeed/ActivityComponent_LupSpeed.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::LupSpeed() { return activity<ActivityComponent_LupSpeed>(); }

}
