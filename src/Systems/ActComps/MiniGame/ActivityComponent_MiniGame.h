#pragma once
// Mini game mania.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_MiniGame : public ActivityComponent, public Single<ActivityComponent_MiniGame> {
public:
    int getMiniGameManiaABtest() const { return 0; }  ///< 0 without a record
};

}
