/*
 * Ties the coupons to the rest of the game: receipts and sales changes reach CouponController as
 * events, its records come with the status_sync reply, and the popup and the inbox get their lines
 * from the coupon page's functions.
 */
#include "src/Hosts/Coupon/Coupon.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Purchase/PurchaseNotice.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Coupon/CouponPage.h"
#include "src/Hosts/Gift/Inbox.h"

namespace ravo {

void loadCoupon() {
    // This runs for receipts without a coupon too; finishPurchase ignores an empty id.
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::PURCHASE::RECEIPT_LEAVES, "CouponController",
        [](const Value& receipt) { CouponController::getInstance().finishPurchase(receipt["coupon_id"]); });
    EventCenter::getInstance().registerEvent(EVENTNAMES::PURCHASE::SALES_CHANGED, "CouponController",
                                             [] { CouponController::getInstance().onSalesChanged(); });
    systems().addRoutes({{"status_sync", reply(&CouponController::updateStoreInfo)}});  // a coupon that was won
    addPlainPopup({.key = "coupon_discount_active",
                   .look = ActivityLook{"PLAIN_POPUP.title_coupons", "green", "rays", "coupon"},
                   .fill = fillCouponPage});
    inbox().addSource({.lines = couponInboxLines});
}

}
