#include "src/Systems/ActComps/BC/ActivityComponent_BC.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::BC() { return activity<ActivityComponent_BC>(); }

}
