#pragma once
// An activity's popups, and their sequences at login and at the day change.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string_view>

namespace ravo {

class ActivityPopups : public Single<ActivityPopups> {
public:
    void reset() {}

    void showActivityDialog(std::string_view /*name*/, double /*delay*/ = 0, Once<> callback = {},
                            bool /*overlap*/ = false, const Value& /*data*/ = {}) {
        callback();
    }
    void setActivityHotPopOnceEnable(const Value& /*login_ad_ac_pop*/) {}
};

inline ActivityPopups& activityPopups() { return ActivityPopups::getInstance(); }

}
