#pragma once
// What the player sees while a purchase is under way. The store answers.

#include "src/Common/Hook.h"
#include "src/Event/EventGroup.h"

namespace ravo {

namespace EVENTNAMES {
EVENTS(PURCHASE, RECEIPT_LEAVES)  // {coupon_id}
}

enum class PurchaseEnd {
    Verified,
    Cancelled,
    Failed,    ///< at the store: nothing was paid
    Rejected,  ///< by the server
    Kept,      ///< paid, and not verified yet
};

class PurchaseNotice : public Hook<PurchaseNotice> {
public:
    virtual void onPurchaseStarted() {}  ///< any purchase, wherever it is made
    /// Kind 1: a notice blocks the screen while the purchase is under way; 2: it ends, and says how.
    virtual void showBuyFailedDialog(int /*kind*/, PurchaseEnd /*how*/ = PurchaseEnd::Verified) {}
};

inline PurchaseNotice& purchaseNotice() { return PurchaseNotice::current(); }

}
