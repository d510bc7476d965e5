#pragma once
// An activity's popups: opening them by name, making them, and their sequences at login and at the day change.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ravo::EVENTNAMES {
inline constexpr std::string_view AFTER_POPUP_CLOSE = "AFTER_POPUP_CLOSE";  ///< of an activity; {acName}
}

namespace ravo {

class ActivityBaseDialog;

class ActivityPopups : public Single<ActivityPopups> {
public:
    using Names = std::vector<std::string>;

    void load();  ///< the popup controller learns the computed keys, and those of the plain popup's rows
    void reset() { _hotPopOnce = false; }

    // Openers. With `overlap` the popup opens at once, otherwise it waits in the queue.
    /// "<name>_popup". When it can't be shown the callback runs at once.
    void showActivityDialog(std::string_view name, double delay = 0, Once<> callback = {}, bool overlap = false,
                            const Value& data = {});
    /// "<name>_theme" and "<name>_info". When the activity can't play the callback is dropped.
    void showActivityThemeDialog(std::string_view name, const Value& data = {}, Once<> callback = {},
                                 bool overlap = false);
    void showActivityInfoDialog(std::string_view name, const Value& data = {}, Once<> callback = {});
    void showActivityVideoDefaultDialog(std::string_view name, const Value& data = {}, Once<> callback = {});
    void showActivityRelatedDialog(std::string_view key, const Value& data = {}, Once<> callback = {});
    void showHotTodayDialog(bool is_popup);  ///< false: its level-up form
    const std::string& getHotTodayName() const;
    int64_t getHotTodayLeftTime() const;
    bool checkRelatedRes(std::string_view name) const;
    bool isDone(std::string_view name) const;  ///< its page says that nothing is left today

    // Builders: the package's view class, else the plain popup. Null when there is nothing to show.
    std::unique_ptr<ActivityBaseDialog> getActivityDialog(std::string_view name, bool popup, const Value& data = {});
    /// A page for the events hall, which calls its showAsPage.
    std::unique_ptr<ActivityBaseDialog> getActivityNewDialogByType(int activity_type, bool popup = true,
                                                                   Value data = {});

    // The day's popups, in the server's order. The callback runs once.
    void popupActivityDialogs(bool is_login, Once<> callback);
    Names managePopopList(bool is_login) const;
    Names getActivityHotPop(const Names& list) const;  ///< those that are meant for this login of the day
    void setActivityHotPopOnceEnable(const Value& login_ad_ac_pop) { _hotPopOnce = login_ad_ac_pop.asInt() == 1; }
    bool isActivityHotPopEnable() const;  ///< the once-a-day gate is open
    void updateActivityHotPopEnable(bool enable);

private:
    bool _hotPopOnce = false;
};

inline ActivityPopups& activityPopups() { return ActivityPopups::getInstance(); }

}
