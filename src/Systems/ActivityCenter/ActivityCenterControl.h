#pragma once
// The activities that the server's calendar switches on and off.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct ActivityPackage {
    std::string typeName;
    int type = 0;
    std::string key;  ///< empty: it has none
};

class ActivityCenterControl : public Single<ActivityCenterControl> {
public:
    virtual ~ActivityCenterControl() = default;
    virtual void reset() {}

    // --- The schedule
    virtual bool canPlay(std::string_view /*name*/) const { return false; }
    virtual double getActivityLeftTime(std::string_view /*name*/) const { return 0; }  ///< seconds
    /// 0: it has no slot.
    virtual int getActivityThemeID(std::string_view /*name*/) const { return 0; }
    virtual void setCanShowOutsideOfTime(std::string_view /*name*/, bool /*can*/) {}
    virtual void setNewUserDisplayActivity() {}

    // --- Packages
    virtual void preload() {}
    virtual void downloadResAfterLogin() {}
    virtual std::vector<std::string> getActivityNamesByResKey(std::string_view /*key*/) const { return {}; }
    virtual ActivityPackage getDownKeyAndDownTypeEnumByAcName(std::string_view /*name*/) const { return {}; }
    virtual std::string getFeativalCResKey(int /*type*/, std::string_view /*name*/) const { return {}; }
    /// False only for the folder of an activity that is known to be over.
    virtual bool checkHasThemeACRecent(std::string_view /*folder*/) const { return true; }

    // --- Slots
    virtual void addEnterThemeCounts(int /*themeId*/, int /*count*/) {}
    virtual bool isMasterTheme(int /*themeId*/) const { return false; }
    /// The slots bought before they opened, by id.
    virtual Value getPreUnlockThemeData() const { return {}; }
    virtual bool getMissionStoreABTest() const { return false; }
    virtual void setThemeFooterFlag(bool /*on*/) {}
};

}
