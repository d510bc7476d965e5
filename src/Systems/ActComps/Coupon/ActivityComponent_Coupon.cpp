#include "src/Systems/ActComps/Coupon/ActivityComponent_Coupon.h"

#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::Coupon() { return activity<ActivityComponent_Coupon>(); }

bool ActivityComponent_Coupon::needToShowBeginnerCoupon() const { return false; }

}
