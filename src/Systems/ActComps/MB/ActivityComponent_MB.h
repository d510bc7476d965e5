#pragma once
// The money bank's challenge.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_MB : public ActivityComponent, public Single<ActivityComponent_MB> {
public:
    bool hadMbChallengeOver() const;
    void showMbChallengePrize(Once<> callback = {});
};

}
