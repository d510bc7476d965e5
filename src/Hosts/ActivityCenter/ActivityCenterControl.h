#pragma once
// Which timed activities run today and for this player: the server's schedule, the questions that everybody asks about
// it, and what the activities share. docs/activities.md.
//
//   if (activityCenter().canPlay("rocket_up")) showTime(activityCenter().getActivityLeftTime("rocket_up"));
//
// Around it stand ActivityPopups, ActivityDownloads, ActivityLobby, ActivitySideIcons, ActivitySchedule, ActivityHooks
// and the components (ActivityComponent.h), each with a header of its own.

#include "engine/App.h"
#include "engine/base/SharedCallback.h"
#include "engine/base/Value.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Event/EventCenter.h"

#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace ravo {

struct ActivityConfigEntry;
class ActivityComponent;
namespace components {
using Getter = ActivityComponent&();
}

struct ScheduledActivity {
    int id = 0;
    std::string name;  ///< empty for an id that the registry lacks
};

/// What each schedule is taken apart into.
struct DailyLists {
    std::vector<ScheduledActivity> lobbyDisplayList;       ///< every record, in the server's order
    std::map<int, std::string> loginPopupList, popupList;  ///< by their place at login, and at the day change
    std::string hottodayName;
    std::string storeMainActivity, act_store_bg;  ///< stay until a schedule names another
    std::vector<int> footerIconList{1, 2, 3, 4, 5, 6, 9};
    std::vector<int> footerIconListHigh{1, 2, 3, 4, 5, 6, 9};
    Value lobbyShowInfo = Value::list();
};

struct ActivityCenterOrder {
    std::string activity_name;  ///< empty for an id that the registry lacks
    int center_order = 0;
};

struct LeftTimeExtra {
    bool extra_time = false;  ///< the mission store counts to the end of its progress
};

class ActivityCenterControl : public Single<ActivityCenterControl>, public ActivityPartHook {
public:
    ActivityCenterControl();
    ~ActivityCenterControl() override;
    /// In the order in which they are reset.
    void setComponents(std::span<components::Getter* const> components) { _components = components; }
    std::span<components::Getter* const> components() const { return _components; }
    void reset();  ///< at each login: itself, its parts and the components

    // Names and ids.
    static const ActivityConfigEntry* getEntry(std::string_view name);  ///< null for an unknown name
    std::string getActivityName(int activity_type) const;               ///< "" for an unknown id
    int getActivityID(std::string_view name) const;                     ///< -1 for an unknown name
    virtual std::vector<std::string> getActivityNamesByResKey(std::string_view res_key);
    void updateResKey2ActName(std::string_view old_res_key, std::string_view new_res_key);
    std::string getResourceKeyByName(std::string_view name) const;  ///< "" without a package

    // Schedule records; none without one.
    Value getActivityData(int activity_type = 1) const;
    Value getActivityDataByName(std::string_view name) const;
    void addActivityData(int activity_type, Value record);  ///< of a card that the client places; a schedule drops it
    std::optional<int> getActivityThemeID(std::string_view name) const;
    std::optional<int> getActivityTID(std::string_view name) const { return getActivityThemeID(name); }
    bool getActivityFinalDayByName(std::string_view name) const;

    // Time, in seconds; -1 without an end.
    int64_t getActivityLeftTime(std::string_view name, LeftTimeExtra extra = {}) const;        ///< -1 once it is over
    int64_t getActivityLeftTimeByType(int activity_type, LeftTimeExtra extra = {}) const;      ///< then negative
    int64_t getActivityRealLeftTimeByType(int activity_type, LeftTimeExtra extra = {}) const;  ///< the server's end
    /// For a clock on the screen: nothing for an activity that runs without an end.
    std::optional<int64_t> getShownLeftTime(std::string_view name) const;
    int64_t getActivityLeftTimeWebConfig(std::string_view name) const;  ///< the end itself, not a span
    int64_t getActivityLeftTimeByTypeWebConfig(int activity_type) const;
    bool hasEndBetween(int64_t after, int64_t until) const;  ///< one that is scheduled; in server seconds

