/*
 * Answers which activities run, until when, and whether they may be played or shown. Two sources
 * meet here: the registry's fixed entries, found by name or id, and the records kept by id in
 * _activityData. One name may have several ids, so lookups by name walk them in the entry's order
 * and take the first that fits. Availability builds on the left times, and the questions about
 * parts of screens build on availability. The centre also has its own event hub and small stores
 * by id, which reset() empties, and counts of entries into slots, which lie in the local storage
 * and outlast it.
 */
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"

#include "src/Common/Rooms.h"
#include "src/Common/ServerClock.h"
#include "src/Common/libMM.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/PurchaseChain.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr int kMissionStoreId = 42012;
constexpr std::string_view kEnterCountsKey = "enter_theme_count_list";

// A view into the registry's entry, not a copy. An unknown name gives an empty span, so that the
// loops over it simply do nothing.
std::span<const int> idsOfActivity(std::string_view name) {
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    return entry ? std::span<const int>(entry->activity_type) : std::span<const int>();
}

// Slots with the same normal id share one count.
std::string enterCountField(int themeId) { return "theme" + std::to_string(getNormalThemeId(themeId)); }

Value storedEnterCounts() {
    // Whatever is stored but isn't a map counts as no entries at all, so callers can read and set
    // fields without a check.
    const Value counts = json::parse(libMM::getStringForKey(kEnterCountsKey));
    return counts.isMap() ? counts : Value::map();
}

}

// Whole seconds, rounded down: 1999 milliseconds are second 1. Every left time here is an end
// minus this value.
int64_t serverSeconds() { return static_cast<int64_t>(std::floor(getServerTime() / 1000)); }

ActivityCenterControl::ActivityCenterControl() : _events(std::make_shared<EventCenter>()) { signIn(); }
ActivityCenterControl::~ActivityCenterControl() = default;

void ActivityCenterControl::reset() {
    for (components::Getter* component : _components) guard("activity reset", [&] { component().reset(); });
    activityDownloads().reset();
    activityPopups().reset();
    activityLobby().reset();
    purchaseChain().reset();

    _activityData.clear();
    _lists = {};
    _order_data = Value::list();
    _dataById.clear();
    // Built again by the next getActivityNamesByResKey(), which also drops what
    // updateResKey2ActName() had added.
    _resKey2ActName.clear();
    // A new hub drops the listeners of the old one at a stroke. Whoever still needs the centre's
    // events has to listen again after a reset.
    _events = std::make_shared<EventCenter>();
    lastBet.reset();
    rets = Value::map();
    purchaseType.clear();
    enterStoreActivity.clear();
    commonRewardIconTestData = {};
}

// ---- Names and ids ----

const ActivityConfigEntry* ActivityCenterControl::getEntry(std::string_view name) {
    return ActivityRegistry::getInstance().find(name);
}

std::string ActivityCenterControl::getActivityName(int activity_type) const {
    const ActivityConfigEntry* entry = ActivityRegistry::getInstance().findById(activity_type);
    return entry ? entry->name : std::string();
}

int ActivityCenterControl::getActivityID(std::string_view name) const {
    const ActivityConfigEntry* entry = getEntry(name);
    return entry ? entry->id() : -1;
}

std::vector<std::string> ActivityCenterControl::getActivityNamesByResKey(std::string_view res_key) {
    // The index is built on first use. Several activities may share a resource key; their names
    // stand in the registry's order.
    if (_resKey2ActName.empty()) {
        for (const ActivityConfigEntry& entry : ActivityRegistry::getInstance().entries())
            if (!entry.resource_key.empty()) _resKey2ActName[entry.resource_key].push_back(entry.name);
    }
    const auto found = _resKey2ActName.find(res_key);
    return found == _resKey2ActName.end() ? std::vector<std::string>() : found->second;
}

// The old key keeps its names, and the new one gains those it lacks. This works on the index that
// getActivityNamesByResKey() builds, so a key that isn't in it changes nothing.
void ActivityCenterControl::updateResKey2ActName(std::string_view old_res_key, std::string_view new_res_key) {
    const auto found = _resKey2ActName.find(old_res_key);
    if (found == _resKey2ActName.end() || new_res_key.empty()) return;
    std::vector<std::string>& names = _resKey2ActName[std::string(new_res_key)];
    for (const std::string& name : std::vector(found->second))
        if (std::ranges::find(names, name) == names.end()) names.push_back(name);
}

std::string ActivityCenterControl::getResourceKeyByName(std::string_view name) const {
    const ActivityConfigEntry* entry = getEntry(name);
    return entry ? entry->resource_key : std::string();
}

