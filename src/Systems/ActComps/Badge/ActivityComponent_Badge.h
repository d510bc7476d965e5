#pragma once
// The badge winner and the badge challenges' rewards.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Badge : public ActivityComponent, public Single<ActivityComponent_Badge> {
public:
    // Called by the badges. No reward waits yet.
    void refreshBadgeCActivityData() {}
    void checkPopBadgeChallengeNewGameReward() {}
    void checkPopBadgeChallengeNewGameExtendReward() {}
};

}
