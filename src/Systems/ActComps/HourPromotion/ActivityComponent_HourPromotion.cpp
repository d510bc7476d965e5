/*
 * Joins two check-ins of the same rules under one component: each gets its constants as a
 * CheckInKind, and the code here routes server replies and incoming records to the right one. At
 * login a check-in that owes a prize queues a shared entry handler, which shows the two prize
 * popups one after the other. The bonus egg belongs to the first check-in alone and has its own
 * command and reply.
 */
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"

#include "engine/platform/Device.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/ActComps/ActivityComponents.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr std::string_view kDaysPrizeEntry = "pay_to_daily_sign";
constexpr std::string_view kCollectEgg = "collect_hour_promotion_egg";

// The callbacks are plain function pointers, so the lambda must capture nothing. The second kind
// leaves out collectEgg, and its week page then shows no egg.
constexpr CheckInKind kPayToSignIn{.activity = "pay_to_sign_in",
                                   .recordKey = "hour_promotion_info",
                                   .command = "collect_hour_promotion_prize",
                                   .collectedEvent = EVENTNAMES::FOUR_HOURS_PROMOTION::COLLECT_PRIZE,
                                   .reminderTitle = "DAILY TREATS",
                                   .offer = [] { return StoreControl::getInstance().getHourPromotionData(); },
                                   .collectEgg = ActivityComponent_HourPromotion::sendCollectHourPromotionBonusCoins};

constexpr CheckInKind kDailySign{.activity = "four_hours_to_check_in",
                                 .recordKey = "daily_sign_info",
                                 .command = "collect_daily_sign_prize",
                                 .collectedEvent = EVENTNAMES::DAILY_SIGN::COLLECT_PRIZE,
                                 .reminderTitle = "DAILY SUPPLY",
                                 .offer = [] { return StoreControl::getInstance().getDailySignInfoData(); }};

/// The journey step: reminders "TITLE" COUNT.
std::string expectReminders(const StepWords& words) {
    // The step's own name is the first of the three words. An empty answer means that the step has
    // passed; any other text tells why it failed.
    if (words.size() != 3) return "it takes a title and a count";
    const auto count = std::ranges::count(app().device().notifications(), words[1], &Notification::title);
    return std::to_string(count) == words[2] ? "" : "there are " + std::to_string(count);
}

}

ActivityComponent& components::HourPromotion() { return activity<ActivityComponent_HourPromotion>(); }

ActivityComponent_HourPromotion::ActivityComponent_HourPromotion()
    : hourPromotion(kPayToSignIn), dailySign(kDailySign) {}

void ActivityComponent_HourPromotion::load() {
    for (CheckIn* checkIn : {&hourPromotion, &dailySign}) {
        // The handlers keep a pointer to a member of this component, so it has to stay in place
        // for as long as the routes exist.
        addRoute(checkIn->kind().command, [checkIn](const Value& reply) { checkIn->onCollect(reply); });
        checkIn->load();
    }
    route(kCollectEgg, &ActivityComponent_HourPromotion::onCollectHourPromotionBonusCoins);
    addPlainPayment({std::string(kCollectEgg), ""});

    activities::addEnterHandler(kDaysPrizeEntry, [this](const Value&, Once<> next) {
        // The second popup is asked for in the first one's callback. A check-in that owes nothing
        // calls back at once, so the chain always reaches the second, which passes `next` on.
        hourPromotion.showDaysPrize(
            [this, next = std::move(next)]() mutable { dailySign.showDaysPrize(std::move(next)); });
    });
    addJourneyStep("reminders", expectReminders);
}

void ActivityComponent_HourPromotion::reset() {
    hourPromotion.reset();
    dailySign.reset();
}

void ActivityComponent_HourPromotion::setData(const Value& data, std::string_view from) {
    for (CheckIn* checkIn : {&hourPromotion, &dailySign}) {
        // The record is stored before owesPrize() is asked, since the answer is read from it.
        checkIn->keep(data[checkIn->kind().recordKey]);
        if (from == FROM::LOGIN && checkIn->owesPrize()) activities::addEnterHandleData(kDaysPrizeEntry);
    }
}

void ActivityComponent_HourPromotion::addAdvertiseNotConfigButShowHourPromotion(
    const std::function<bool(int id)>& isPresent, std::vector<int>& ids) const {
    if (!isPresent) return;
    // The loop ends at the first id that can be in the lobby, even if its card is already present,
    // so at most one id is appended.
    for (const int id : {kDailySignId, kPayToSignInId}) {
        if (!hourPromotion.canAddToLobby(id)) continue;
        if (!isPresent(id)) ids.push_back(id);
        return;
    }
}

void ActivityComponent_HourPromotion::sendCollectHourPromotionBonusCoins() { activities::send(kCollectEgg); }

void ActivityComponent_HourPromotion::onCollectHourPromotionBonusCoins(const Value& reply) {
    // Cleared before the event, on which the week page refreshes and asks hasEgg() again.
    hourPromotion.clearEgg();
    activities::pushEvent(EVENTNAMES::FOUR_HOURS_PROMOTION::COLLECT_BONUS, Value::map({{"coins", reply["win"]}}));
}

}
