#pragma once
// Labor day: set collection, ranking and pass.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_LaborDay : public ActivityComponent, public Single<ActivityComponent_LaborDay> {};

}
