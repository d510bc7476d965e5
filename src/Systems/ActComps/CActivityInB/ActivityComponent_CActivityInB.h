#pragma once
// The activities inside the games of the seasonal challenge.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_CActivityInB : public ActivityComponent, public Single<ActivityComponent_CActivityInB> {
public:
    bool canShowArcherSpin() const { return false; }
};

}
