#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::FiveThree() { return activity<ActivityComponent_FiveThree>(); }

}
