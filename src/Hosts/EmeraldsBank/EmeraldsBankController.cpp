#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"

#include "src/Common/Flights.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBank.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

#include <utility>

namespace ravo {

namespace {

const Value& emeraldBankRecord() { return StoreControl::getInstance().getStoreInfo()["emerald_bank"]; }

}

void EmeraldsBankController::showEmeraldsBankDialog(const Value& opening) {
    if (opening.has("purchase_data")) {
        takeEmeralds();  // of an earlier one
        _bought = opening["purchase_data"];
    }
    auto* open = dynamic_cast<EmeraldsBankDialog*>(popups().getDialog("emeralds_dialog"));
    if (open && !open->isBought())
        open->enterState(opening);
    else
        popups().popupDialogDirectly("emeralds_dialog", opening, [this] { takeEmeralds(); });
}

Value EmeraldsBankController::getBankData() const {
    const Value& bank = emeraldBankRecord();
    if (!bank) return {};
    const std::string price = PurchaseControl::getInstance().getLocalizationPriceNew(bank["price"].asNumber());
    return Value::map({{"emeralds", bank["emeralds"]}, {"price", price}});
}

void EmeraldsBankController::buyBank() {
    StoreControl::getInstance().startPurchase(emeraldBankRecord()["item_id"].asInt(), {}, "emerald_bank");
}

float EmeraldsBankController::takeEmeralds(const Node* button) {
    const Value purchase = std::exchange(_bought, {});
    if (!purchase) return 0;
    const double emeralds = amount(purchase["buy_coins"]);  // of this purchase it counts emeralds
    float seconds = 0;
    if (button && emeralds > 0)
        seconds = flyChipsOnButton(button, emeralds, true);
    else
        User::getInstance().addChips(emeralds, true);
    openBank(purchase);
    return seconds;
}

void EmeraldsBankController::openBank(const Value& purchase) {
    PurchaseControl::getInstance().sendCollectStore(
        Value::map({{"type", "emerald_bank"}, {"collect_type", 0}, {"p_identify", purchase["p_identify"]}}));
    StoreControl::getInstance().giveVipPoints(purchase);
}

}
