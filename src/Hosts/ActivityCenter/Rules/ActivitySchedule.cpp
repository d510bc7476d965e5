/*
 * Takes in the daily schedule and spreads it over the activity centre. News from the server enters
 * through handleDailyConfigData(), which calls setActivityData() to rebuild the shared lists and
 * records, then asks for packages and tells the views. takeRecords() stores the activities, and
 * takeShownRecord() puts the enabled ones into the popup, hot-today and store places. The order
 * matters: records come before the footer, and the event for listeners goes out once the lists and
 * components are up to date.
 */
#include "src/Hosts/ActivityCenter/ActivitySchedule.h"

#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Hosts/ActivityCenter/ActivityConfig.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Model/User.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo {

namespace {

constexpr const char* kScheduleAsker = "ActivityCenterControl";

int scheduleNumber(const Value& field) { return static_cast<int>(field.asInt()); }

void takeFooterList(const Value& sent, std::vector<int>& list) {
    // A field that was not sent leaves the list as it is; one that was sent replaces the whole
    // list. After setActivityData() has renewed the lists there is no earlier footer left to keep,
    // whereas updateFooterForLL() does keep it.
    if (!sent) return;
    list.clear();
    for (const Value& id : sent.items()) list.push_back(scheduleNumber(id));
}

std::vector<int> scheduledInboxIds() {
    std::vector<int> ids;
    // The ids come out in the order of the fixed table, so two results can be compared directly to
    // see whether the set has changed.
    for (const int id : ActivityConfig::activityIDInboxRefresh)
        if (activityCenter().getActivityData(id)) ids.push_back(id);
    return ids;
}

void fetchIfMissing(const Package& package) {
    if (downloads().needDownload(package)) downloads().downloadRes({.package = package, .cbKey = kScheduleAsker});
}

void fetchAdPackages(const Value& lobby_show) {
    for (const Value& slot : lobby_show.items()) {
        // The key is empty for cards without a download of their own, and those slots are passed
        // over.
        const std::string key = activityLobby().getAdvResourceKeyByID(scheduleNumber(slot["type"]));
        if (!key.empty()) fetchIfMissing({DOWNLOAD_TYPE::SYSTEM, key});
    }
}

void fetchActivityPackages(const ActivityConfigEntry& entry, int id) {
    // The language package is an extra beside the main one, keyed by the main key plus the
    // language suffix. It is asked for only while the activity needs a download and the language
    // has a suffix; the main package is requested in either case.
    if (activityDownloads().needDownloadByAcName(entry.name)) {
        const ActivityPackage package = activityDownloads().getDownKeyAndDownTypeEnumByAcName(entry.name);
        const std::string language = LanguageController::getInstance().getActivityLanguageResSuffix();
        if (!language.empty()) fetchIfMissing({package.type, package.key + language});
    }
    activityDownloads().fetchPackage(id, kScheduleAsker);
}

void tellActivityViews(const std::string& name) {
    // The name is empty when an id is not known to the centre, and then there is no view to
    // address.
    if (!name.empty()) activityCenter().updateEvent("keepalive_" + name);
}

}

void ActivitySchedule::setActivityData(const Value& daily_config, bool is_login) {
    ActivityCenterControl& center = activityCenter();
    DailyLists& lists = center._lists;
    DailyLists fresh;
    // Everything else starts from its defaults, but the store's activity and background carry
    // over, so a schedule that names no store activity leaves the last one in place.
    fresh.storeMainActivity = lists.storeMainActivity;
    fresh.act_store_bg = lists.act_store_bg;
    lists = std::move(fresh);

    const Value& records = daily_config["activity"];
    // Without records in the message the earlier ones stay, as takeRecords() is what clears them.
    if (records) takeRecords(records, is_login);
    keepBlock(records, center._order_data);  // before the footer, whose entry for the hall reads it

    updateFooterListData(daily_config);
    if (is_login) activityLobby().setFooterLoginTag();
    LobbyFooterControl::getInstance().refreshFooter();

    if (keepBlock(daily_config["lobby_show"], lists.lobbyShowInfo)) fetchAdPackages(lists.lobbyShowInfo);
    for (components::Getter* component : center.components())
        guard("activity schedule", [&] { component().onSchedule(daily_config); });
    if (const Value& extra = daily_config["daily_config_extra"])
        activityPopups().setActivityHotPopOnceEnable(extra["login_ad_ac_pop"]);
    if (is_login) activityDownloads().handleComebackAcDownload();
    if (const Value& tomorrow = daily_config["next_day_activity"]) activityDownloads().preloadNextDayActivity(tomorrow);

    // Sent last because listeners act on the new state at once: ActivityLobby may start the day's
    // popups from here.
    activities::pushEvent(EVENTNAMES::ACTIVITY_C::ON_SET_ACTIVITY_DATA,
                          Value::map({{"data", daily_config}, {"is_login", is_login}}));
}

