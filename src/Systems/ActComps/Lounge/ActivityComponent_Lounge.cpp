#include "src/Systems/ActComps/Lounge/ActivityComponent_Lounge.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Lounge() { return activity<ActivityComponent_Lounge>(); }

}
