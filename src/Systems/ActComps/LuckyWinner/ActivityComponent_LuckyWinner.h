#pragma once
// The lucky winner tickets.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_LuckyWinner : public ActivityComponent, public Single<ActivityComponent_LuckyWinner> {
public:
    bool isLuckyWinnerIIRewardsAvailable() const;
    bool isLuckyWinnerIIIRewardsAvailable() const;
    bool isLuckyWinnerIVRewardsAvailable() const;
    bool isBonusWinnerRewardsAvailable() const;
    void addAdvertiseNotConfigButShowLuckyWinner(
        std::vector<int>& ids) const;  ///< appends the ids of the rewards that wait
};

}
