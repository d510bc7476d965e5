#include "src/Systems/ActComps/Badge/ActivityComponent_Badge.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Badge() { return activity<ActivityComponent_Badge>(); }

}
