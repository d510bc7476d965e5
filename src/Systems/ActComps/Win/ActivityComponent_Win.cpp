#include "src/Systems/ActComps/Win/ActivityComponent_Win.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Win() { return activity<ActivityComponent_Win>(); }

void ActivityComponent_Win::showBalloonChallengeBuy(bool, Once<> callback) { callback(); }

std::optional<int> ActivityComponent_Win::getJackpotWheelFirstPlay() const { return std::nullopt; }

void ActivityComponent_Win::showJackpotWheelRewardDialog(bool, const Value&, Once<> callback) { callback(); }

}
