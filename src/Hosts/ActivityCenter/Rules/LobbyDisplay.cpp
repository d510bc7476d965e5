/*
 * Chooses the activities that get a display card in the lobby and handles a tap on one. The list
 * is put together anew on each request: client-configured activities, then those of the schedule,
 * then a second configured part. Configured ones have their package requested and, if the schedule
 * has no record for them, get one made here, so the rest of the centre can treat them alike.
 */
#include "src/Common/GameScene.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Hosts/ActivityCenter/ActivityWays.h"

namespace ravo {

std::vector<ScheduledActivity> ActivityLobby::getLobbyDisplayList() const {
    const ActivityCenterControl& center = activityCenter();
    std::vector<ScheduledActivity> list;
    addConfigToDisplayList("activity", "activity_v_before", list);
    for (const ScheduledActivity& each : center.lists().lobbyDisplayList) {
        const Value hidden = center.getActivityData(each.id)["no_show_lobby"];
        // The record outranks the entry: if it has the field, 1 hides the card and any other value
        // shows it, even where the entry's own function would hide it.
        const bool hasCard = hidden.isNone() ? getAdvShowLobbyByID(each.id) : hidden.asInt() != 1;
        if (hasCard && center.getActivityLeftTimeByType(each.id) > 0 && getAdvEnableByID(each.id)) list.push_back(each);
    }
    addConfigToDisplayList("activity", "activity_v_after", list);
    return list;
}

// This builds the whole list, so it also has the effects of doing so, such as requesting packages.
bool ActivityLobby::showLobbyDisplay() const { return !getLobbyDisplayList().empty(); }

void ActivityLobby::addConfigToDisplayList(std::string_view place, std::string_view part,
                                           std::vector<ScheduledActivity>& list) const {
    ActivityCenterControl& center = activityCenter();
    for (const std::string& name : center.getPartActivityList(place, part)) {
        const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
        // The end time is required because the record made below is filled from it.
        if (!entry || !entry->end_time || !center.getActivityEnableByID(name)) continue;
        activityDownloads().fetchPackage(entry->id(), "ActivityLobby");
        const int id = entry->id();
        // A record already there is left alone, whether it came from the schedule or an earlier
        // call. A new schedule with records clears those made here, and the next request makes
        // them again.
        if (!center.getActivityData(id))
            center.addActivityData(
                id,
                Value::map(
                    {{"type", id}, {"url", entry->url}, {"end_time", entry->end_time()}, {"no_end", entry->hasNoEnd}}));
        if (getAdvShowLobbyByID(id)) list.push_back({id, name});
    }
}

void ActivityLobby::showDisplayAction(int activity_id, std::string_view activity_name) const {
    const DisplayAction* action = activityWays().lobbyDisplayAction(activity_id);
    // Its package may still be on its way, or have got lost.
    const auto open = [name = std::string(activity_name)] {
        // The package may arrive much later, when the player has moved on, so the lobby is checked
        // at that moment and not at the tap. The name is held as a string because the view passed
        // in may be gone by then.
        if (isInLobby())
            activityPopups().showActivityDialog(name, 0, {}, false, Value::map({{"from", "lobby_display"}}));
    };
    if (action)
        action->func();
    else
        activityDownloads().fetchPackage(activity_id, "lobby card", open);
    // The tap is reported at once on either path, even if the dialog opens later or not at all.
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::lobby_main},
                                                   {"bid", BID::lobby_display},
                                                   {"aid", activity_id},
                                                   {"nid", action ? action->next_page : activity_name},
                                                   {"f", "lobby_display"}}));
}

const ActivityConfigEntry* ActivityLobby::getLobbyDisplayConfig(int activity_id) const {
    return ActivityRegistry::getInstance().findById(activity_id);
}

double ActivityLobby::getLeftLabel() const { return activityFacts().getLeftLabel(); }
int ActivityLobby::getDailyMissionFinish() const { return activityFacts().getDailyMissionFinish(); }

}
