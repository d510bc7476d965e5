#include "src/Systems/ActComps/Club/ActivityComponent_Club.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Club() { return activity<ActivityComponent_Club>(); }

}
