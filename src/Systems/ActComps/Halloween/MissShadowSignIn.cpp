/*
 * Keeps the sign-in record and derives from it the current day, the lit item and the prize of a
 * day. Status blocks and the collect reply both go through setMissShadowPrizeData, and the reply
 * then pushes COLLECT_PRIZE.
 */
#include "src/Systems/ActComps/Halloween/MissShadowSignIn.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/ReplyFields.h"

namespace ravo {

namespace {

constexpr char kCollectShadowGift[] = "collect_halloween_sign";

}

void MissShadowSignIn::load() {
    systems().addRoutes({{kCollectShadowGift, [this](const Value& data) { onCollectShadowGift(data); }}});
    addPlainPayment({kCollectShadowGift, "prize_info"});
}

void MissShadowSignIn::setMissShadowPrizeData(const Value& data, bool setIsLastDayCollected) {
    if (!keepBlock(data, _record)) return;
    // A block that lacks either field leaves the lit item where it was.
    if (data.has("day") && data.has("collected")) _lightIndex = getShadowContinuousDay();
    // The collect reply does not ask for this, so it leaves the flag alone.
    if (setIsLastDayCollected && data.has("last_day_collected")) _isLastDayCollected = data["last_day_collected"] == 1;
}

int MissShadowSignIn::getShadowContinuousDay() const {
    // The record counts days from 0, so 2 is shown as day 3.
    return _record.has("day") ? smallNumber(_record["day"]) + 1 : 0;
}

Value MissShadowSignIn::getMissShadowRewardByindex(int index) const {
    const Value& prizes = _record["continuous_prize"];
    if (!prizes) return {};
    // A day beyond the list gives an empty prize.
    return prizes.has(index - 1) ? prizes[index - 1] : Value::map();
}

void MissShadowSignIn::sendCollectShadowChallengePrize() { activities::send(kCollectShadowGift); }

void MissShadowSignIn::onCollectShadowGift(const Value& data) {
    setMissShadowPrizeData(data["halloween_sign"]);
    activities::pushEvent(EVENTNAMES::HALLOWEEN_MISS_SHADOW::COLLECT_PRIZE, data);
}

}