    // Availability.
    virtual bool canPlay(std::string_view name) const;  ///< it runs now; never asks the entry's enable_func
    bool isActivityAvailable(std::string_view name) const { return canPlay(name); }
    bool hasTimeLeft(std::string_view name) const;            ///< canPlay without the few activities' own rules
    bool hadDownloaded(std::string_view name) const;          ///< it runs, and its package is installed
    bool getActivityEnableByID(std::string_view name) const;  ///< it is offered to this player
    bool canShow(std::string_view name) const;                ///< its record or entry says that it has a lobby card
    bool isActivityUnlock(std::string_view name) const;
    int getActivityUnlockLevel(std::string_view name) const;
    void setCanShowOutsideOfTime(std::string_view name, bool canShow);  ///< outlasts a login
    bool canShowOutsideOfTime(std::string_view name) const;

    // The activities that switch on a part of a screen: canShowPart("header", "sale").
    bool canShowPart(std::string_view place, std::string_view part) const override;
    int64_t getPartLeftTime(std::string_view place, std::string_view part) const override;
    std::string getPartTitle(std::string_view place, std::string_view part) const override;
    const std::vector<std::string>& getPartActivityList(std::string_view place, std::string_view part) const;
    bool canShowPartByActivityName(std::string_view place, std::string_view part, std::string_view name) const;

    // The schedule, as ActivitySchedule has taken it in.
    const DailyLists& lists() const { return _lists; }
    std::vector<ActivityCenterOrder> getActivityCenterOrderData() const;

    // The activities' own events; a login drops every listener. "keepalive_<name>" comes with each new schedule.
    void listenEvent(std::string_view event, std::string_view tag, EventCall call, Owner owner = {});
    void listenEvent(std::string_view event, const Tracked* view, EventCall call);  ///< ends with the view
    void updateEvent(std::string_view event, Value params = {});
    void cancelEvent(std::string_view tag);
    void cancelEvent(const Tracked* view);

    // Records by activity id and key. None and false are not stored.
    void setActivityDataById(int id, std::string_view key, Value data);
    Value getActivityDataById(int id, std::string_view key) const;
    Value getActivityDataById(int id) const;                    ///< all its keys
    Value& editActivityDataById(int id, std::string_view key);  ///< to write into at once
    void clearActivityDataById(int id, std::string_view key);

    // Today's entries into a slot on this device; the rooms of a game count together.
    void addEnterThemeCounts(int theme_id, int count = 1);
    int getEnterThemeCounts(int theme_id) const;
    void clearEnterThemeCounts();

    void sendNewYearBonusPickOrSend(Value data, Once<> callback);
    void setThemeFooterFlag(bool on) { _themeFooterFlag = on; }
    bool getThemeFooterFlag() const { return _themeFooterFlag; }  ///< bet tips stay hidden
    void setPurchaseType(std::string_view type = {}) { purchaseType = type; }

    // What several components and parts share.
    double curBet = 0;
    std::optional<double> lastBet;  ///< while a bet is announced, still the one before
    Value rets = Value::map();      ///< the popups that a purchase still owes, by step
    std::string purchaseType;       ///< of the purchase that was collected last, until its offer comes again
    std::string enterStoreActivity;
    SharedCallback pickOrSendInboxCallFunc;
    Value commonRewardIconTestData;

private:
    friend class ActivitySchedule;

    std::span<components::Getter* const> _components;
    std::map<int, Value> _activityData;
    DailyLists _lists;
    Value _order_data = Value::list();
    std::map<int, Value> _dataById;
    std::map<std::string, std::vector<std::string>, std::less<>> _resKey2ActName;  // empty: not built yet
    std::map<std::string, bool, std::less<>> _canShowOutside;
    std::shared_ptr<EventCenter> _events;
    bool _themeFooterFlag = false;
};

inline ActivityCenterControl& activityCenter() { return ActivityCenterControl::getInstance(); }

int64_t serverSeconds();  ///< now, on the clock of all the activities' time stamps

}
