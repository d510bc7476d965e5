#pragma once
// Thanksgiving: theme challenge, lottery and pass.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_ThanksGiving : public ActivityComponent, public Single<ActivityComponent_ThanksGiving> {
public:
    void updateThanksGivingChallengeMul(double bet);
};

}
