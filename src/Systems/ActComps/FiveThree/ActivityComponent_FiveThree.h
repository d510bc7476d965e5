#pragma once
// The five-three challenge and its summer twin.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_FiveThree : public ActivityComponent, public Single<ActivityComponent_FiveThree> {};

}
