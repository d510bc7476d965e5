/*
 * Routes the holiday's server data to whoever keeps it: the sign-in, the lottery, the pass, or a
 * Value held here. setData takes what arrives, and its `from` tag decides which events follow.
 * Replies to the collect commands come in through the routes of load and store their block before
 * an event goes out, so listeners read the new record. Two lifetimes meet here: reset drops
 * _state, while _kept lives on until another account logs in.
 */
#include "src/Systems/ActComps/Halloween/ActivityComponent_Halloween.h"

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr char kCollectNormalTask[] = "collect_halloween_normal_task";
constexpr char kCollectChallengeTask[] = "collect_halloween_challenge_task";
constexpr char kCollectCouponBlast[] = "collect_halloween_promotion";
constexpr int kMostTokenDeals = 3;

}

ActivityComponent& components::Halloween() { return activity<ActivityComponent_Halloween>(); }

void ActivityComponent_Halloween::load() {
    // Both task commands share a handler, because the status block in the reply describes both
    // tasks.
    route(kCollectNormalTask, &ActivityComponent_Halloween::onCollectHalloweenTask);
    route(kCollectChallengeTask, &ActivityComponent_Halloween::onCollectHalloweenTask);
    route(kCollectCouponBlast, &ActivityComponent_Halloween::onCollectHalloweenPromotion);
    for (const char* command : {kCollectNormalTask, kCollectChallengeTask, kCollectCouponBlast})
        addPlainPayment({command, "prize_info"});
    signIn.load();
    lottery.load();
    pass.load();
    loadHalloweenScreens();
}

// Assigning fresh values keeps the members at their addresses, which the route handlers hold
// through the `this` they captured in load.
void ActivityComponent_Halloween::reset() {
    _state = {};
    signIn = {};
    pass = {};
    lottery.reset();
}

void ActivityComponent_Halloween::setData(const Value& data, std::string_view from) {
    // The account is asked about only on login. The clearing has to come before the blocks below
    // are stored, or it would wipe the new player's data.
    if (from == FROM::LOGIN && _account.hasChanged()) {
        _kept = {};
        lottery = {};
    }
    // The record is stored before BUY_PASS goes out, and the event needs both the block and a
    // store purchase.
    if (const Value& status = data["halloween_pass_status"]) {
        pass.setHalloweenPassData(status);
        if (from == FROM::COLLECT_STORE_PRIZE) activities::pushEvent(EVENTNAMES::HALLOWEEN_PASS::BUY_PASS);
    }
    signIn.setMissShadowPrizeData(data["halloween_sign"], true);
    lottery.setHalloweenLotteryData(data["halloween_lottery_status"], from == FROM::LOGIN);
    setActivity60017Data(data["halloween_countdown"]);
    takeSpinChallenge(data, from);
    setHalloweenCouponBlastData(data["halloween_promotion_status"]);
    setHalloweenTokenHotdealData(data["halloween_hot_deal_pay_item"]);
}

// ---- The spin challenge ----

void ActivityComponent_Halloween::takeSpinChallenge(const Value& data, std::string_view from) {
    // Without the task block no event goes out, whatever the source was.
    if (!data.has("halloween_task_status")) return;
    setHalloweenSpinChallengeData(data["halloween_task_status"]);
    if (from == FROM::KEEP_ALIVE) activities::pushEvent(EVENTNAMES::HALLOWEEN_SPIN_CHALLENGE::ON_KEEP_ALIVE, data);
    if (from == FROM::STATUS_SYNC) activities::pushEvent(EVENTNAMES::HALLOWEEN_SPIN_CHALLENGE::UPDATE_STATUS);
    if (from == FROM::CONSUME_CHIPS) activityCenter().updateEvent("halloween_challenge_unlock");
}

int ActivityComponent_Halloween::getHalloweenTaskCompleteNum() const {
    // A missing target reads as 1, so that a missing task is not taken for a finished one.
    const auto isFinished = [](const Value& task) { return task[1].asNumber() == task[2].asNumber(1); };
    const Value& record = _kept.halloweenSpinChallengeData;
    return isFinished(record["normal_task"]) + isFinished(record["challenge_task"]);
}

void ActivityComponent_Halloween::sendHalloweenSpinChallengeCollect(std::string_view type) {
    if (type == "normal") activities::send(kCollectNormalTask, {});
    if (type == "challenge") activities::send(kCollectChallengeTask, {});
}

void ActivityComponent_Halloween::onCollectHalloweenTask(const Value& data) {
    setHalloweenSpinChallengeData(data["halloween_task_status"]);
    activities::pushEvent(EVENTNAMES::HALLOWEEN_SPIN_CHALLENGE::COLLECT_PRIZE, data);
}

// ---- The offers ----

void ActivityComponent_Halloween::sendHalloweenPromotionSpin(const Value& data) {
    activities::send("consume_chips", data ? data : Value::map());
}

void ActivityComponent_Halloween::sendCollectHalloweenPromotion() {
    sendRequest(kCollectCouponBlast, Value::map(), {.resend = true, .modal = true});
}

void ActivityComponent_Halloween::onCollectHalloweenPromotion(const Value& data) {
    setHalloweenCouponBlastData(data["halloween_promotion_status"]);
    // The coupon store is touched only when the reply brings store data.
    if (const Value& store_info = data["store_info"]) CouponController::getInstance().updateStoreInfo(store_info);
}

bool ActivityComponent_Halloween::isHalloweenTokenSaleNotOver() const {
    // Without a purchase_num the count is taken as 3, and 3 < 3 hides the deal until its record is
    // there; after two purchases 2 < 3 still offers it.
    return _kept.halloweenTokenHotdealData["purchase_num"].asInt(kMostTokenDeals) < kMostTokenDeals;
}

}
