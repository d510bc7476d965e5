/*
 * Gives callers an interface to the deals whose default methods show nothing and report no
 * promotion; a subclass overrides what it supports.
 */
#pragma once
// The store's deals.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

namespace ravo {

class PromotionControl : public Single<PromotionControl> {
public:
    virtual ~PromotionControl() = default;
    virtual void reset() {}

    virtual bool isPromotion() const { return false; }
    virtual void showDealDialog(const Value& /*options*/ = {}) {}  ///< options: {type, delay, from}
    // Runs done at once, as no dialog opens, so a caller that waits for it can go on.
    virtual void showAutoDisplayDealDialog(Once<> done, const Value& /*options*/ = {}) { done(); }
    virtual void resetPromotionLeftTime(bool /*isLogin*/) {}
    virtual void setPickBonusData(const Value& /*record*/) {}
};

}
