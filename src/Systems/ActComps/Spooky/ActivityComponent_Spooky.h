#pragma once
// The candle challenge.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Spooky : public ActivityComponent, public Single<ActivityComponent_Spooky> {};

}
