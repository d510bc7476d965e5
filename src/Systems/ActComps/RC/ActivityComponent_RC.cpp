#include "src/Systems/ActComps/RC/ActivityComponent_RC.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::RC() { return activity<ActivityComponent_RC>(); }

}
