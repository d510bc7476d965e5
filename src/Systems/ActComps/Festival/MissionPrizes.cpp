/*
 * Drives the birthday mission and the independence push from server record to prize, and keeps the
 * prizes of the turkey missions. The birthday mission holds its own record, while the push reads
 * and writes the activity centre's store each time. Both send a collect request and continue in
 * the handler routed to the reply, which keeps the new record before paying, so that pages filled
 * afterwards show the new state. The push also compares the old and new mission lists on a status
 * sync to announce what has just been finished.
 */
#include "src/Systems/ActComps/Festival/MissionPrizes.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Hosts/ActivityTheme/ActivitySideIcons.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/ActivityTheme/ThemeATip.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/ActComps/Festival/FestivalKit.h"

namespace ravo {

namespace {

constexpr std::string_view kBirthdayMission = "birthday_mission";
constexpr std::string_view kCollectBirthdayMission = "collect_birthday_mission_prize";

constexpr int kIndependencePushId = 21083;
constexpr const char* kIndependencePush = "independence_day_push";
constexpr const char* kCollectMapPrize = "collect_independence_push_map_prize";
constexpr const char* kMapStepWithoutPrize = "collect_independence_push_map_free_prize";
constexpr const char* kPushStatusChanged = "update_independence_day_push_data_status";
// Goes out only when a sync finishes a mission, whereas the status event goes out for every sync
// that is kept.
constexpr const char* kPushPointsGained = "update_independence_day_push_token";

Value pushRecord() { return activityCenter().getActivityDataById(kIndependencePushId, "data"); }

// The record has to be stored before the icon is updated, because the badge counts its due steps
// from the stored record.
void keepPushRecord(const Value& record) {
    activityCenter().setActivityDataById(kIndependencePushId, "data", record);
    festival::updateSideIcon(kIndependencePush);
}

// The pair is what he has and what he needs: 3 of 3 is done, 2 of 3 is not.
bool isPushMissionDone(const Value& mission) {
    return mission["progress"][0].asNumber() >= mission["progress"][1].asNumber();
}

// Missions are matched by group and place, not by type. One that went from 2 of 3 to 3 of 3 is
// listed, one that already stood at 3 of 3 is not, so nobody is told twice. With no earlier list
// the result is empty.
Value typesOfFinishedMissions(const Value& groupsBefore, const Value& groups) {
    Value types = Value::list();
    for (size_t group = 0; group < groupsBefore.size(); ++group)
        for (size_t place = 0; place < groupsBefore[group].size(); ++place) {
            // The new list may lack this place; the test on mission then skips it.
            const Value& mission = groups[group][place];
            if (mission && isPushMissionDone(mission) && !isPushMissionDone(groupsBefore[group][place]))
                types.push(mission["mission_type"]);
        }
    return types;
}

// Reaching the points exactly is enough: a step at 50 is due with 50 points, until it is
// collected.
bool isMapStepDue(const Value& record, const Value& step) {
    return step["collected"] != 1 && record["current_points"].asInt() >= step["points"].asInt();
}

// Reads the stored record itself because the side icon calls it without arguments. Each due step
// adds one.
int countDueMapSteps() {
    const Value record = pushRecord();
    int due = 0;
    for (const Value& step : record["map"].items()) due += isMapStepDue(record, step);
    return due;
}

Own<Node> makePushNotice(const Value& types) {
    return std::make_unique<ThemeATip>(
        PlainNoticeSettings{.picture = "missions",
                            .title = {"FESTIVAL.mission_complete"},
                            .text = {"FESTIVAL.trail_advanced", {types.size()}},
                            .onTap = [] { activityPopups().showActivityDialog(kIndependencePush, 0, {}, true); }});
}

}

// ---- The birthday mission ----

void BirthdayMission::load() {
    festival::route(kCollectBirthdayMission, [this](const Value& reply) { onCollectBirthdayMissionPrize(reply); });
    // The handler owns next and must see that it runs, whether or not the popup shows, or the
    // entries queued behind it would wait.
    activities::addEnterHandler(
        kBirthdayMission, [this](const Value&, Once<> next) { showBirthdayMissionCollectDialog(std::move(next)); });
    addPlainPopups({"birthday_mission_popup", "birthday_mission_collect"},
                   {.fill = [this](PlainPage& page) { fill(page); },
                    .refreshOn = festival::events({EVENTNAMES::BIRTHDAY_MISSION::COLLECT})});
}

/// The dashboard has its record only later: the lobby's handler asks whether the prize is due.
void BirthdayMission::queueLoginPopup() const {
    if (_record["collected"] == 0) activities::addEnterHandleData(kBirthdayMission);
}

// Two sources can make the prize due: the record's own mark, or today's dashboard challenge being
// collected. Either way it must be uncollected and the activity playable.
bool BirthdayMission::canShowBirthdayMission() const {
    const bool isDue = _record["due"] == 1 || DashboardNewController::getInstance().isDashChallengeCollected();
    return isDue && _record["collected"] == 0 && activities::canPlay(kBirthdayMission);
}

void BirthdayMission::showBirthdayMissionCollectDialog(Once<> callback) const {
    // Nothing to show still has to run the callback, since the caller is waiting for it.
    if (!canShowBirthdayMission()) return callback();
    activities::openPopup("birthday_mission_collect", true, {}, std::move(callback));
}

void BirthdayMission::sendCollectBirthdayMissionPrize() { activities::send(kCollectBirthdayMission); }

// The record is kept first and the event follows the reward, so the page that refreshes on it
// already finds the prize collected. An empty reply changes nothing.
void BirthdayMission::onCollectBirthdayMissionPrize(const Value& reply) {
    if (!reply) return;
    setBirthdayMissionData(reply);
    collectCommonReward(reply["prize_info"], {.update_chips = true},
                        [] { activities::pushEvent(EVENTNAMES::BIRTHDAY_MISSION::COLLECT); });
}

// A collected prize finishes the page. An open one shows the prize with either the collect button,
// when it is due, or today's progress and the way to the missions.
void BirthdayMission::fill(PlainPage& page) const {
    if (_record["collected"] == 1) return page.finish();
    // Neither collected nor open means there is no usable record, so the page is left empty.
    if (_record["collected"] != 0) return;
    page.prize = _record["prize"];
    if (canShowBirthdayMission()) {
        page.headline = {"PLAIN_POPUP.you_won"};
        page.buttons = {plain::collect(sendCollectBirthdayMissionPrize).closing()};
        return;
    }
    const DayChallenge challenge = dashboardMissions().getDayChallenge();
    const auto openMissions = [] { DashboardNewController::getInstance().showDashboardDialog(); };
    page.text = {"FESTIVAL.birthday_mission", {challenge.target}};
    page.progress = {challenge.count, challenge.target, "PLAIN_POPUP.bar_missions"};
    page.buttons = {plain::button("btn_missions", {"FESTIVAL.missions"}, openMissions).closing()};
}

// ---- The independence push ----

void IndependencePush::load() {
    festival::route(kCollectMapPrize, [this](const Value& reply) { onCollectIndependecePushPrize(reply); });
    // The count is a free function, so the icon depends on the centre's store and not on this
    // object.
    sideIcons().add({.activity = kIndependencePush, .needsBuild = true, .count = countDueMapSteps});
    // Both collect events are listed because a reply sends just one of them, depending on whether
    // the step had a prize.
    addPlainPopup({.key = "independence_day_push_popup",
                   .fill = [this](PlainPage& page) { fill(page); },
                   .refreshOn = {kPushStatusChanged, kPushPointsGained, kCollectMapPrize, kMapStepWithoutPrize}});
}

void IndependencePush::take(const Value& record, std::string_view from) {
    if (!record) return;
    // Only a status sync is compared and announced. A record from elsewhere simply replaces the
    // stored one.
    if (from != FROM::STATUS_SYNC) return keepPushRecord(record);
    if (!activities::canPlay(kIndependencePush)) return;

    // Must run before the new record is kept, which overwrites the list it is compared with.
    const Value finished = typesOfFinishedMissions(pushRecord()["mission_list"], record["mission_list"]);
    keepPushRecord(record);
    activityCenter().updateEvent(kPushStatusChanged);
    if (finished.empty()) return;
    activityCenter().updateEvent(kPushPointsGained);
    // The finished types travel with the notice, which shows how many there are.
    sidebar().pushThemeATipData({.from = kIndependencePush, .show = finished, .cls = makePushNotice});
}

void IndependencePush::sendCollectIndependecePushPrize(const Value& data, Once<> callback) {
    // Parked before the request goes out, so that the reply's handler finds it.
    _collected.park(std::move(callback));
    activities::send(kCollectMapPrize, data);
}

void IndependencePush::onCollectIndependecePushPrize(const Value& reply) {
    keepPushRecord(reply["independence_challenge"]);
    // Taken once for both ways out below; it is shared so that the reward's callback can hold it
    // as well.
    const SharedCallback callback = _collected.take();
    // A step without a prize has no reward to wait for, so the event and the callback follow at
    // once.
    if (!reply.has("prize_result")) {
        activityCenter().updateEvent(kMapStepWithoutPrize);
        return callback();
    }
    collectCommonReward(reply["prize_result"], {.update_chips = true}, [callback] {
        activityCenter().updateEvent(kCollectMapPrize);
        callback();
    });
}

void IndependencePush::fill(PlainPage& page) {
    const Value record = pushRecord();
    page.text = {"FESTIVAL.trail_about"};
    page.progress = {record["current_points"].asNumber(), record["target_points"].asNumber(), "PLAIN_POPUP.bar_points"};
    for (const Value& step : record["map"].items()) {
        // The index is the number of choices already on the page, taken before this one is added:
        // 0 for the first step, 1 for the second.
        const Value payload = Value::map({{"index", page.choices.size()}});
        // A collected step is not due, so it is marked both done and locked.
        const bool isDue = isMapStepDue(record, step);
        page.choices.push_back({.text = {"FESTIVAL.trail_points", {step["points"]}},
                                .prize = step["prize"],
                                .icon = "star",
                                .tap = [this, payload] { sendCollectIndependecePushPrize(payload); },
                                .done = step["collected"] == 1,
                                .locked = !isDue,
                                .lit = isDue});
    }
    // The groups matter for comparing records; on the page their missions run on as one list.
    for (const Value& group : record["mission_list"].items())
        for (const Value& mission : group.items())
            page.lines.push_back(
                festival::missionLine(mission["mission_type"], mission["progress"][0], mission["progress"][1]));
    if (page.hasAllDone()) page.finish();
}

// ---- The turkeys ----

void TurkeyCounters::setTurkeyData(const Value& record) { keepBlock(record["prize"], _prizes); }

}