// ---- Records ----

Value ActivityCenterControl::getActivityData(int activity_type) const {
    const auto found = _activityData.find(activity_type);
    return found == _activityData.end() ? Value() : found->second;
}

Value ActivityCenterControl::getActivityDataByName(std::string_view name) const {
    for (const int id : idsOfActivity(name))
        if (Value record = getActivityData(id)) return record;
    return {};
}

void ActivityCenterControl::addActivityData(int activity_type, Value record) {
    // The first record of an id stands; a later one for the same id is ignored until reset() has
    // cleared the map.
    _activityData.try_emplace(activity_type, std::move(record));
}

std::optional<int> ActivityCenterControl::getActivityThemeID(std::string_view name) const {
    // Slot 0 is valid, hence -1 for a missing tid. With no tid in the record of the first id and
    // 102 in that of the second, the answer is 102; the entry's default counts only when no record
    // has one.
    for (const int id : idsOfActivity(name))
        if (const int64_t tid = getActivityData(id)["tid"].asInt(-1); tid >= 0) return static_cast<int>(tid);
    const ActivityConfigEntry* entry = getEntry(name);
    return entry ? entry->default_tid : std::nullopt;
}

bool ActivityCenterControl::getActivityFinalDayByName(std::string_view name) const {
    // The first id that still runs decides alone, even if a later one is on its final day.
    for (const int id : idsOfActivity(name))
        if (getActivityLeftTimeByType(id) > 0) return getActivityData(id)["final_day"].asInt() == 1;
    return false;
}

std::vector<ActivityCenterOrder> ActivityCenterControl::getActivityCenterOrderData() const {
    std::vector<ActivityCenterOrder> list;
    for (const Value& record : _order_data.items()) {
        if (!record.has("type") || !record.has("center_order")) continue;
        list.push_back({getActivityName(static_cast<int>(record["type"].asInt())),
                        static_cast<int>(record["center_order"].asInt())});
    }
    // Stable, so that activities with equal numbers keep the order of their records.
    std::ranges::stable_sort(list, {}, &ActivityCenterOrder::center_order);
    const auto fromStore = std::ranges::find(list, enterStoreActivity, &ActivityCenterOrder::activity_name);
    // The activity that led to the store moves to the front and the others keep their order: a, b,
    // c with c chosen becomes c, a, b. The check for an empty name matters because an unknown type
    // yields an empty name too, which would match.
    if (!enterStoreActivity.empty() && fromStore != list.end()) std::rotate(list.begin(), fromStore, fromStore + 1);
    return list;
}

// ---- Time ----

int64_t ActivityCenterControl::getActivityLeftTime(std::string_view name, LeftTimeExtra extra) const {
    // Ids that are over are passed by, so -1 stands both for an activity that has ended and for
    // one that has no record.
    for (const int id : idsOfActivity(name))
        if (const int64_t left = getActivityLeftTimeByType(id, extra); left > 0) return left;
    return -1;
}

int64_t ActivityCenterControl::getActivityLeftTimeByType(int activity_type, LeftTimeExtra extra) const {
    const ActivityConfigEntry* entry = ActivityRegistry::getInstance().findById(activity_type);
    // An enabled entry's own end goes before the record's, and `extra` has no effect then. The
    // result may be 0 or less once that end has passed.
    if (entry && entry->enable_func && entry->end_time && entry->enable_func())
        return entry->end_time() - serverSeconds();
    return getActivityRealLeftTimeByType(activity_type, extra);
}

int64_t ActivityCenterControl::getActivityRealLeftTimeByType(int activity_type, LeftTimeExtra extra) const {
    const Value end_time = getActivityData(activity_type)["end_time"];
    if (!end_time) return -1;
    // Clamped before the cast, because converting a double that doesn't fit into int64_t is
    // undefined behaviour.
    int64_t end = static_cast<int64_t>(std::clamp(end_time.asNumber(), 0.0, 1e15));
    // Only callers that ask for extra time get the later of the store's ends that the facts hold;
    // without one the record's end stays. An end of 1000 at second 940 leaves 60, and at second
    // 1010 it leaves -10.
    if (extra.extra_time && activity_type == kMissionStoreId)
        end = activityFacts().missionStoreProgressEnd().value_or(end);
    return end - serverSeconds();
}

