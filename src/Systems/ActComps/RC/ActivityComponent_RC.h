#pragma once
// The prizes that Razodod Uzederezu's activities hand out.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_RC : public ActivityComponent, public Single<ActivityComponent_RC> {};

}
