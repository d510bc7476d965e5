/*
 * Keeps the pass record, works out the state of its missions, and sends the collect commands.
 * Replies end in setThanksgivingPassData(), which renames the server's fields, walks the missions,
 * rebuilds the levels and then announces the reload. Indexes count from 1 for callers and from 0
 * in the commands.
 */
#include "src/Systems/ActComps/ThanksGiving/ThanksgivingPass.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/ReplyFields.h"

namespace ravo {

namespace {

constexpr char kCollectThanksLevel[] = "collect_thanksgiving_pass";
constexpr char kCollectThanksLevels[] = "collect_thanksgiving_pass_all";
constexpr char kCollectThanksMission[] = "collect_thanksgiving_task";

// A mission is a list read by position. The id is shown one higher than it is sent, and progress
// is a share, so 3 of 4 gives 0.75; a target of 0 counts as complete and avoids dividing by it.
Value describeThanksMission(const Value& mission) {
    const double target = mission[2].asNumber();
    return Value::map({{"id", std::to_string(smallNumber(mission[0]) + 1)},
                       {"current", mission[1]},
                       {"target", mission[2]},
                       {"progress", target > 0 ? mission[1].asNumber() / target : 1},
                       {"token", mission[3]}});
}

}

void ThanksgivingPass::load() {
    for (const char* command : {kCollectThanksLevel, kCollectThanksLevels}) {
        // The handlers capture this object's address, so it must stay in place while the routes
        // exist. Both collect commands share one handler.
        systems().addRoutes({{command, [this](const Value& data) { collectThanksgivingPassPrize(data); }}});
        addPlainPayment({command, "prize_info"});
    }
    systems().addRoutes({{kCollectThanksMission, [this](const Value& data) { CollectThanksgivingPassTask(data); }}});
}

void ThanksgivingPass::setThanksgivingPassData(const Value& data, bool not_mission) {
    using namespace EVENTNAMES::ThanksgivingPass;
    if (!data) return;
    _counts = {};
    takeFields(data, _record,
               {{"task_idx", "new_task_idx"},
                {"task_info", "mission_config"},
                "current_daily_limit_mission",
                "daily_limit_mission",
                "target_list",
                {"free_reward", "free_prize_config"},
                {"haunt_pass", "high_prize_config"},
                {"free_collected", "free_collected_dict"},
                {"haunt_collected", "high_collected_dict"},
                {"pay", "unlock"},
                {"token", "all_token"}});
    const Value completed = data.has("task_info") ? walkMissions(data) : Value::map();
    // A newly completed mission takes precedence over the keep-alive reminder, so at most one of
    // the two announcements is made.
    if (data.has("new"))
        activities::pushEvent(NEW_MISSION_COLLECT, completed);
    else if (data.has("keep_alive") && _nearestMission)
        activities::pushEvent(NEW_MISSION_COLLECT, _nearestMission.set("keep_alive", true));

    // The levels are built from the merged record, so this has to follow takeFields() and precede
    // the reload event.
    _levels.rebuild(_record, 1);
    activities::pushEvent(RELOAD_DATA, not_mission ? Value(true) : Value());
}

Value ThanksgivingPass::walkMissions(const Value& data) {
    Value completed = Value::map();
    // Progress starts at -1 so that even an open mission at 0 replaces this placeholder. On a tie
    // the earlier mission stays.
    _nearestMission = Value::map({{"id", 0}, {"current", 0}, {"target", 0}, {"progress", -1}, {"token", 0}});
    for (const Value& mission : data["task_info"].items()) {
        // An entry that lacks one of these positions is left out of the counts as well.
        if (!mission.has(0) || !mission.has(1) || !mission.has(2) || !mission.has(4)) continue;
        const Value described = describeThanksMission(mission);
        const bool isOpen = mission[4] == 0;
        ++_counts.all_mission_num;
        if (isOpen && described["progress"].asNumber() > _nearestMission["progress"].asNumber())
            _nearestMission = described;
        // This compares the server's own id, not the one raised by 1 in `described`.
        if (data["new"] == mission[0]) completed = described;
        // A mission that has met its target counts as ready to collect while its last field is 0,
        // and as finished otherwise.
        if (mission[1].asNumber() >= mission[2].asNumber())
            ++(isOpen ? _counts.all_collect_mission_num : _counts.all_finish_mission_num);
    }
    return completed;
}

// ---- Commands ----

void ThanksgivingPass::onCollectThanksgivingPassPrize(bool all, int index, PassLane type) {
    // Collecting everything ignores `index` and `type`. For a single level, index 1 is sent as 0.
    if (all) return activities::send(kCollectThanksLevels, {});
    activities::send(kCollectThanksLevel, Value::map({{"idx", index - 1}, {"prize_type", type}}));
}

void ThanksgivingPass::onCollectThanksgivingPassTask(int index) {
    activities::send(kCollectThanksMission, Value::map({{"task_idx", index - 1}}));
}

// The record is updated first, then the event is pushed even for an empty reply, with an empty map
// in its place.
void ThanksgivingPass::collectThanksgivingPassPrize(const Value& data) {
    setThanksgivingPassData(data["thanksgiving_pass_status"]);
    activities::pushEvent(EVENTNAMES::ThanksgivingPass::ON_COLLECT_DATA, data ? data : Value::map());
}

void ThanksgivingPass::CollectThanksgivingPassTask(const Value& data) {
    // Passing true makes the reload event carry true instead of an empty value, so listeners can
    // tell this reply apart.
    setThanksgivingPassData(data["thanksgiving_pass_status"], true);
}

}
