#pragma once
// The activities that are linked to Around the World.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_ATW : public ActivityComponent, public Single<ActivityComponent_ATW> {
public:
    bool isAtwBoostDayAvailable() const;
    std::optional<int> getAtwBoostDayThemeTipType(double bet) const;  ///< 0: no tip; negative: a delayed one
};

}
