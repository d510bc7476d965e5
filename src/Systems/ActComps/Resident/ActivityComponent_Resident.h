#pragma once
// The items that are on offer all year.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Resident : public ActivityComponent, public Single<ActivityComponent_Resident> {};

}
