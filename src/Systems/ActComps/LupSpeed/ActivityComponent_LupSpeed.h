#pragma once
// The level-up speed race and the boost of the spin multiplier.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_LupSpeed : public ActivityComponent, public Single<ActivityComponent_LupSpeed> {};

}
