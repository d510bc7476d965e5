#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Festival() { return activity<ActivityComponent_Festival>(); }

void ActivityComponent_Festival::saveActivity21002Index() {}

void ActivityComponent_Festival::purchaseEndData(Once<> callback, const Value& data) {
    if (!data) return callback();
    activities::openPopup("new_year_bonus_popup", false, data, std::move(callback), activities::Queue::Front);
}

Value ActivityComponent_Festival::getThreeBuyThreeFreeData() const { return {}; }

void ActivityComponent_Festival::setBlackFridayPromotionInfoData(const Value&) {}

void ActivityComponent_Festival::showStampGiftPackDialog(const Value&) {}

void ActivityComponent_Festival::sendCollectStorePrizeHunt(const Value&) {}

}
