#pragma once
// The endless train.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_EndlessTrain : public ActivityComponent, public Single<ActivityComponent_EndlessTrain> {};

}
