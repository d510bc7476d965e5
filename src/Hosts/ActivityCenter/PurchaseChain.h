#pragma once
// What follows a purchase: its prize, and then, one after the other, the popups of the activities that it has touched.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <deque>
#include <memory>

namespace ravo {

class PurchaseChain : public Single<PurchaseChain> {
public:
    void load();  ///< each collected purchase starts a walk, when the one before it is through
    void reset();

    void onCollectStore(const Value& data);  ///< hands the reply to the components, and shows its prize
    /// Notes the popups that the reply asks for in the centre's `rets`, and walks through all that are noted there.
    void handleCollectStorePrize(const Value& data, Once<> callback = {});

private:
    struct Walk;
    void walkOn(const std::shared_ptr<Walk>& walk);
    void onPrizeCollected(const Value& prize);
    void walkNextPurchase();

    std::weak_ptr<Walk> _walk;  // lives while a popup holds its continuation
    std::deque<Value> _waiting;
};

inline PurchaseChain& purchaseChain() { return PurchaseChain::getInstance(); }

}
