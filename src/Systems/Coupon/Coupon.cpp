#include "src/Systems/Coupon/Coupon.h"

namespace ravo {

void loadCoupon() {}

}
