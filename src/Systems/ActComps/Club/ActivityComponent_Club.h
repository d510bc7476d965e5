#pragma once
// The club's point booster and chest upgrade.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Club : public ActivityComponent, public Single<ActivityComponent_Club> {};

}
