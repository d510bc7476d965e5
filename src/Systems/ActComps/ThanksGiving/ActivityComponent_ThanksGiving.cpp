/*
 * Routes the Thanksgiving replies, stores the challenge and lottery records, and tells the screens
 * through events. setData() spreads one reply over the challenge, the lottery, the pass and its
 * offer, and the source of the reply changes how some of them are handled. The challenge keeps two
 * positions, the one shown and the one reached, so that a screen can move from one to the other
 * when it is ready.
 */
#include "src/Systems/ActComps/ThanksGiving/ActivityComponent_ThanksGiving.h"

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Systems/ActComps/ActivityComponents.h"

#include <cmath>

namespace ravo {

namespace {

constexpr char kCollectChallengeStage[] = "collect_thanks_challenge_prize";
constexpr char kSpinGiftBlast[] = "free_gift_blast_spin";
constexpr char kCollectGiftBlast[] = "collect_free_gift_blast";

/// The stage being played, from 1. Beyond the last one it counts the endless steps.
double challengeStage(const Value& record) {
    constexpr double kEndlessStep = 3000;
    constexpr double kRoundingSlack = 0.000001;
    const Value& stages = record["prize_map"];
    const double progress = record["progress"].asNumber();
    // The list must not be empty, since its last entry is read here; the caller checks that. A
    // missing target counts as 1.
    const double beyond = progress - stages[stages.size() - 1]["target_point"].asNumber(1);
    if (beyond >= 0) {
        const double given = record["endless_index"][0].asNumber();
        const double step = given > 0 ? given : kEndlessStep;
        // With three stages ending at 600 and a step of 3000, progress 600 gives 4 and progress
        // 3600 gives 5. The slack keeps a quotient that falls just short of a whole number, such
        // as 0.9999999, from being rounded down a stage.
        return static_cast<double>(stages.size()) + 1 + std::floor(beyond / step + kRoundingSlack);
    }
    // A target that is exactly met counts as passed: with targets 100, 300 and 600, progress 99 is
    // stage 1 and progress 100 is stage 2.
    size_t place = 0;
    while (place + 1 < stages.size() && stages[place]["target_point"].asNumber(1) <= progress) ++place;
    return static_cast<double>(place) + 1;
}

}

ActivityComponent& components::ThanksGiving() { return activity<ActivityComponent_ThanksGiving>(); }

void ActivityComponent_ThanksGiving::load() {
    route(kCollectChallengeStage, &ActivityComponent_ThanksGiving::onCollectThanksChallengePrize);
    route(kSpinGiftBlast, &ActivityComponent_ThanksGiving::onThanksGivingLotterySpin);
    route(kCollectGiftBlast, &ActivityComponent_ThanksGiving::onCollectThanksGivingLottery);
    addPlainPayment({kCollectChallengeStage, "prize_info"});
    addPlainPayment({kCollectGiftBlast, "prize_info"});
    pass.load();
    loadThanksgivingScreens();
}

void ActivityComponent_ThanksGiving::reset() {
    _state = {};
    // The pass is assigned in place, so the route handlers that captured its address in load()
    // still point at it. The offer and the account watch are left as they are.
    pass = {};
}

void ActivityComponent_ThanksGiving::setData(const Value& data, std::string_view from) {
    // The old offer must go before the end of this method stores the one in this reply. The
    // account is checked only at login, because of the order of the condition.
    if (from == FROM::LOGIN && _account.hasChanged()) _passOffer = Value::map();
    if (Value status = data["thanksgiving_pass_status"]) {
        // The mark makes the pass announce its nearest mission when the reply names no new one.
        if (from == FROM::KEEP_ALIVE) status.set("keep_alive", true);
        pass.setThanksgivingPassData(status);
    }
    setThanksGivingThemeChallengeData(data["thanksgiving_theme_challenge"], from == FROM::STATUS_SYNC);
    if (const Value& lottery = data["free_gift_blast"]) {
        setThanksGivingLotteryData(lottery, from == FROM::LOGIN);
        if (from == FROM::KEEP_ALIVE || from == FROM::BATCH_SPIN)
            activities::pushEvent(EVENTNAMES::THANKSGIVEING_LOTTERY::UPDATE_STATUS);
    }
    setThanksgivingPassBenefitData(data["store_info"]["thanksgiving_pass_pay_item"]);
}

// ---- The challenge ----

void ActivityComponent_ThanksGiving::setThanksGivingThemeChallengeData(const Value& data, bool from_status_sync) {
    Value& record = _state.challenge;
    if (!data) return;
    // A sync may only move a challenge that is already held and has the same symbol type. The
    // differing fallbacks, -1 and 1, keep two missing types from matching.
    if (from_status_sync && (!record || record["symbol_type"].asInt(-1) != data["symbol_type"].asInt(1))) return;
    // The shown position is saved now because the merge overwrites it.
    const double shownProgress = record["progress"].asNumber();
    const double shownIndex = record["curr_idx"].asNumber(1);
    mergeBlock(data, record);
    if (!record.has("prize_map")) return;

    // Having the field is not enough: the getter's defaults can put an empty list there, and
    // challengeStage() needs at least one stage.
    if (!record["prize_map"].empty()) record.set("curr_idx", challengeStage(record));
    record.set("next_progress", Value(record["progress"]));
    record.set("next_idx", Value(record["curr_idx"]));
    // After a sync the shown position is put back. If 100 was shown and 250 arrives, `progress`
    // stays 100 and `next_progress` is 250 until showNextChallengeProgress() is called.
    if (from_status_sync) record.set("progress", shownProgress).set("curr_idx", shownIndex);
}

const Value& ActivityComponent_ThanksGiving::getThanksGivingThemeChallengeData() {
    Value& record = _state.challenge;
    const Value defaults = Value::map({{"prize_map", Value::list()},
                                       {"progress", 0},
                                       {"symbol_type", 1},
                                       {"bet_to_ratio", Value::list()},
                                       {"symbol_to_point", Value::map()},
                                       {"endless_index", Value::list()},
                                       {"min_bet", 0},
                                       {"max_ratio", 345},
                                       {"delta_point", 0},
                                       {"curr_idx", 0},
                                       {"next_progress", record["progress"].asNumber()},
                                       {"next_idx", 1},
                                       {"multiplier", 1}});
    // Only absent fields are filled, so a value already held stays, even a 0.
    for (const auto& [field, fallback] : defaults.fields())
        if (!record.has(field)) record.set(field, fallback);
    return record;
}

// The last pair whose bet is not above `bet` wins, so the pairs must be in rising order. With
// [100, 1], [500, 2] and [1000, 3], a bet of 700 gives 2; a bet below the first pair gives 1.
void ActivityComponent_ThanksGiving::updateThanksGivingChallengeMul(double bet) {
    if (!_state.challenge) return;
    Value multiplier = 1;
    for (const Value& pair : _state.challenge["bet_to_ratio"].items())
        if (pair[0].asNumber() <= bet) multiplier = pair[1];
    _state.challenge.set("multiplier", multiplier);
}

void ActivityComponent_ThanksGiving::showNextChallengeProgress() {
    // The copy keeps the source apart from the record that is being written.
    const Value next = _state.challenge;
    takeFields(next, _state.challenge, {{"next_progress", "progress"}, {"next_idx", "curr_idx"}});
}

void ActivityComponent_ThanksGiving::sendCollectThanksChallengePrize(int64_t index) {
    activities::send(kCollectChallengeStage, Value::map({{"index", index}}));
}

// Nothing is stored here; the reply is only passed on, wrapped under "data".
void ActivityComponent_ThanksGiving::onCollectThanksChallengePrize(const Value& data) {
    activities::pushEvent(EVENTNAMES::THANKSGIVING_THEME_CHALLENGE::ON_COLLECT_PRIZE, Value::map({{"data", data}}));
}

// ---- The lottery ----

void ActivityComponent_ThanksGiving::setThanksGivingLotteryData(const Value& data, bool fromLogin) {
    // Only a login reply that carries a non-empty "disconnection" registers the lottery for
    // handling on entry; later replies just update the record.
    if (keepBlock(data, _state.lottery) && fromLogin && !data["disconnection"].empty())
        activities::addEnterHandleData(kLottery, true);
}

void ActivityComponent_ThanksGiving::sendThanksGivingLotterySpin() { activities::send(kSpinGiftBlast); }
void ActivityComponent_ThanksGiving::sendThanksGivingLotteryCollect() { activities::send(kCollectGiftBlast); }

// The record is stored before the event goes out, so a listener that asks for the lottery data
// gets the new one. The event carries the whole reply, while that of a collect carries only the
// lottery block.
void ActivityComponent_ThanksGiving::onThanksGivingLotterySpin(const Value& data) {
    setThanksGivingLotteryData(data["free_gift_blast"]);
    activities::pushEvent(EVENTNAMES::THANKSGIVEING_LOTTERY::GET_NUM, data);
}

void ActivityComponent_ThanksGiving::onCollectThanksGivingLottery(const Value& data) {
    setThanksGivingLotteryData(data["free_gift_blast"]);
    activities::pushEvent(EVENTNAMES::THANKSGIVEING_LOTTERY::COLLECT_PRIZE, data["free_gift_blast"]);
}

}
