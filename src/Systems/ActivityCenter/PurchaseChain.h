#pragma once
// What follows a purchase: its prize, and the popups of the activities that it has touched.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class PurchaseChain : public Single<PurchaseChain> {
public:
    void onCollectStore(const Value& data);  ///< hands the reply to the components, and shows its prize
};

inline PurchaseChain& purchaseChain() { return PurchaseChain::getInstance(); }

}
