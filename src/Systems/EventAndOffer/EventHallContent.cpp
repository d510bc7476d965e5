// What today's hall holds.

#include "src/Common/libMM.h"
#include "src/Controllers/Lobby/LobbyFooterControl.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/ActivityCenter/ActivityPopups.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/HourPromotion/ActivityComponent_HourPromotion.h"
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"
#include "src/Systems/ActivityC/NewThemeDialog.h"
#include "src/Systems/EventAndOffer/EventAndOfferController.h"
#include "src/Systems/EventAndOffer/EventHall.h"
#include "src/UI/PopupController.h"

#include <fmt/core.h>

#include <algorithm>
#include <functional>

namespace ravo {

namespace {

// The popup is registered, opened and looked up under this one key, so the hall that showHall()
// opens is the one openEventHall() finds.
constexpr std::string_view kHallKey = "event_and_offer";
constexpr int kHallFooterId = 30;
constexpr float kHallPageScale = 0.86f;  // a popup fills the screen; beside the tabs there is less room

// Asks the popups anew at each call, so nobody here keeps a pointer to a hall that has closed.
// Null when none is open, or when the dialog under the key is of another class.
EventHall* openEventHall() { return dynamic_cast<EventHall*>(popups().getDialog(kHallKey)); }

// The first match wins, so the order of the tests matters: today's hot activity stays in Hot even
// if its module is "Operation", and isOffer decides only for entries that none of the tests above
// has claimed.
HallActivity::Category hallCategoryOf(const ActivityConfigEntry& entry) {
    if (entry.name == activityPopups().getHotTodayName() || entry.look.motif == "slot") return HallActivity::Hot;
    if (entry.module == "UserGuide") return HallActivity::Newbies;
    if (entry.module == "WelcomeBack") return HallActivity::Welcome;
    if (entry.module == "Operation" || entry.module == "Web") return HallActivity::Notice;
    return entry.isOffer ? HallActivity::Special : HallActivity::Events;
}

// Null tells the hall that the page can't be shown yet. The missing package is asked for on the
// way, so a later request can succeed.
Own<Node> makeHallPage(int id) {
    Own<ActivityBaseDialog> page = activityPopups().getActivityNewDialogByType(id);
    if (!page) {
        activityDownloads().fetchPackage(id, "events hall");  // the hall is refreshed when it has come
        return nullptr;
    }
    // The callback looks the hall up when it runs instead of capturing it, so a hall that has gone
    // by then is simply not hidden.
    page->showAsPage([] {
        if (EventHall* hall = openEventHall()) hall->hide();
    });
    page->setScale(kHallPageScale);
    return page;
}

// The user's id is part of the key, so that two accounts on one device keep their own red dots:
// user 7 and activity 12 give "event_hall_7_12".
std::string lastVisitKey(int id) { return fmt::format("event_hall_{}_{}", User::getInstance().user_id, id); }
int64_t hallDay() { return static_cast<int64_t>(User::getInstance().getLastDayTs()); }

/// A tab has a red dot until its page was seen that day.
int hallNews(int id) { return libMM::getIntegerForKey(lastVisitKey(id)) != hallDay(); }

// A new theme's page hears of both gaining and losing the focus. What follows runs only when a
// page is shown for the first time that day. The day is stored before the dot is cleared, so a
// later refresh, which asks hallNews() again, gets 0 as well.
void focusHallPage(int id, Node& page, bool shown) {
    if (auto* newTheme = dynamic_cast<NewThemeDialog*>(&page)) newTheme->onFocusOfEventAndOfer(shown);
    if (!shown || !hallNews(id)) return;
    libMM::setIntegerForKey(lastVisitKey(id), hallDay());
    if (EventHall* hall = openEventHall()) hall->setNews(id, 0);
}

/// A finished ticket draw's prize, the schedule's activities, and the bought check-ins that have outlasted it.
std::vector<ActivityCenterOrder> hallCandidates() {
    std::vector<ActivityCenterOrder> list = activityCenter().getActivityCenterOrderData();
    // Compares by name, so an activity that the schedule already lists doesn't get a second tab.
    const auto add = [&list](const std::string& name) {
        if (std::ranges::count(list, name, &ActivityCenterOrder::activity_name) == 0) list.push_back({name});
    };
    const auto& checkIns = activity<ActivityComponent_HourPromotion>();
    for (const CheckIn* checkIn : {&checkIns.hourPromotion, &checkIns.dailySign})
        if (checkIn->canAddToEvents(checkIn->activityId())) add(checkIn->activityName());

    // Each award goes to the very front, ahead of the schedule. Ids 5 and 9 therefore end up as 9,
    // 5 and then the rest.
    std::vector<int> awards;
    activity<ActivityComponent_LuckyWinner>().addAdvertiseNotConfigButShowLuckyWinner(awards);
    for (const int id : awards) list.insert(list.begin(), {activityCenter().getActivityName(id)});
    return list;
}

// Decides for both the footer and the tabs, so that the two agree. The entry is tested first
// because the last line reads it. One of the two dialog names is enough, and the resources are
// checked only for an activity that has passed everything else.
bool hasHallPage(const std::string& name) {
    const ActivityCenterControl& center = activityCenter();
    const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
    if (!entry || !center.canPlay(name) || !center.getActivityEnableByID(name) || !center.isActivityUnlock(name))
        return false;
    return (!entry->popupDialog().empty() || !entry->eao_dialog.empty()) && activityPopups().checkRelatedRes(name);
}

/// The footer asks at every refresh. Mostly the schedule's first record answers, and no list is made.
bool hallHasPages() {
    // The quick way: only records with a "center_order" count, and the first one with a page ends
    // the search.
    const ActivityCenterControl& center = activityCenter();
    for (const ScheduledActivity& each : center.lists().lobbyDisplayList)
        if (center.getActivityData(each.id).has("center_order") && hasHallPage(each.name)) return true;
    // Prizes and check-ins can be missing from the display list, so the full list is made before
    // the answer is no.
    return std::ranges::any_of(hallCandidates(), hasHallPage, &ActivityCenterOrder::activity_name);
}

std::vector<HallActivity> hallActivities() {
    const ActivityCenterControl& center = activityCenter();
    const int64_t loginCount = User::getInstance().getDailyLoginCount().asInt();
    std::vector<HallActivity> list;
    for (const auto& [name, order] : hallCandidates()) {
        if (!hasHallPage(name)) continue;
        const ActivityConfigEntry* entry = ActivityCenterControl::getEntry(name);
        // An activity flagged for exactly this login of the day goes to the front, and so is the
        // page the hall opens with: flag 3 matches the third login. A count of 0 matches nothing.
        // If two are flagged, the later one in the list ends up first.
        const bool isFirst =
            loginCount != 0 && center.getActivityDataByName(name)["center_point_flag_by_login"].asInt() == loginCount;
        // The callbacks hold only the id, by value, and find the page or the stored day again when
        // they run. They don't depend on the entry or on this list.
        list.insert(isFirst ? list.begin() : list.end(), {.id = entry->id(),
                                                          .tid = center.getActivityTID(name).value_or(0),
                                                          .category = hallCategoryOf(*entry),
                                                          .news = hallNews(entry->id()),
                                                          .page = [id = entry->id()] { return makeHallPage(id); },
                                                          .focus = std::bind_front(focusHallPage, entry->id()),
                                                          .title = entry->title()});
    }
    return list;
}

// While a collection is under way the record already reads 1, so the box counts as collected
// before the answer comes.
void showHallWeek(EventHall& hall) {
    const Value week = EventAndOfferController::getInstance().getRedRewardData();
    hall.setWeek(week["collect_week_reward"].asInt() == 1, static_cast<double>(week["week_end_time"].asInt()));
}

// No dialog is made without activities, since the hall opens with the first of them. The week is
// set on the new hall directly: it hasn't been handed to the popups yet, so openEventHall()
// wouldn't find it.
Own<Dialog> makeEventHall(const PopupData&) {
    HallContent content{.activities = hallActivities(),
                        .openBox = [] { activityPopups().showActivityDialog("gift_push", 0, {}, true); }};
    if (content.activities.empty()) return nullptr;
    Own<EventHall> hall = makeCreatorNode<EventHall>(std::move(content));
    showHallWeek(*hall);
    return hall;
}

}

void EventAndOfferController::loadHall() {
    popups().mergePopupConfig({{std::string(kHallKey), {makeEventHall, {}}}});
    // A refresh works on the open hall and leaves its dialog in place. With none open there is
    // nothing to do, as makeEventHall() reads fresh data at the next opening.
    screenRefresh().setBuilder(ScreenPart::Hall, [] {
        EventHall* hall = openEventHall();
        if (!hall) return;
        showHallWeek(*hall);
        hall->setActivities(hallActivities());
    });
    LobbyFooterControl::getInstance().addEntry({.id = kHallFooterId,
                                                .key = "events",
                                                .icon = "#lobby/textures/lobby/icon_gift.png",
                                                .open = [this] { showHall(); },
                                                .shows = hallHasPages});
}

// A second tap while the hall is open does nothing, so two halls never lie over each other.
void EventAndOfferController::showHall() {
    if (!isShowUI()) popups().popupDialogDirectly(kHallKey);
}

// Derived from the popups instead of a flag, so it can't disagree with them however the hall was
// closed.
bool EventAndOfferController::isShowUI() const { return openEventHall() != nullptr; }

}
