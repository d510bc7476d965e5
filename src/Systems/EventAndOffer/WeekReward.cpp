/*
 * Keeps the server's latest weekly reward record and collects the reward. The record arrives with
 * the login, with keepalives and with the answer to a collection, and all three pass through
 * takeWeekReward(). Readers get a copy that already counts a waiting collection as done.
 * loadWeekReward() has to run before the first of these replies, or the record is missed.
 */
#include "src/Systems/EventAndOffer/WeekReward.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/EventAndOffer/EventAndOfferController.h"

namespace ravo {

namespace {
constexpr const char* kCollectWeekReward = "collect_week_reward";
constexpr const char* kWeekPrizeField = "week_prize";
}

WeekReward::WeekReward(const Value& record)
    : isCollectable(record["collect_week_reward"] == 0), endTime(record["week_end_time"].asInt()) {
    const Value& whole = record["all_week_reward"];
    // The full amount is preferred and the plain one is the fallback: coins of 0 in
    // "all_week_reward" and a "week_reward" of 5000 give 5000.
    coins = amount(whole["coins"]) > 0 ? amount(whole["coins"]) : amount(record["week_reward"]);
    chips = amount(whole["chips"]);
    // Chips are tested first, so a reward with both chips and a lounge pass gets the chips' tip.
    if (whole.has("chips"))
        tipKind = "chips_tip";
    else if (whole.has("lounge_pass"))
        tipKind = "lounge_pass";
}

void EventAndOfferController::loadWeekReward() {
    for (const char* command : {"login", "keepalive"})
        systems().addRoutes({{command, reply(&EventAndOfferController::takeWeekReward)}});
    systems().addRoutes({{kCollectWeekReward, reply(&EventAndOfferController::onCollectWeekReward)}});
}

void EventAndOfferController::takeWeekReward(const Value& reply) {
    // A reply without the record leaves the last one standing.
    if (reply["red_reward"].isMap()) _weekReward = reply["red_reward"];
}

// Only the copy is marked as collected. If the request fails, the stored record still offers the
// reward. Before the first record there is no map to mark.
Value EventAndOfferController::getRedRewardData() const {
    Value record = _weekReward;
    if (record.isMap() && requests().isWaiting(kCollectWeekReward)) record.set("collect_week_reward", 1);
    return record;
}

float EventAndOfferController::sendCollectRedDotWeekReward(const WeekRewardFlight& flight, AnswerCall then) {
    return collectAtTap({.command = kCollectWeekReward,
                         .coins = flight.coins,
                         .button = flight.button,
                         .prizeField = kWeekPrizeField,
                         .chips = flight.chips},
                        std::move(then));
}

void EventAndOfferController::onCollectWeekReward(const Value& reply) {
    const Value& prize = reply[kWeekPrizeField];
    // An answer without a prize stops here: nothing is credited, the record stays and no event
    // goes out.
    if (!prize.has("win")) return;
    collectCommonReward(prize, {.update_chips = true, .coinsAdded = true, .mute_dialog = true});
    // The new record is taken before the event, so that whoever listens reads the state after the
    // collection.
    takeWeekReward(reply);
    EventCenter::getInstance().pushEvent(EVENTNAMES::GIFT_PUSH::AFTER_COLLECT_COINS);
}

}
