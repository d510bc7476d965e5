#pragma once
// Which package belongs to an activity, and when it is fetched.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace ravo {

struct ActivityPackage {
    std::string typeName;
    int type = 0;
    std::string key;  ///< empty: it has none
};

class ActivityDownloads : public Single<ActivityDownloads> {
public:
    virtual ~ActivityDownloads() = default;
    void reset() {}

    virtual ActivityPackage getDownKeyAndDownTypeEnumByAcName(std::string_view /*name*/,
                                                              std::optional<int> /*tid*/ = {}) const {
        return {};
    }
    virtual std::string getFeativalCResKey(int /*type*/, std::string_view /*name*/) const { return {}; }
    bool needDownloadByAcName(std::string_view /*name*/) const { return false; }
    /// False only for the folder of an activity that is known to be over.
    virtual bool checkHasThemeACRecent(std::string_view /*folder*/) const { return true; }

    // For the schedule and the login.
    void changeAcDownloadKey(std::string_view /*name*/) {}
    void handleCActivityDownload(std::string_view /*name*/, const Value& /*record*/, bool /*is_login*/) {}
    void handleComebackAcDownload() {}
    void downloadResAfterLogin() {}
    void preloadNextDayActivity(const Value& /*next_day_activity*/) {}
    void preloadNextDayActivityRes() {}
};

inline ActivityDownloads& activityDownloads() { return ActivityDownloads::getInstance(); }

}
