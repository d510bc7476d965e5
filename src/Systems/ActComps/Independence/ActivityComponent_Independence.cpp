#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Independence() { return activity<ActivityComponent_Independence>(); }

void ActivityComponent_Independence::setChooseOneDealData(const Value&) {}

void ActivityComponent_Independence::setSpecialLvCoefRatio(const Value&) {}

void ActivityComponent_Independence::showLuckyDealCollectDialog(const Value&) {}

bool ActivityComponent_Independence::isRisingOfferUncollected() const { return false; }

void ActivityComponent_Independence::showBuyOneGetTwoFreeCollect(bool, Once<> callback) { callback(); }

void ActivityComponent_Independence::checkZorlexMatrixAdd() {}

bool ActivityComponent_Independence::canShowBoostedCoins() const { return false; }

std::string ActivityComponent_Independence::getPinballMadnessRewardType() const { return "stamp"; }

}
