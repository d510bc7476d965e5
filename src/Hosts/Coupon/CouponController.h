#pragma once
// The player's coupons, by kind: "store", "multi_store" and "store_stamp" for coin packs, "emerald" for chip packs,
// "piggy" for the money bank, "chips_bank" for the emerald bank. A coupon is {cid, type, ratio, end_ts, activity_id}.
//
// One of them can be active: the store then shows its goods with the bonus, and the next receipt names the coupon.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Event/EventGroup.h"

#include <string>
#include <string_view>
#include <vector>

namespace ravo {

namespace EVENTNAMES {
EVENTS(STORE, CLOSED, COUPON_CHANGED)
}

class CouponController : public Single<CouponController> {
public:
    virtual ~CouponController() = default;
    virtual void reset();

    virtual void updateStoreInfo(const Value& store_info);  ///< takes its `coupons`
    virtual Value getCouponList() const { return _coupons; }
    std::vector<Value> usableCoupons(std::string_view kind) const;  ///< without those that an open order uses up

    /// Options: {ctype}; without one any coupon of the kind will do.
    virtual bool isCouponExist(std::string_view kind, const Value& options = {}) const;
    virtual Value getCouponCidByType(std::string_view kind, const Value& type) const;  ///< none when it is not held
    virtual bool isCouponAvailable(std::string_view kind, const Value& id) const;
    virtual double getCouponPercent(std::string_view kind) const;  ///< of the active coupon, when it is of that kind
    /// Price cuts: coupons of the kind "store_discount".
    virtual Value getDiscountStoreCouponMaxData() const;
    virtual bool isInboxDiscountAvailable() const { return isCouponExist("store_discount"); }

    /// Opens the store or the bank with the coupon applied; nothing when none is held. Options: {ctype, from}.
    virtual void activateCoupon(std::string_view kind, const Value& options = {});
    /// Opens the popup `key`, which lists an activity's coupons.
    virtual void showActiveDialogs(std::string_view kind, std::string_view key, const Value& activityId);

    // For the store.
    Value withBonus(Value store_info) const;  ///< its goods as the active coupon makes them
    const Value& getActiveCouponId() const { return _activeId; }
    /// The active one, when it raises that item of the store; else none.
    Value couponFor(int64_t storeId, const Value& store_info) const;
    virtual void finishPurchase(const Value& usedCoupon);  ///< a receipt has left: that coupon is not active any more
    void onSalesChanged();                                 ///< an order has used one up, or given it back
    void onStoreOpened();
    void onStoreClosed();

private:
    Value find(std::string_view kind, std::string_view field, const Value& wanted) const;

    Value _coupons;
    std::string _activeKind;
    Value _activeId;
};

}
