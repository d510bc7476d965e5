/*
 * Hands the festival parts of a server record to the stores that keep them: this component, the
 * activity centre, the pass and the love tasks. Replies come in through the routes set in load,
 * update the same stores, and then push an event or run a parked callback. The stores differ in
 * lifetime: reset clears _state and most of the pass, while the daily gift and the love tasks stay
 * until setData meets another account at login.
 */
#include "src/Systems/ActComps/VersionFestival/ActivityComponent_VersionFestival.h"

#include "src/Common/libMM.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActComps/ActivityComponents.h"

namespace ravo {

namespace {

constexpr char kCollectPinata[] = "collect_independence_bonus";
constexpr char kCollectRoadLevel[] = "collect_valentine_minigame";
constexpr char kRoadGuideSeen[] = "guide_valentine_minigame";
constexpr char kCollectDailyGift[] = "collect_valentines_daily_sign";
constexpr std::string_view kRoadLevelSeen = "60040_red_dot";

}

ActivityComponent& components::VersionFestival() { return activity<ActivityComponent_VersionFestival>(); }

void ActivityComponent_VersionFestival::load() {
    route(kCollectPinata, &ActivityComponent_VersionFestival::repCollectIndependenceGame);
    route(kCollectRoadLevel, &ActivityComponent_VersionFestival::onCollectValentineMinigame);
    route(kRoadGuideSeen, &ActivityComponent_VersionFestival::onGuideValentineMinigame);
    route(kCollectDailyGift, &ActivityComponent_VersionFestival::onCollectValentinesDailyPrize);
    addPlainPayment({kCollectPinata, "prize_info"});
    addPlainPayment({kCollectDailyGift, "prize_info"});
    pass.load();
    loveTask.load();
    loadVersionFestivalScreens();
    loadValentinePassScreens();
}

void ActivityComponent_VersionFestival::reset() {
    _state = {};
    pass.reset();
}

void ActivityComponent_VersionFestival::setData(const Value& data, std::string_view from) {
    // Has to come before the setters below, or it would wipe what they have just stored for the
    // new player. Assigning a fresh pass drops its ranking too, which pass.reset() would keep.
    if (from == FROM::LOGIN && _account.hasChanged()) {
        _dailySign = Value::map();
        pass = {};
        loveTask.forget();
    }
    setActivity60033HavePurchased(data["pick_one_deluxe"]);
    setActivity60033ItemData(data["store_info"]["pick_one_deluxe"]);
    // This record is kept in the activity centre, so reset() here does not clear it.
    if (const Value& game = data["independence_game"])
        activityCenter().setActivityDataById(kIndependenceId, "data", game);
    pass.setValentinePassData(data["valentine_pass_status"]);
    pass.setValentinePassRankPrizeInfo(data["valentine_pass_rank_info"]);
    pass.setValentinePassBenefitData(data["store_info"]["valentine_pass_pay_item"]);
    setActivity60040Data(data["valentine_minigame_status"]);
    setValentinesDailySignData(data["valentines_daily_sign"]);
    // Both checks read the daily record, so this must follow the setter above. A lobby entry is
    // queued for a player with booster_flag 1 whose current day still stands at 0 in sign_record.
    if (hasValentinesDailyPurchased() && isValentinesDailyNotCollected()) activities::addEnterHandleData(kDailyGift);
    if (const Value& tasks = data["valentine_task_status"]) takeLoveTasks(tasks, from);
}

// Merges before pushing, so that listeners read the new record. The origin is not handed on to
// set60042Data, which therefore pushes no sync event of its own; the events are chosen here.
void ActivityComponent_VersionFestival::takeLoveTasks(const Value& record, std::string_view from) {
    loveTask.set60042Data(record);
    if (from == FROM::CONSUME_CHIPS) activities::pushEvent(EVENTNAMES::LOVE_TASK::BUY_BOOSTER);
    if (from == FROM::STATUS_SYNC) activities::pushEvent(EVENTNAMES::LOVE_TASK::SYNC);
    if (from == FROM::KEEP_ALIVE) activities::pushEvent(EVENTNAMES::LOVE_TASK::REFRESH_RED_NODE);
}

void ActivityComponent_VersionFestival::onCollectRankManager(const Value& reply) {
    // Results of other rankings arrive here as well and must not clear the pass's owed prize.
    if (reply["rank_type"].text() == ValentinePass::kRankType) pass.onCollectValentinePassRankPrize(reply);
}

void ActivityComponent_VersionFestival::showCollectStorePrize(const Value& prize) {
    setValentinesDailySignData(prize["valentines_daily_sign"]);
}

void ActivityComponent_VersionFestival::onBatchSpin(const Value&) {
    if (activities::canPlay("love_task")) activities::pushEvent(EVENTNAMES::LOVE_TASK::ON_BATCH_SPIN);
}

// ---- The pinata and the pick-one offer ----

void ActivityComponent_VersionFestival::reqCollectIndependenceGame(Once<> callback) {
    // Parked before the request goes out, so that the reply finds it.
    _state.collect_independence_bonus.park(std::move(callback));
    activities::send(kCollectPinata);
}

void ActivityComponent_VersionFestival::repCollectIndependenceGame(const Value& reply) {
    ActivityCenterControl& center = activityCenter();
    center.setActivityDataById(kIndependenceId, "pinata_prize", reply);
    // The collected mark is set only where a record exists. It comes before the parked callback
    // runs, so the callback sees both the prize and the mark.
    if (center.getActivityDataById(kIndependenceId, "data"))
        center.editActivityDataById(kIndependenceId, "data").set("collect_bonus", 1);
    _state.collect_independence_bonus.run();
}

void ActivityComponent_VersionFestival::setActivity60033HavePurchased(const Value& record) {
    // A record without purchase_count changes nothing, so the initial "bought" stands until a
    // count arrives. A count of 0 then makes it false, and 2 makes it true.
    if (record.has("purchase_count")) _state.Activity60033HavePurchased = record["purchase_count"] != 0;
}

// ---- The road of love ----

int ActivityComponent_VersionFestival::highestOpenLevel() const {
    // The stored day counts from 0: day 2 opens level 3.
    return smallNumber(_state.activity_60040["day"]) + 1;
}

void ActivityComponent_VersionFestival::show60040Dialog(Once<> callback, bool overlap) const {
    // The level is noted only if the screen reports that it was shown; otherwise the red dot
    // stays.
    if (holidays::showScreen("road_of_love", "road_of_love_popup", std::move(callback), overlap))
        libMM::setIntegerForKey(kRoadLevelSeen, highestOpenLevel());
}

bool ActivityComponent_VersionFestival::canShow60040RedDot() const {
    // With level 2 noted and day 2 in the record, 2 < 3 shows the dot. Opening the popup notes 3,
    // and the dot is gone until day 3 raises the highest level to 4.
    return libMM::getIntegerForKey(kRoadLevelSeen) < highestOpenLevel();
}

void ActivityComponent_VersionFestival::sendCollectValentineMinigame(int index, PassLane prize_type) {
    // Callers count levels from 1 and the server from 0, so level 3 is sent as idx 2.
    activities::send(kCollectRoadLevel, Value::map({{"idx", index - 1}, {"prize_type", prize_type}}));
}

void ActivityComponent_VersionFestival::onCollectValentineMinigame(const Value& reply) {
    // Merged before the prize is collected, so that whoever hears COLLECT_PRIZE reads the new
    // levels.
    setActivity60040Data(reply["valentine_minigame_status"]);
    if (const Value& prize = reply["prize_info"])
        festival::collectCreditedPrize(prize, [] { activities::pushEvent(EVENTNAMES::ROAD_OF_LOVE::COLLECT_PRIZE); });
}

void ActivityComponent_VersionFestival::sendGuideValentineMinigame(int index) {
    activities::send(kRoadGuideSeen, Value::map({{"guide", 1}, {"guide_type", index}}));
}

// ---- The daily gift ----

int ActivityComponent_VersionFestival::getValentinesDailyCurrentDay() const {
    return smallNumber(_dailySign["curr_idx"]) + 1;
}

// Day 3 reads entry 2 of the chosen list. The result is returned by value because the empty map
// for a missing prize is made here, and a reference to it would dangle.
Value ActivityComponent_VersionFestival::getValentinesDailyConfigIndex(int idx, bool isBooster) const {
    const Value& prize = _dailySign[isBooster ? "booster_prize_config" : "prize_config"][idx - 1];
    return prize ? prize : Value::map();
}

bool ActivityComponent_VersionFestival::isValentinesDailyNotCollected() const {
    // A missing curr_idx is looked up as -1 instead of 0, so that it is not mistaken for the first
    // day.
    return _dailySign["sign_record"][_dailySign["curr_idx"].asInt(-1)] == 0;
}

void ActivityComponent_VersionFestival::sendCollectValentinesDailyPrize(bool isBonus) {
    activities::send(kCollectDailyGift, Value::map({{"miss_booster", isBonus ? 1 : 0}}));
}

void ActivityComponent_VersionFestival::onCollectValentinesDailyPrize(const Value& reply) {
    setValentinesDailySignData(reply["valentines_daily_sign"]);
    activities::pushEvent(EVENTNAMES::VALENTINES_DAILY_GIFT::COLLECT_PRIZE, reply);
}

}
