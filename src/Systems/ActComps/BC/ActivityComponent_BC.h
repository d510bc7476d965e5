#pragma once
// The prizes of the challenges against the computer.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_BC : public ActivityComponent, public Single<ActivityComponent_BC> {};

}
