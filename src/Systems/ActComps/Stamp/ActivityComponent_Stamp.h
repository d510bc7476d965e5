#pragma once
// The activities that are linked to the stamp album.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Stamp : public ActivityComponent, public Single<ActivityComponent_Stamp> {
public:
    void setActivityDataStamp(const Value& daily_config);
    Value getZorlexFeatureGames() const;  ///< theme ids
};

}
