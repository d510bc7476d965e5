/*
 * Shows the emeralds bank in one of two states, both drawn by refresh() from _opening. While it is
 * for sale, the amount and price come from EmeraldsBankController; once bought, the amount comes
 * from the purchase and the open button replaces the buy button. enterState() turns an open dialog
 * from the one into the other. In the bought state every way out by button or back key leads
 * through takeEmeralds(), which pays once and then hides the dialog.
 */
#include "src/Hosts/EmeraldsBank/EmeraldsBank.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Action.h"
#include "engine/scene/Button.h"
#include "src/Common/Fonts.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/EmeraldsBank/EmeraldsBankController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "src/UI/libUI.h"

#include <algorithm>

namespace ravo {

EmeraldsBankDialog::EmeraldsBankDialog(const Value& opening)
    : CreatorNode("emeralds_bank/ui/emeralds_dialog"), _opening(opening) {}

void EmeraldsBankDialog::loadControls() {
    addTouchEvent(node().item("root.title_node.node_buy.buy_btn"),
                  [] { EmeraldsBankController::getInstance().buyBank(); });
    addTouchEvent(node().item("root.btn_node.info_btn"), [] { popups().popupDialogDirectly("emeralds_info_dialog"); });
    addTouchEvent(node().item("root.btn_node.close_btn"), [this] { leave(); });
    addTouchEvent(node().item("root.open_btn"), [this] { takeEmeralds(); });
    // The price, the coupon and whether the bank can be bought may change while the dialog is
    // open, so both events redraw it.
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST, [this] { refresh(); }, this);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::PURCHASE::SALES_CHANGED, [this] { refresh(); }, this);
    refresh();
}

void EmeraldsBankDialog::enterState(const Value& opening) {
    _opening = opening;
    refresh();
}

void EmeraldsBankDialog::refresh() {
    const bool bought = isBought();
    setMark("holdsPopups", bought);
    // Left empty once bought: the price and VIP points then read as nothing, in a part that is
    // hidden anyway.
    const Value bank = bought ? Value() : EmeraldsBankController::getInstance().getBankData();
    // Of this purchase, "buy_coins" counts emeralds.
    const double emeralds = (bought ? _opening["purchase_data"]["buy_coins"] : bank["emeralds"]).asNumber();
    if (!root()) return;
    libUI::setNodeVisible(root()->item("title_node.node_buy"), !bought);
    libUI::setNodeVisible(root()->item("open_btn"), bought);
    // Disabled while the bank is already paid for, so that it can't be bought twice.
    if (auto* buy = root()->item<Button>("title_node.node_buy.buy_btn"))
        buy->setEnabled(EmeraldsBankController::getInstance().isForSale());
    if (auto* amount = root()->item<Label>("title_node.node_num.label")) {
        // A negative amount shows as 0.
        amount->setText(COIN_PARSER(std::max(0.0, emeralds)));
        libUI::adjustLabelByWidth(amount, 270);
    }
    setText("root.title_node.node_buy.vip", {"STORE.vip_points", {COIN_PARSER(bank["vip_point"].asNumber())}}, 400);
    const double coupon = CouponController::getInstance().getCouponPercent("chips_bank");
    libUI::setNodeVisible(root()->item("title_node.node_buy.coupon"), coupon > 0);
    setText("root.title_node.node_buy.coupon.label", {"COUPONS.active", {coupon}});
    const std::string price = bank["price"].asText();
    // Without a price the button shows its plain label instead; exactly one of the two is visible.
    libUI::setNodeVisible(root()->item("title_node.node_buy.buy_btn.label"), price.empty());
    libUI::setNodeVisible(root()->item("title_node.node_buy.buy_btn.price"), !price.empty());
    if (auto* label = root()->item<Label>("title_node.node_buy.buy_btn.price")) {
        label->setText(price);
        libUI::adjustLabelByWidth(label, 320);
    }
}

void EmeraldsBankDialog::takeEmeralds() {
    constexpr float kLongestFlight = 2;
    // _taken is set by the first call, so another tap or the back key during the flight starts
    // nothing new.
    if (isHiding() || std::exchange(_taken, true)) return;
    const float wait = EmeraldsBankController::getInstance().takeEmeralds(node().item("root.open_btn"));
    // The dialog closes when the flight ends, but after 2 seconds at the latest: a flight of 1.2
    // closes it at 1.2, one of 3.5 at 2. With nothing left to take the wait is 0.
    run(action::sequence(action::wait(std::min(wait, kLongestFlight)), action::call([this] { hide(); })));
}

// Serves the close button and the back key. A bought bank is emptied first, and takeEmeralds()
// hides the dialog itself.
void EmeraldsBankDialog::leave() {
    if (isBought())
        takeEmeralds();
    else
        hide();
}

EmeraldsInfoDialog::EmeraldsInfoDialog() : CreatorNode("emeralds_bank/ui/emeralds_info_dialog") {}

// Opened from the bank's info button; it changes nothing there.
void EmeraldsInfoDialog::loadControls() {
    addTouchEvent(node().item("root.close_btn"), [this] { hide(); });
}

}
