#include "src/Systems/ActComps/BYD/ActivityComponent_BYD.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::BYD() { return activity<ActivityComponent_BYD>(); }

void ActivityComponent_BYD::setBydCarnivalIIData(const Value&) {}

}