// Nothing means that no count-down applies, while 0 means that the time is over, so the two must
// not be mixed up. The order of the checks is the order of precedence: an entry's own end
// outweighs the record's "no_end", and an enabled entry without an end looks only at the record's
// "end_time".
std::optional<int64_t> ActivityCenterControl::getShownLeftTime(std::string_view name) const {
    const ActivityConfigEntry* entry = getEntry(name);
    const bool hasOwnEnd = entry && entry->end_time && !entry->hasNoEnd;
    const Value record = getActivityDataByName(name);
    if (!hasOwnEnd && record.has("no_end")) return std::nullopt;
    if (entry && entry->hasNoEnd && entry->enable_func && entry->enable_func()) {
        if (!record.has("end_time")) return std::nullopt;
        return std::max<int64_t>(record["end_time"].asInt() - serverSeconds(), 0);
    }
    // An offer that was bought is no longer enabled, but what is left of it still ends at its own time.
    const int64_t ownTime = hasOwnEnd ? entry->end_time() - serverSeconds() : 0;
    // The own end is read without asking enable_func, unlike in getActivityLeftTimeByType(). When
    // it has passed, the records get their say.
    const int64_t left = ownTime > 0 ? ownTime : getActivityLeftTime(name);
    // An activity can be playable by its own rule with no time left. Reporting 0 would declare it
    // over.
    if (left <= 0 && canPlay(name)) return std::nullopt;
    return std::max<int64_t>(left, 0);
}

bool ActivityCenterControl::hasEndBetween(int64_t after, int64_t until) const {
    return std::ranges::any_of(_activityData, [&](const auto& record) {
        const int64_t end = serverSeconds() + getActivityLeftTimeByType(record.first);
        // The left time is turned back into a moment. The start is excluded and the end included,
        // so windows that follow each other count an end once: 200 lies in 100 to 200, not in 200
        // to 300.
        return after < end && end <= until;
    });
}

// Gives the moment of the end as the record has it, not the seconds until then, and leaves the
// entry's own end aside. Compare it with serverSeconds().
int64_t ActivityCenterControl::getActivityLeftTimeWebConfig(std::string_view name) const {
    for (const int id : idsOfActivity(name))
        if (const int64_t end = getActivityLeftTimeByTypeWebConfig(id); end > 0) return end;
    return -1;
}

int64_t ActivityCenterControl::getActivityLeftTimeByTypeWebConfig(int activity_type) const {
    return getActivityData(activity_type)["end_time"].asInt(-1);
}

// ---- Availability ----

bool ActivityCenterControl::hasTimeLeft(std::string_view name) const {
    const ActivityConfigEntry* entry = getEntry(name);
    // An entry's own end decides alone here, whether the entry is enabled or not; the records are
    // asked only for entries without one.
    if (entry && entry->end_time) return entry->end_time() > serverSeconds();
    return getActivityLeftTime(name) > 0;
}

bool ActivityCenterControl::canPlay(std::string_view name) const {
    // An own rule overrides the clock both ways: it can keep an activity open without time left,
    // or close one that has some.
    if (const std::optional<bool> byRule = activityFacts().isAvailableByOwnRule(name)) return *byRule;
    return hasTimeLeft(name);
}

bool ActivityCenterControl::hadDownloaded(std::string_view name) const {
    return canPlay(name) && !activityDownloads().needDownloadByAcName(name);
}

bool ActivityCenterControl::getActivityEnableByID(std::string_view name) const {
    const ActivityConfigEntry* entry = getEntry(name);
    // Only an enable_func that says no disables an activity. Unknown names and entries without
    // that function count as enabled.
    return !entry || !entry->enable_func || entry->enable_func();
}

bool ActivityCenterControl::canShow(std::string_view name) const {
    for (const int id : idsOfActivity(name)) {
        if (getActivityLeftTimeByType(id) <= 0) continue;
        // The record's flag goes before the entry's function, so the schedule can show or hide an
        // activity whatever the entry says.
        if (const Value hidden = getActivityData(id)["no_show_lobby"]) return hidden.asInt() != 1;
        // The entry can't be null here: without one there would be no ids to loop over.
        if (const auto& isHidden = getEntry(name)->no_show_lobby) return !isHidden();
    }
    return false;
}

bool ActivityCenterControl::isActivityUnlock(std::string_view name) const {
    // The entry is checked first because an unknown name has the unlock level 0, which every
    // player would reach. With a lock at 20, level 19 is locked out and level 20 is in.
    return getEntry(name) && User::getInstance().getLevel() >= getActivityUnlockLevel(name);
}

int ActivityCenterControl::getActivityUnlockLevel(std::string_view name) const {
    const ActivityConfigEntry* entry = getEntry(name);
    return entry && entry->show_lock ? entry->show_lock() : 0;
}

void ActivityCenterControl::setCanShowOutsideOfTime(std::string_view name, bool canShow) {
    _canShowOutside[std::string(name)] = canShow;
}

