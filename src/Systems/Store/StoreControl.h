#pragma once
// The coin and chip store, the money bank, boosters and running promotions.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string_view>

namespace ravo {

class StoreControl : public Single<StoreControl> {
public:
    virtual ~StoreControl() = default;
    virtual void reset() {}

    // --- Dialogs
    /// Options: {is_coins, is_chips, is_hotdeals, delay, from, from_supply, page_index}.
    virtual void showStoreDialog(const Value& /*options*/ = {}, Once<> closed = {}) { closed(); }
    /// The money bank; with a purchase, its result.
    virtual void showPiggyDialog(std::string_view /*source*/, const Value& /*purchase*/ = {}) {}
    virtual void showBuyChipPop(const Value& /*options*/) {}  ///< options: {from, need_chips}
    /// Kind 1: the purchase is under way; 2: it has ended.
    virtual void showBuyFailedDialog(int /*kind*/) {}

    // --- The result of a verified purchase
    virtual void showFinishBuyDialog(const Value& /*purchase*/) {}
    virtual void showFinishBuyBoosterDialog(const Value& /*purchase*/) {}
    virtual void showFinishBuyZorlexFerrisDialog(const Value& /*purchase*/) {}
    virtual void showFinishBuyZorlexMatrixDialog(const Value& /*purchase*/) {}
    virtual void showChristmasDeliveryFinishbuyDialog(const Value& /*purchase*/) {}
    virtual void showPickOnePromotionFinishbuyDialog(const Value& /*purchase*/) {}
    /// State 1: the spin-up is offered; 2: it was bought.
    virtual void showSpinupDialog(const Value& /*purchase*/, int /*state*/) {}

    // --- The server's records
    virtual void updatePurchaseItems(const Value& /*store_info*/) {}
    virtual void updateEndlessDeal(const Value& /*status*/) {}
    virtual void setCashbackData(const Value& /*record*/) {}
    virtual void setLuckyCharmsData(const Value& /*record*/) {}
    virtual void setPiggyData(const Value& /*record*/, bool /*isSecond*/ = false) {}
    virtual void setPiggyBagInfoData(const Value& /*record*/, bool /*isMini*/ = false) {}
    virtual void setPiggyActivityData(const Value& /*record*/) {}
    virtual void setPiggyActivityBagInfoData(const Value& /*record*/) {}
    virtual void refreshSpPiggyBankData(const Value& /*record*/, std::string_view /*kind*/) {}

    virtual bool isOfferPromotion() const { return false; }
    virtual double getCashbackLeftTime() const { return 0; }  ///< seconds
    virtual double getLevelBurstLeftTime() const { return 0; }
};

}
