#pragma once

namespace ravo {

/// Registers the reply and the popup of the coupons.
void loadCoupon();

}
