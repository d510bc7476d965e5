#pragma once
// Halloween: count-down, sign-in, lottery, challenge and pass.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Halloween : public ActivityComponent, public Single<ActivityComponent_Halloween> {};

}
