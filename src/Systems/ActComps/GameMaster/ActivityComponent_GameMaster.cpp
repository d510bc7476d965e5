#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::GameMaster() { return activity<ActivityComponent_GameMaster>(); }

void ActivityComponent_GameMaster::setActivityDataGameMaster(const Value&) {}

bool ActivityComponent_GameMaster::isMasterTheme(int) const { return false; }

}
