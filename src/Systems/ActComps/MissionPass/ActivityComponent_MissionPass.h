#pragma once
// The mission pass's Christmas challenge.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_MissionPass : public ActivityComponent, public Single<ActivityComponent_MissionPass> {
public:
    bool isMPDisplayNewuserAvailable() const;  ///< never: the display is switched off
};

}
