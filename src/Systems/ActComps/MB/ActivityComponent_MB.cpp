#include "src/Systems/ActComps/MB/ActivityComponent_MB.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::MB() { return activity<ActivityComponent_MB>(); }

bool ActivityComponent_MB::hadMbChallengeOver() const { return false; }

void ActivityComponent_MB::showMbChallengePrize(Once<> callback) { callback(); }

}
