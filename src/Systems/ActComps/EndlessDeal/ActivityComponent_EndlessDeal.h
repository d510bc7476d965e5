#pragma once
// The endless deals.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_EndlessDeal : public ActivityComponent, public Single<ActivityComponent_EndlessDeal> {
public:
    Value getEndlessPromotionData() const { return {}; }  ///< the record, with its "store_list"
    Value getEndlessSalesData() const { return {}; }
};

}
