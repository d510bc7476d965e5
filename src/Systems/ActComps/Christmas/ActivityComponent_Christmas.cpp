#include "src/Systems/ActComps/Christmas/ActivityComponent_Christmas.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Christmas() { return activity<ActivityComponent_Christmas>(); }

}
