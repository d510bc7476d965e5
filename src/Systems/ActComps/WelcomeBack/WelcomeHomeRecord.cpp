/*
 * Keeps the quest as one map that replies are laid over field by field, and answers each question
 * by reading that map afresh. merge is the way in for replies: it settles the version, which
 * decides where the daily prize is read from, and it puts each day's missions in order. Several
 * queries lean on that order, so a mission list stored past merge would give them wrong answers.
 */
#include "src/Systems/ActComps/WelcomeBack/WelcomeHomeRecord.h"

#include "src/Common/Rooms.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"

#include <algorithm>

namespace ravo {

namespace {

int rankOfMission(const Value& mission) {
    if (mission["collected"] == WelcomeHomeRecord::kDue) return 1;
    return mission["collected"] == WelcomeHomeRecord::kCollected ? -1 : 0;
}

// The place is stored before the sort, since collecting a mission names it by that place. States
// 0, 2, 1 come in as places 1, 2, 3 and are kept in the order 3, 1, 2. The sort is stable, so
// missions of equal rank stay as they came.
Value storWHMissionList(const Value& days) {
    Value sorted = Value::list();
    for (const Value& day : days.items()) {
        std::vector<Value> missions;
        for (Value mission : day.items()) missions.push_back(mission.set("index", missions.size() + 1));
        std::ranges::stable_sort(missions, std::greater(), rankOfMission);
        Value list = Value::list();
        for (const Value& mission : missions) list.push(mission);
        sorted.push(list);
    }
    return sorted;
}

}

// Fields that the reply leaves out keep their old values. When a reply has both blocks, the first
// version's is taken.
bool WelcomeHomeRecord::merge(const Value& reply) {
    const bool isFirstVersion = reply.has("welcome_home");
    const Value& incoming = reply[isFirstVersion ? "welcome_home" : "welcome_home_new"];
    if (!incoming) return false;
    _version = isFirstVersion ? 1 : 2;
    for (const auto& [key, field] : incoming.fields())
        _data.set(key, key == "mission_list" ? storWHMissionList(field) : field);
    return true;
}

Value WelcomeHomeRecord::take(std::string_view field) {
    Value taken = _data[field];
    if (taken) _data.erase(field);
    return taken;
}

int64_t WelcomeHomeRecord::getWHLeftTime() const { return getWHEndTime() - serverSeconds(); }

// ---- Missions ----

int WelcomeHomeRecord::getWHMaxDay() const {
    return _data.has("mission_list") ? static_cast<int>(_data["mission_list"].size()) : 5;
}

// Counts the filled days up to the first empty one: lists of 3, 3, 0, 0, 0 missions give 2, and an
// empty first day gives 0. On a full list the loop ends because a day past the end reads as empty.
int WelcomeHomeRecord::getWHCurrentDay() const {
    if (!_data.has("mission_list")) return 1;
    int day = 0;
    while (!getWHShowMission(day + 1).empty()) ++day;
    return day;
}

int WelcomeHomeRecord::getWHMissionCollectCount() const {
    int count = 0;
    for (const Value& day : _data["mission_list"].items())
        for (const Value& mission : day.items()) count += mission["collected"] == kDue;
    return count;
}

bool WelcomeHomeRecord::getWHMissionIsGuide() const {
    for (const Value& mission : getWHShowMission(1).items()) {
        // Due missions stand first in a day, so one is met here before a running mission can
        // answer true.
        if (mission["collected"] == kDue) return false;
        const int64_t kind = mission["mission_type"].asInt();
        if (mission["collected"] == kInProgress && (kind == 22 || kind == 26 || kind == 27)) return true;
    }
    return false;
}

double WelcomeHomeRecord::progressOf(const Value& mission) {
    const Value& progress = mission["progress"];
    if (!progress[1]) return 0;
    return progress[0].asNumber() / (progress[1] == 0 ? 1 : progress[1].asNumber());
}

double WelcomeHomeRecord::getWHMissionMaxProgress() const {
    if (getWHMissionCollectCount() > 0) return 1;
    const Value closest = getWHThemeTipShowData(false);
    return closest ? progressOf(closest) : -1;
}

// Walks from the last day to the first. After a keep-alive the first running mission found stays;
// otherwise an earlier day's replaces it only with strictly more progress, so at 0.5 each the
// later day's is told of.
Value WelcomeHomeRecord::getWHThemeTipShowData(bool is_keepalive) const {
    Value tip;
    for (int day = getWHMaxDay(); day >= 1; --day)
        for (const Value& mission : getWHShowMission(day).items())
            if (mission["collected"] == kInProgress &&
                (!tip || (!is_keepalive && progressOf(mission) > progressOf(tip))))
                tip = mission;
    return tip;
}

const Value& WelcomeHomeRecord::getWHTaskFirPrizeList() const { return getWHShowMission(getWHCurrentDay())[0]; }

int WelcomeHomeRecord::getWHNewThemeId() const {
    const Value& theme = _data["new_theme_id"][0];
    return theme ? getNormalThemeId(static_cast<int>(theme.asInt())) : 0;
}

// ---- Boxes and daily prizes ----

int64_t WelcomeHomeRecord::getWHProgressMaxPoints() const {
    const Value& boxes = getWHBoxPrizeList();
    return boxes[std::ssize(boxes) - 1][0].asInt();
}

int WelcomeHomeRecord::getWHBoxCanCollectCount() const {
    int count = 0;
    for (const Value& box : getWHBoxPrizeList().items()) count += box[2] == kDue;
    return count;
}

bool WelcomeHomeRecord::isWHDailyPrizeCanShow() const {
    if (isWHV1()) return !_data["daily_prize"].empty();
    return isWHV2() && _data["collect_daily_prize_today"] == 0;
}

const Value& WelcomeHomeRecord::getWHDailyPrizeForShow() const {
    return isWHV1() ? _data["daily_prize_for_show"] : _data["daily_prize_list"][0];
}

// The next day opens when today's prize ends, and each day after it 86,400 seconds later. On day
// 2, day 3 adds nothing to that end and day 4 adds one day.
int64_t WelcomeHomeRecord::getWHDailyPrizeLeftTimeByDay(int day) const {
    const Value& endOfToday = _data["daily_prize_end_ts"];
    return endOfToday ? endOfToday.asInt() + (day - getWHCurrentDay() - 1) * 86'400 - serverSeconds() : -1;
}

bool WelcomeHomeRecord::getWHShowRed() const {
    return isWHDailyPrizeCanShow() || getWHMissionCollectCount() > 0 || getWHBoxCanCollectCount() > 0 ||
           isWHPromotionCoinsCollect();
}

// A box or mission without a state does not count as open. The daily coins are left out here,
// though getWHShowRed counts them.
bool WelcomeHomeRecord::isWHPrizeEnd() const {
    const auto isOpen = [](const Value& state) { return state && state != kCollected; };
    for (const Value& box : getWHBoxPrizeList().items())
        if (isOpen(box[2])) return false;
    for (const Value& day : _data["mission_list"].items())
        for (const Value& mission : day.items())
            if (isOpen(mission["collected"])) return false;
    return !isWHDailyPrizeCanShow();
}

}
