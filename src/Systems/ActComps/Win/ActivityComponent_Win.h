#pragma once
// What a win sets off: jackpot again and its wheel, boosted wins, rocket up, the balloon challenge.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Win : public ActivityComponent, public Single<ActivityComponent_Win> {
public:
    void showBalloonChallengeBuy(bool overlap, Once<> callback);
    std::optional<int> getJackpotWheelFirstPlay() const;
    void showJackpotWheelRewardDialog(bool overlap = false, const Value& data = {}, Once<> callback = {});
    bool canShowBalloonChallenge() const {
        return activities::canPlay("balloon_challenge") && activities::isInstalled("balloon_challenge");
    }
};

}
