#pragma once
// The game master and his day.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_GameMaster : public ActivityComponent, public Single<ActivityComponent_GameMaster> {
public:
    void setActivityDataGameMaster(const Value& daily_config);
    bool isMasterTheme(int themeId) const;
    virtual double getGameMasterTime(int /*themeId*/) const { return -1; }  ///< seconds left of that slot's deal
};

}
