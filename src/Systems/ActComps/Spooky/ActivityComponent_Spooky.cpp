#include "src/Systems/ActComps/Spooky/ActivityComponent_Spooky.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Spooky() { return activity<ActivityComponent_Spooky>(); }

}
