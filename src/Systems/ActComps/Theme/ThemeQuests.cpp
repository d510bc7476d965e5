/*
 * Stores the server's records for a raffle, a staged quest and a token store, sends their collect
 * requests and opens their popups. Each setter looks for its own block in a reply and copies the
 * named fields into the record, which the popups then read. Raffle and quest take the names of
 * their block and activity from a twin, so one class serves both runs. Changes reach the icons as
 * events.
 */
#include "src/Systems/ActComps/Theme/ThemeQuests.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"

namespace ravo {

namespace {

constexpr const char* kQuestPopupTimer = "theme_ultimate_quest";

void showMainPopup(std::string_view activity, Value data, Once<> callback, bool overlap) {
    // The key must match the one under which the popup was registered, activity name plus
    // `_popup`.
    showThemeActivityPopup(activity, std::string(activity) + "_popup", data.set("delay", 0), std::move(callback),
                           overlap);
}

Value prizeRequest(int index, std::string_view activity) {
    // Both twins send the same request name, so the activity id is what tells them apart.
    return Value::map({{"prize_index", index}, {"activity_id", activityCenter().getActivityID(activity)}});
}

}

void showThemeActivityPopup(std::string_view activity, std::string_view key, Value data, Once<> callback,
                            bool overlap) {
    if (!activities::canPlay(activity)) return callback();
    activities::openPopup(key, overlap, std::move(data), std::move(callback), activities::Queue::Front);
}

// ---- The raffle ----

bool Raffle::setRaffleWinnerNewData(const Value& reply) {
    const Value& block = reply[_twin->block];
    if (!block) return false;
    if (!_record) _record = Value::map();
    takeFields(block, _record, {"all_jp_raffle", "jp_raffle_store", "tid", "jp_raffle_by_jp"});
    // The won tickets are added after the fields are taken, so they come on top of the total as it
    // stands then: 40 and a delta of 5 give 45.
    if (const Value& delta = block["delta_tickets"]) {
        _record.set("all_jp_raffle", _record["all_jp_raffle"].asNumber() + delta.asNumber());
        if (_twin->keepsDelta) _record.set("delta_tickets", delta);
    }
    return true;
}

void Raffle::takeWonTickets(const Value& reply) {
    if (!setRaffleWinnerNewData(reply)) return;
    // The count is read from the reply, not the record, because the second twin does not store its
    // delta.
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::RAFFLE_WINNER_NEW_CHANGE,
                          Value::map({{"count", reply[_twin->block]["delta_tickets"].asInt()}}));
}

void Raffle::sendCollectJpRaffleStorePrize(int index) const {
    activities::sendOnce("collect_jp_raffle_store_prize", prizeRequest(index, _twin->activity));
}

void Raffle::showRaffleWinnerNewDialog(const Value& data, Once<> callback, bool overlap) const {
    showMainPopup(_twin->activity, data, std::move(callback), overlap);
}

// ---- The ultimate quest ----

bool UltimateQuest::setUltimateQuestData(const Value& reply) {
    // A copy, since the flags may be changed below and the reply is const.
    Value block = reply[_twin->block];
    if (!block) return false;
    if (!_record) _record = Value::map();
    // Has to come before takeFields, which overwrites the old flags. With 2, 1 in the record and
    // 1, 1 in the block, the block becomes 2, 1, so the first prize stays collected.
    if (_twin->guardsCollected)
        for (int64_t i = 0; i < std::ssize(block["prize_collected"]); ++i)
            if (_record["prize_collected"][i] == kCollected) block.edit("prize_collected").set(i, kCollected);
    takeFields(block, _record, {"progress", "target", "index", "prize_list", "prize_collected", "theme_id"});
    return true;
}

// Finds the first waiting stage, counted from 1: the flags 2, 1, 1 give 2. Empty when none waits.
std::optional<int> UltimateQuest::getUltimateQuestRewardIndex() const {
    int index = 0;
    for (const Value& flag : _record["prize_collected"].items()) {
        ++index;
        if (flag == kWaiting) return index;
    }
    return {};
}

void UltimateQuest::checkUltimateQuestReward(Once<> callback, bool overlap) const {
    const std::optional<int> index = getUltimateQuestRewardIndex();
    if (!index) return callback();
    showThemeActivityPopup(_twin->activity, _twin->rewardPopup, Value::map({{"reward_index", *index}}),
                           std::move(callback), overlap);
}

// The event goes out on every call, but the popup is offered only when the waiting stage differs
// from the one already offered.
void UltimateQuest::checkShowUltimateQuest() {
    const std::optional<int> waiting = getUltimateQuestRewardIndex();
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::ULTIMATE_CHALLENGE_CHANGE,
                          Value::map({{"show_actions", waiting.has_value()}}));
    // Forgets the last offer once nothing waits, so that the same stage can be offered again
    // later.
    if (!waiting) _offered = {};
    if (waiting == _offered) return;
    // The stage counts as offered only when the timer fires. The index is then looked up afresh,
    // so a prize collected meanwhile is not shown. The lambda holds `this`, so the quest must
    // outlive the timer.
    const auto offer = [this, waiting] {
        _offered = waiting;
        checkUltimateQuestReward({}, false);
    };
    // Drops a pending offer first, so several updates within the 0.7 delay end in one popup.
    timers().unscheduleGroup(kQuestPopupTimer);
    timers().addCallFunc("popup", 0.7, offer, kQuestPopupTimer);
}

void UltimateQuest::sendCollectThemeUltimateChallenge(int index) const {
    activities::sendOnce("collect_theme_ultimate_challenge", prizeRequest(index, _twin->activity));
}

// ---- The mission store ----

bool MissionStore::setMissionStoreData(const Value& reply) {
    const Value& block = reply["theme_treasure_challenge"];
    if (!block) return false;
    if (!_record) _record = Value::map();
    takeFields(block, _record,
               {"all_mission_info", "current_token", "prize_collected", "prize_collected_limit", "prize_list",
                "store_need_token", "theme_id", "locked", "progress_end_ts"});
    return true;
}

void MissionStore::takeWonTokens(const Value& reply) {
    if (!reply.has("theme_treasure_challenge")) return;
    // Sent before the record changes, while STATUS_SYNC follows the change, so its listeners read
    // the new tokens.
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::BAN_MISSION_TOUCH);
    setMissionStoreData(reply);
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::STATUS_SYNC);
}

// Needs a purchase left under the limit and enough tokens; a price of 50 with exactly 50 tokens
// passes.
bool MissionStore::canTake(int index) const {
    return _record["prize_collected"][index - 1].asInt() < _record["prize_collected_limit"][index - 1].asInt() &&
           _record["store_need_token"][index - 1].asNumber() <= _record["current_token"].asNumber();
}

void MissionStore::sendCollectMissionStoreChallenge(int index, int count) {
    activities::sendOnce("collect_theme_challenge_store",
                         Value::map({{"prize_index", index - 1}, {"prize_num", count}}));
}

void MissionStore::onCollectMissionStoreChallenge(const Value& data) {
    // The record is updated even when the reply brings no prize. The event goes out only from the
    // reward's callback.
    setMissionStoreData(data);
    if (!data.has("prize_result")) return;
    collectCommonReward(data["prize_result"], {},
                        [] { activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::COLLECT_MISSION_STORE_CHALLENGE); });
}

void MissionStore::showMissionStoreDialog(const Value& data, Once<> callback, bool overlap) {
    showMainPopup("mission_store", data, std::move(callback), overlap);
}

}
