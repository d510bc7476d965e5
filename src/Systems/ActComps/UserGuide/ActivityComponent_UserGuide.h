#pragma once
// A new player's activities, and the funds.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_UserGuide : public ActivityComponent, public Single<ActivityComponent_UserGuide> {
public:
    bool canShowNoviceFund() const;
    bool canShowVeteranFund() const;
    std::vector<int> getNewUserAcList() const;
    virtual bool canShowNewUserFundThemeIcon() const { return false; }
    virtual bool canShowNoviceFundThemeIcon() const { return false; }
};

}
