#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::LuckyWinner() { return activity<ActivityComponent_LuckyWinner>(); }

bool ActivityComponent_LuckyWinner::isLuckyWinnerIIRewardsAvailable() const { return false; }

bool ActivityComponent_LuckyWinner::isLuckyWinnerIIIRewardsAvailable() const { return false; }

bool ActivityComponent_LuckyWinner::isLuckyWinnerIVRewardsAvailable() const { return false; }

bool ActivityComponent_LuckyWinner::isBonusWinnerRewardsAvailable() const { return false; }

void ActivityComponent_LuckyWinner::addAdvertiseNotConfigButShowLuckyWinner(std::vector<int>&) const {}

}
