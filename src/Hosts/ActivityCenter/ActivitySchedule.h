#pragma once
// Takes the server's `daily_config` into the centre, and tells everybody.

#include "engine/base/Value.h"
#include "src/Event/EventGroup.h"

#include <string>

namespace ravo {

namespace EVENTNAMES {
EVENTS(INBOX, ACTIVITIES_CHANGED)  // those that have a line in the inbox
}

class ActivitySchedule {
public:
    static void setActivityData(const Value& daily_config, bool is_login = false);
    static void handleDailyConfigData(const Value& reply);      ///< a new schedule while the player is online
    static void refreshBConnectActivity(const Value& message);  ///< the seasonal challenge has changed
    static void updateFooterListData(const Value& daily_config);
    static void updateFooterForLL(const Value& daily_config);  ///< the same, and the footer is built anew

private:
    static void takeRecords(const Value& records, bool is_login);
    static void takeShownRecord(const Value& record, const std::string& name, bool is_login);
};

}
