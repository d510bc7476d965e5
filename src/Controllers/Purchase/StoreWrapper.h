#pragma once
// The store of this build, over the device's Billing. The builds differ only in a row of data.

#include "engine/platform/Services.h"
#include "src/Controllers/Purchase/PurchaseControl.h"

namespace ravo {

class StoreWrapper : public Tracked {
public:
    struct Build;
    explicit StoreWrapper(std::function<void(const Payment&)> report);
    std::string_view verifyCommand() const;

    void buy(const std::string& productId);
    void reportUnfinished();
    /// The server has settled the order: the store no longer reports it. Without an id, the one reported last.
    /// Returns its id, or its product where the store gives none; empty when it was not reported.
    std::string finish(std::string_view orderId);
    void leaveOpen(std::string_view orderId);  ///< no answer of the server is about it: the store reports it again
    std::string priceText(const std::string& sku) const;  ///< empty when the store names none

    // The two Windows stores work with a token from the game server.
    void onLogin();
    void onTokenReply(std::string_view cmd, const Value& reply);

private:
    void onPaid(const Billing::Purchase& purchase);

    const Build& _build;
    std::function<void(const Payment&)> _report;
    std::vector<Billing::Purchase> _reported;  // and not finished; the latest last
};

}
