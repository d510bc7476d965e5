#pragma once
// What shows during a purchase, and after it.

#include "src/UI/CreatorNode.h"

namespace ravo {

/// The popup "purchase_wait". Only StoreControl closes it.
class PurchaseWaitDialog : public CreatorNode {
public:
    PurchaseWaitDialog() : CreatorNode("store/ui/purchase_wait") {}
};

/// The popup "purchase_result", over the verified purchase's record.
class PurchaseResultDialog : public CreatorNode {
public:
    explicit PurchaseResultDialog(const Value& purchase);
    void loadControls() override;
    void onBackKey() override { collect(); }

private:
    void collect();
    Value _purchase;
};

}
