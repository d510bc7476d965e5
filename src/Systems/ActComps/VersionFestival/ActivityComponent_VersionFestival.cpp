#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::VersionFestival() { return activity<ActivityComponent_VersionFestival>(); }

int ActivityComponent_VersionFestival::getValentinesDailyCurrentDay() const { return 1; }

}
