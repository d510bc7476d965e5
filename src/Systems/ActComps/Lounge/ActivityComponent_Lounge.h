#pragma once
// The lounge's activities.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Lounge : public ActivityComponent, public Single<ActivityComponent_Lounge> {};

}
