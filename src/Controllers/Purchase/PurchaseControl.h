#pragma once
// Every purchase for money passes here: the store's billing takes the payment, the game server verifies the receipt,
// and only then the player model shows the result. Nothing is granted here.
//
//   PurchaseControl::getInstance().buy({.storeId = offer["item_id"].asInt(), .buyTag = ACTIVITY_CENTER_PURCHASE});

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/scene/Node.h"
#include "src/Event/EventGroup.h"
#include "src/Network/Requests.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace ravo {

class StoreWrapper;

namespace EVENTNAMES {
EVENTS(PURCHASE, SALES_CHANGED)  // see PurchaseControl::isPaidFor
}

// Who sold it: the "pay_tag" of a receipt.
inline constexpr const char* ACTIVITY_CENTER_PURCHASE = "activity_center";
inline constexpr const char* TAG_BUY_BLAST = "blast";
inline constexpr const char* TAG_BUY_WHEEL = "wheel";
inline constexpr const char* TAG_BUY_POWER_BAR = "power_bar";

/// Its callbacks run only for a verified purchase, and perhaps long after the dialog that asked is gone.
struct PurchaseOrder {
    int64_t storeId = 0;                           ///< the item; the product id follows from it
    std::function<void()> callback;                ///< after the result has opened
    std::function<void()> buy_no_dialog_callback;  ///< before that
    std::string buyTag;
    std::string whereTag;  ///< where the store was opened
    Value optArgs;         ///< further fields that go to the server with the receipt
};

/// What the store's billing reports: of a purchase that has just ended, or of one that was never finished.
struct Payment {
    enum class Result { Paid, Cancelled, Failed };
    Result result = Result::Paid;
    std::string receipt;  ///< a secret: never logged
    std::string productId;
    std::string orderId;
};

class PurchaseControl : public Single<PurchaseControl>, public Tracked {
public:
    PurchaseControl();
    ~PurchaseControl() override;
    virtual void reset();
    virtual void onLogin(const Value& reply);

    // --- Buying
    void buy(PurchaseOrder order);  ///< takes the place of an earlier order that is not verified yet
    void paymentCallback(const Payment& payment);
    void oncmd(std::string_view cmd, const Value& data);   ///< verify replies and store tokens
    bool isPurchaseState() const { return _isVerifying; }  ///< a receipt is on its way
    void setPurchaseState(bool isVerifying) { _isVerifying = isVerifying; }
    /// Takes the prize of a verified purchase: {type, collect_type, p_identify}.
    virtual void sendCollectStore(const Value& data);
    /// From the payment until the purchase is booked. Offers that can be had once are not for sale meanwhile: the
    /// records that would say so come with the booking. SALES_CHANGED tells of a change.
    bool isPaidFor(int64_t storeId) const;
    /// How many of these coupons such purchases use up, though the server may still list them.
    int64_t spentCoupons(const Value& couponId) const;
    void holdGoods(const Value& purchase);  ///< a login has brought it again, to be collected
    /// Hears the answer to a "collect_store" of that "p_identify", however late it is.
    std::function<void(const Answer&)> onBooked(const Value& identity);

    // --- Purchases that were paid and never verified. Each waits for its buyer: when somebody else plays on this
    // device, his order stays open at the store, which reports it again after each login.
    virtual void restorePurchase();  ///< the store reports them again
    void queryPurchases();
    void recoverPurchase();   ///< sends the last one that was reported before the lobby was there
    void recoverPurchases();  ///< all of them
    std::optional<size_t> checkDisconnectData(std::string_view orderId) const;  ///< its place among those
    void resumeDisconnectData(std::optional<size_t> place);                     ///< finishes it without a receipt

    // --- Chips
    void sendConsumeChips(const Value& data);  ///< {type, the feature's fields}
    void onConsumeChips(const Value& data);
    void setChipsUseUI(NodeHandle node) { _chipsUseUI = node; }  ///< the next reply hides it

    // --- The spin-up
    void downloadSpinUpInfoRes(bool force = false);
    int getCurrentWheelIndex() const;
    void setCurrentWheelIndex(int index);

    /// The store's own text for a price where the build can ask for it and `ignore` is not set; else "$4.99".
    std::string getLocalizationPriceNew(double price, bool ignore = false) const;

private:
    /// Names a purchase by its order, and once that is verified by its "p_identify" alone.
    struct PurchaseName {
        std::string order, identity;
        auto operator<=>(const PurchaseName&) const = default;
    };
    void sendReceipt(const Payment& payment);
    Value newPayPayload(const Payment& payment) const;
    Value itemOf(const Payment& payment) const;  ///< as boughtAs, of its own order
    /// Of its latest `buy`: the item as "storeId", the player as "buyer", and the fields that go to the server with the
    /// receipt.
    Value boughtAs(std::string_view productId) const;
    void keepOrder(const Payment& payment);
    std::string finishOrder(std::string_view orderId);  ///< returns the Payment::orderId of the one that was open
    void releaseGoods(const PurchaseName& purchase);
    void resendUnresumedPurchase();
    void startResendTimer();
    void stopResending();
    void onVerifyReply(const Value& reply);
    void onVerified(const Value& reply);
    void onValidationFailed();
    void onRejected(const Value& reply);
    void dropCallbacks();

    std::unique_ptr<StoreWrapper> _iap;
    PurchaseOrder _order;  // the latest
    bool _isVerifying = false;
    int _resendCount = 0;  // failed validations in a row
    std::vector<Payment> _recoverData;
    std::set<std::string> _verified;         // player and p_identify
    std::map<PurchaseName, Value> _paidFor;  // see itemOf
    NodeHandle _chipsUseUI;
};

/// A price as the store of this build writes it: "4,99 €".
inline std::string convertPriceNew(double dollars) {
    return PurchaseControl::getInstance().getLocalizationPriceNew(dollars);
}

}
