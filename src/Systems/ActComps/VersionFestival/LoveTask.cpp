/*
 * Keeps the love-task record and derives the booster's countdown and the red dot from it. Records
 * from the server and from collect replies both go through set60042Data, which merges them and
 * then sets the booster timer anew. The dot rests on a day stamp in local storage, so it returns
 * when the player's day changes or when the stamp is overwritten.
 */
#include "src/Systems/ActComps/VersionFestival/LoveTask.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Model/User.h"

namespace ravo {

namespace {

constexpr char kCollectLoveTask[] = "collect_valentine_task";
constexpr char kLoveBoosterGroup[] = "C60042Booster";
constexpr std::string_view kLoveTaskOpened = "love_task_open_time";

int64_t dayStampOfPlayer() { return static_cast<int64_t>(User::getInstance().getLastDayTs()); }

}

void LoveTask::load() {
    systems().addRoutes({{kCollectLoveTask, [this](const Value& reply) { onCollect60042Reward(reply); }}});
}

void LoveTask::forget() {
    _record = Value::map();
    _taskType = {};
    // A timer left running would bring up the red dot for the next player when the former one's
    // booster ends.
    timers().clearGroup(kLoveBoosterGroup);
}

void LoveTask::set60042Data(const Value& record, std::string_view from) {
    if (!mergeBlock(record, _record)) return;
    if (from == "sync") activities::pushEvent(EVENTNAMES::LOVE_TASK::SYNC);
    watchBooster();
}

int64_t LoveTask::get60042BoosterTime() const {
    const int64_t end = _record["booster"].asInt();
    // An end of 1000 gives 60 at second 940, and 0 from second 1000 on.
    return end > serverSeconds() ? end - serverSeconds() : 0;
}

void LoveTask::watchBooster() {
    const int64_t left = get60042BoosterTime();
    if (left == 0) return;
    const auto ended = [this] {
        // Zero does not match a real day's stamp, so hasRedNode60042 turns true again even if the
        // player has opened the tasks today.
        setRedNode60042(0);
        activities::pushEvent(EVENTNAMES::LOVE_TASK::REFRESH_RED_NODE);
    };
    // Leaves one timer however often records arrive: if a booster is extended from 60 to 90
    // seconds, the callback runs once, at the later end.
    timers().clearGroup(kLoveBoosterGroup);
    timers().addCallFunc("end", static_cast<double>(left), ended, kLoveBoosterGroup, this);
}

bool LoveTask::canShow() { return activities::canPlay("love_task") && activities::isInstalled("love_task"); }

void LoveTask::show60042Dialog(double delay, Once<> callback, bool overlap, const Value& data) const {
    activityPopups().showActivityDialog("love_task", delay, std::move(callback), overlap, data);
}

bool LoveTask::hasRedNode60042() const {
    return canShow() && dayStampOfPlayer() != libMM::getIntegerForKey(kLoveTaskOpened);
}

void LoveTask::setRedNode60042(std::optional<int64_t> time) const {
    libMM::setIntegerForKey(kLoveTaskOpened, time.value_or(dayStampOfPlayer()));
}

void LoveTask::collect60042Reward(const Value& data) { activities::send(kCollectLoveTask, data); }
void LoveTask::sendBuy60042Booster(const Value& data) { activities::send("consume_chips", data); }

void LoveTask::onCollect60042Reward(const Value& reply) {
    // Taken first, so that listeners to COLLECT_REWARD find the updated tasks.
    set60042Data(reply["valentine_task_status"]);
    collectCommonReward(reply.isMap() ? reply : Value::map(), {.update_chips = true});
    activities::pushEvent(EVENTNAMES::LOVE_TASK::COLLECT_REWARD);
}

}
