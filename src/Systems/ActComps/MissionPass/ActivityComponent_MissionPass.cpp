#include "src/Systems/ActComps/MissionPass/ActivityComponent_MissionPass.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::MissionPass() { return activity<ActivityComponent_MissionPass>(); }

bool ActivityComponent_MissionPass::isMPDisplayNewuserAvailable() const { return false; }

}
