#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::ACommon() { return activity<ActivityComponent_ACommon>(); }

std::string ActivityComponent_ACommon::getPromotionStallByActivityID(int activityId) const {
    return activityCenter().getActivityData(activityId)["prize_type"].asText();
}

Value ActivityComponent_ACommon::getAtwWildBagGameData() const { return {}; }

void ActivityComponent_ACommon::onPlayAtwWildBagGame(const Value&) {}

}
