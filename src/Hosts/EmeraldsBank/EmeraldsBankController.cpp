#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"

#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBank.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

const Value& emeraldBankRecord() { return StoreControl::getInstance().getStoreInfo()["emerald_bank"]; }

}

void EmeraldsBankController::showEmeraldsBankDialog(const Value& opening) {
    auto* open = dynamic_cast<EmeraldsBankDialog*>(popups().getDialog("emeralds_dialog"));
    if (open && !open->isBought())
        open->enterState(opening);
    else
        popups().popupDialogDirectly("emeralds_dialog", opening);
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

void EmeraldsBankController::openBank(const Value& purchase) {
    PurchaseControl::getInstance().sendCollectStore(
        Value::map({{"type", "emerald_bank"}, {"collect_type", 0}, {"p_identify", purchase["p_identify"]}}));
    StoreControl::getInstance().giveVipPoints(purchase);
}

}
