#pragma once
// Mini game mania.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_MiniGame : public ActivityComponent, public Single<ActivityComponent_MiniGame> {};

}
