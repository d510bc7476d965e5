#include "src/Systems/ActComps/EndlessTrain/ActivityComponent_EndlessTrain.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::EndlessTrain() { return activity<ActivityComponent_EndlessTrain>(); }

}
