#pragma once
// The paid check-ins.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_HourPromotion : public ActivityComponent, public Single<ActivityComponent_HourPromotion> {
public:
    void addAdvertiseNotConfigButShowHourPromotion(const std::function<bool(int id)>& isPresent, std::vector<int>& ids)
        const;  ///< appends the ids of cards that outlast their schedule
};

}
