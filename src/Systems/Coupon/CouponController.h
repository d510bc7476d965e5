#pragma once
// The player's coupons, by kind: "store", "multi_store", "piggy", "emerald".

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string_view>

namespace ravo {

class CouponController : public Single<CouponController> {
public:
    virtual ~CouponController() = default;
    virtual void reset() {}

    /// Options: {ctype}.
    virtual bool isCouponExist(std::string_view /*kind*/, const Value& /*options*/ = {}) const { return false; }
    virtual Value getCouponCidByType(std::string_view /*kind*/, const Value& /*type*/) const { return {}; }
    virtual bool isCouponAvailable(std::string_view /*kind*/, const Value& /*id*/) const { return false; }
    /// Options: {ctype, from}.
    virtual void activateCoupon(std::string_view /*kind*/, const Value& /*options*/ = {}) {}
    virtual double getCouponPercent(std::string_view /*kind*/) const { return 0; }
    virtual Value getDiscountStoreCouponMaxData() const { return {}; }
    virtual bool isInboxDiscountAvailable() const { return false; }
    virtual Value getCouponList() const { return {}; }
    virtual void showActiveDialogs(std::string_view /*kind*/, std::string_view /*key*/, const Value& /*activityId*/) {}
    virtual void updateStoreInfo(const Value& /*store_info*/) {}
    virtual void finishPurchase() {}
};

}
