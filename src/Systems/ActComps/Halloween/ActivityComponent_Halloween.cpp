#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Halloween() { return activity<ActivityComponent_Halloween>(); }

}
