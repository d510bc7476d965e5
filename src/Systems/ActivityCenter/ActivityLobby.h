#pragma once
// The activities in the lobby: ad columns, cards and the footer's list.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class ActivityLobby : public Single<ActivityLobby> {
public:
    void reset() {}

    void setNewUserDisplayActivity() {}
    void slideAdvertise() {}
    void refreshBonusInFooterTag() {}
    void setFooterLoginTag() {}
    std::string getActivityPromotionName() const { return {}; }  ///< empty: no promotion runs
};

inline ActivityLobby& activityLobby() { return ActivityLobby::getInstance(); }

}
