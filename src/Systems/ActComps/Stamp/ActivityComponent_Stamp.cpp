#include "src/Systems/ActComps/Stamp/ActivityComponent_Stamp.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Stamp() { return activity<ActivityComponent_Stamp>(); }

void ActivityComponent_Stamp::setActivityDataStamp(const Value&) {}

Value ActivityComponent_Stamp::getZorlexFeatureGames() const { return Value::list(); }

}
