#pragma once
// The activities that hand out coupons.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Coupon : public ActivityComponent, public Single<ActivityComponent_Coupon> {
public:
    bool needToShowBeginnerCoupon() const;
};

}
