#include "src/Systems/ActComps/CActivityInB/ActivityComponent_CActivityInB.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::CActivityInB() { return activity<ActivityComponent_CActivityInB>(); }

}
