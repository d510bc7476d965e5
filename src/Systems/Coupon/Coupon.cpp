/*
 * Hooks coupons into three hosts at load: status_sync replies go to the controller, while the
 * popup and the inbox get their content from fillCouponPage and couponInboxLines.
 */
#include "src/Systems/Coupon/Coupon.h"

#include "src/Systems/Coupon/CouponController.h"
#include "src/Systems/Coupon/CouponPage.h"
#include "src/Systems/Gift/Inbox.h"
#include "src/Systems/SystemController.h"

namespace ravo {

void loadCoupon() {
    systems().addRoutes({{"status_sync", reply(&CouponController::updateStoreInfo)}});  // a coupon that was won
    addPlainPopup({.key = "coupon_discount_active",
                   .look = ActivityLook{"PLAIN_POPUP.title_coupons", "green", "rays", "coupon"},
                   .fill = fillCouponPage});
    inbox().addSource({.lines = couponInboxLines});
}

}
