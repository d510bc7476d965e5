#include "src/Systems/ActComps/EndlessDeal/ActivityComponent_EndlessDeal.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::EndlessDeal() { return activity<ActivityComponent_EndlessDeal>(); }

}
