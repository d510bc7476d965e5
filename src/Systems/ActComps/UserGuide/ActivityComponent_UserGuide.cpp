#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::UserGuide() { return activity<ActivityComponent_UserGuide>(); }

bool ActivityComponent_UserGuide::canShowNoviceFund() const { return false; }

bool ActivityComponent_UserGuide::canShowVeteranFund() const { return false; }

std::vector<int> ActivityComponent_UserGuide::getNewUserAcList() const { return {43008, 43001, 43007, 43003}; }

}