void ActivitySchedule::takeRecords(const Value& records, bool is_login) {
    ActivityCenterControl& center = activityCenter();
    // Must be read before the records are cleared, as it is the old state for the comparison at
    // the end. The inbox is told only if the set of its activities differs.
    const std::vector<int> inboxIds = scheduledInboxIds();
    center._activityData.clear();
    for (const Value& record : records.items()) {
        if (!record.has("type")) continue;
        const int id = scheduleNumber(record["type"]);
        const std::string name = center.getActivityName(id);
        center._activityData[id] = record;
        // Disabled activities are listed too; getLobbyDisplayList() filters them when it is asked,
        // so one that becomes enabled later in the day can still appear. If two records share a
        // type, the later one replaces the data but both take a place in the list.
        center._lists.lobbyDisplayList.push_back({id, name});
        guard("schedule record", [&] {
            if (center.getActivityEnableByID(name))
                takeShownRecord(record, name, is_login);
            else
                activityDownloads().changeAcDownloadKey(name);
        });
    }
    if (scheduledInboxIds() == inboxIds) return;
    activities::pushEvent(EVENTNAMES::INBOX::ACTIVITIES_CHANGED);
}

void ActivitySchedule::takeShownRecord(const Value& record, const std::string& name, bool is_login) {
    DailyLists& lists = activityCenter()._lists;
    // A place of 0 or less means no popup. When two activities claim the same place, the one later
    // in the schedule gets it; the hot-today and store choices below also go to the last claimant.
    if (const int place = scheduleNumber(record["dialog"]); place > 0) lists.loginPopupList[place] = name;
    if (const int place = scheduleNumber(record["popup"]); place > 0) lists.popupList[place] = name;
    if (record["hottoday"].asInt() == 1) lists.hottodayName = name;
    if (record["store"].asInt() == 1) {
        lists.storeMainActivity = name;
        // The current background is the fallback, so a record without one does not blank the
        // store.
        lists.act_store_bg = record["store_bg"].asText(lists.act_store_bg);
    }
    activityDownloads().handleCActivityDownload(name, record, is_login);
}

void ActivitySchedule::handleDailyConfigData(const Value& reply) {
    ActivityCenterControl& center = activityCenter();
    const Value& daily_config = reply["daily_config"];
    // A copy is needed because setActivityData() replaces the list. Going through the old names
    // lets the views of activities that have just left the schedule hear of it as well.
    const std::vector<ScheduledActivity> before = center.lists().lobbyDisplayList;
    setActivityData(daily_config);
    for (const ScheduledActivity& earlier : before) tellActivityViews(earlier.name);

    if (User::getInstance().getIsReady()) {
        // The loop runs over a copy, since fetching packages and telling views can call code that
        // changes the list.
        for (const ScheduledActivity& current : std::vector(center.lists().lobbyDisplayList)) {
            const ActivityConfigEntry* entry = center.getEntry(current.name);
            // An entry without a resource key has nothing to fetch, and its view gets no second
            // message.
            if (!entry || entry->resource_key.empty()) continue;
            fetchActivityPackages(*entry, current.id);
            tellActivityViews(current.name);
        }
        // Either branch ends with refreshed cards. The hot-today data is renewed only if the
        // message brought activities and is not the answer to unlocking a new model.
        auto& lobby = LobbyThemeControl::getInstance();
        if (daily_config.has("activity") && reply["unlock_new_model"].asInt() != 1)
            lobby.setHotTodayData(Value::map({{"is_login", false}}));  // refreshes the cards too
        else
            lobby.refreshActivityView();
    }
    activities::pushEvent(EVENTNAMES::ACTIVITY_THEME::C_SIDE_UPDATE);
}

void ActivitySchedule::refreshBConnectActivity(const Value& message) {
    if (message.has("daily_config")) handleDailyConfigData(message);  // any other news refreshes the footer by itself
}

void ActivitySchedule::updateFooterListData(const Value& daily_config) {
    DailyLists& lists = activityCenter()._lists;
    takeFooterList(daily_config["lobby_footer"], lists.footerIconList);
    takeFooterList(daily_config["lobby_footer_high"], lists.footerIconListHigh);
}

void ActivitySchedule::updateFooterForLL(const Value& daily_config) {
    updateFooterListData(daily_config);
    LobbyFooterControl::getInstance().refreshFooter();
}

}
