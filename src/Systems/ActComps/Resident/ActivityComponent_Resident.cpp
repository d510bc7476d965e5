#include "src/Systems/ActComps/Resident/ActivityComponent_Resident.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Resident() { return activity<ActivityComponent_Resident>(); }

}