bool ActivityCenterControl::canShowOutsideOfTime(std::string_view name) const {
    const auto found = _canShowOutside.find(name);
    return found != _canShowOutside.end() && found->second;
}

// ---- Parts of screens ----

const std::vector<std::string>& ActivityCenterControl::getPartActivityList(std::string_view place,
                                                                           std::string_view part) const {
    return ActivityConfig::activityShowConfig(place, part);
}

bool ActivityCenterControl::canShowPart(std::string_view place, std::string_view part) const {
    return std::ranges::any_of(getPartActivityList(place, part), [this](const auto& name) { return canPlay(name); });
}

int64_t ActivityCenterControl::getPartLeftTime(std::string_view place, std::string_view part) const {
    for (const std::string& name : getPartActivityList(place, part))
        if (canPlay(name)) return getActivityLeftTime(name);
    return -1;
}

std::string ActivityCenterControl::getPartTitle(std::string_view place, std::string_view part) const {
    for (const std::string& name : getPartActivityList(place, part))
        if (canPlay(name)) return getEntry(name) ? getEntry(name)->title() : std::string();
    return {};
}

bool ActivityCenterControl::canShowPartByActivityName(std::string_view place, std::string_view part,
                                                      std::string_view name) const {
    // Asks only whether the part lists the name, not whether the activity runs.
    return std::ranges::count(getPartActivityList(place, part), name) > 0;
}

// ---- Events ----

void ActivityCenterControl::listenEvent(std::string_view event, std::string_view tag, EventCall call, Owner owner) {
    _events->registerEvent(event, tag, std::move(call), owner);
}

void ActivityCenterControl::listenEvent(std::string_view event, const Tracked* view, EventCall call) {
    _events->registerObjectEvent(event, std::move(call), view);
}

void ActivityCenterControl::updateEvent(std::string_view event, Value params) {
    const std::shared_ptr<EventCenter> events = _events;  // a listener may cause a reset
    events->pushEvent(event, std::move(params));
}

void ActivityCenterControl::cancelEvent(std::string_view tag) { _events->removeTag(tag); }
void ActivityCenterControl::cancelEvent(const Tracked* view) { _events->removeObject(view); }

// ---- Records by id ----

void ActivityCenterControl::setActivityDataById(int id, std::string_view key, Value data) {
    // Empty data leaves the stored value as it was; to remove one, call clearActivityDataById().
    if (data) _dataById[id].set(key, std::move(data));
}

Value ActivityCenterControl::getActivityDataById(int id) const {
    const auto found = _dataById.find(id);
    return found == _dataById.end() ? Value() : found->second;
}

Value ActivityCenterControl::getActivityDataById(int id, std::string_view key) const {
    return getActivityDataById(id)[key];
}

// Creates the id's record if there is none, whereas the getters leave the map untouched. Don't
// hold the reference across a reset(), which destroys the records.
Value& ActivityCenterControl::editActivityDataById(int id, std::string_view key) { return _dataById[id].edit(key); }
void ActivityCenterControl::clearActivityDataById(int id, std::string_view key) { _dataById[id].erase(key); }

// ---- Entries into slots ----

void ActivityCenterControl::addEnterThemeCounts(int theme_id, int count) {
    Value counts = storedEnterCounts();
    // The whole map is read, changed and written back, so the counts of other slots survive. A
    // stored 5 and a count of 2 give 7.
    counts.set(enterCountField(theme_id), getEnterThemeCounts(theme_id) + count);
    libMM::setStringForKey(kEnterCountsKey, json::write(counts));
}

int ActivityCenterControl::getEnterThemeCounts(int theme_id) const {
    return static_cast<int>(storedEnterCounts()[enterCountField(theme_id)].asInt());
}

void ActivityCenterControl::clearEnterThemeCounts() { libMM::setStringForKey(kEnterCountsKey, ""); }

void ActivityCenterControl::sendNewYearBonusPickOrSend(Value data, Once<> callback) {
    // Only one callback is held, and a second call replaces it. The lambda below has its own copy,
    // so a failed request goes on with the callback it was started with.
    pickOrSendInboxCallFunc = SharedCallback(std::move(callback));
    const auto goOnWithoutPrize = [next = pickOrSendInboxCallFunc](const Answer& answer) {
        // Runs the callback only on failure, so that the flow doesn't stop there. After a
        // successful answer it stays in pickOrSendInboxCallFunc, to be called from elsewhere.
        if (!answer) next();
    };
    sendRequest("pick_or_send_inbox", std::move(data), {.resend = true, .modalForTap = true}, goOnWithoutPrize);
}

}
