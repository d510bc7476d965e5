#pragma once

#include "src/Hosts/ActivityCenter/PlainPopupRow.h"

namespace ravo {

/// A plain popup's page: the coupons that the player holds of its activity, or of its data's `activity_id`.
void fillCouponPage(PlainPage& page);
/// The same for an activity whose card can only say REDEEM: it goes with the last coupon.
void fillOnlyCoupons(PlainPage& page);

/// A line for each coupon that he holds. Those that he has won belong to no activity, and show nowhere else.
std::vector<PlainLine> couponInboxLines();

}
