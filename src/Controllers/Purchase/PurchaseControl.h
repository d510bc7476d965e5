#pragma once
// Purchases, from the tap to the collected prize.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class PurchaseControl : public Single<PurchaseControl> {
public:
    virtual ~PurchaseControl() = default;
    virtual void reset() {}

    virtual void onLogin(const Value& /*reply*/) {}
    virtual void restorePurchase() {}
    virtual void sendCollectStore(const Value& /*data*/) {}
};

}
