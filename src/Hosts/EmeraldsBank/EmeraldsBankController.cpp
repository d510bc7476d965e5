/*
 * Sells the emeralds bank and sees that a bought one is paid out once. showEmeraldsBankDialog()
 * puts the purchase in _bought and has the purchase collector hold it; takeEmeralds() empties
 * _bought and collects. The dialog's button and the popup's end callback both call takeEmeralds(),
 * and whichever comes second finds nothing.
 */
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBank.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/PopupController.h"

#include <utility>

namespace ravo {

namespace {

const Value& emeraldBankRecord() { return StoreControl::getInstance().getStoreInfo()["emerald_bank"]; }

}

void EmeraldsBankController::showEmeraldsBankDialog(const Value& opening) {
    if (const Value& purchase = opening["purchase_data"]) {
        // _bought has room for one purchase, so an earlier one is collected before it is
        // overwritten.
        takeEmeralds();                                                                         // of an earlier one
        // A purchase with buy_coins 500 becomes buy_chips 500 and buy_coins 0.
        _bought = Value(purchase).set("buy_chips", purchase["buy_coins"]).set("buy_coins", 0);  // it counts emeralds
        purchaseCollector().hold(_bought);
    }
    auto* open = dynamic_cast<EmeraldsBankDialog*>(popups().getDialog("emeralds_dialog"));
    // An unsold dialog turns into the bought one; a dialog that already shows a purchase is left
    // alone and a new one is popped up.
    if (open && !open->isBought())
        open->enterState(opening);
    else
        popups().popupDialogDirectly("emeralds_dialog", opening, [this] { takeEmeralds(); });
}

Value EmeraldsBankController::getBankData() const {
    const Value& bank = emeraldBankRecord();
    if (!bank) return {};
    const std::string price = PurchaseControl::getInstance().getLocalizationPriceNew(bank["price"].asNumber());
    return Value::map({{"emeralds", bank["emeralds"]}, {"price", price}, {"vip_point", bank["vip_point"]}});
}

bool EmeraldsBankController::isForSale() const {
    return !PurchaseControl::getInstance().isPaidFor(emeraldBankRecord()["item_id"].asInt());
}

void EmeraldsBankController::buyBank() {
    StoreControl::getInstance().startPurchase(emeraldBankRecord()["item_id"].asInt(), {}, "emerald_bank");
}

float EmeraldsBankController::takeEmeralds(const Node* button) {
    const Value purchase = std::exchange(_bought, {});
    return purchase ? purchaseCollector().collect(purchase, button) : 0;
}

}
