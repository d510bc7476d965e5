#include "src/Systems/ActComps/Birthday/ActivityComponent_Birthday.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Birthday() { return activity<ActivityComponent_Birthday>(); }

void ActivityComponent_Birthday::dealBirthdayWeekCollectionData(const Value&) {}

}
