#include "src/Systems/DailyBonus/Slot/SocBoosterSaleDialog.h"

#include "engine/scene/Action.h"
#include "src/Common/Music.h"
#include "src/Common/PageIds.h"
#include "src/Common/Prices.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/Popups/PlainPrize.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/DailyBonus/Slot/DailySlotController.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/libUI.h"

namespace ravo {

SocBoosterSaleDialog::SocBoosterSaleDialog(const Value& data)
    : LandscapeDialog("wheel_loading/ui/soc_booster_sale"), _data(data), _offer(dailySlot().getBoosterSale()) {}

void SocBoosterSaleDialog::loadControls() {
    constexpr int kUsualDays = 2;
    at<Label>("root.label_days").setText(std::to_string(_offer["time"].asInt(kUsualDays)));
    setText("root.btn_buy.label_price", {"COMMON_BUTTON.only_x", {convertPriceNew(_offer["price"].asNumber())}}, 310);
    plainPrize::drawAmounts(at("root.brings"), _offer, {.maxWidth = 380, .icon = 44, .align = Align::Center});
    onTap("root.btn_buy", [this] { buy(); });
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::FREE_BONUS::HIDE_BOOSTER_SALE, "SocBoosterSaleDialog", [this] { hide(); }, this);
}

void SocBoosterSaleDialog::show(double delay) {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"pid", PID::soc_booster_sale}}));
    turnToLandscape();
    showActions();
    const auto appear = [this] {
        setVisible(true);
        popWin_4(root(), {.duration = 0.36f});
        showMask2(false, 0.2, _wasUpright ? 255 : 204);
    };
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call(appear)));
}

void SocBoosterSaleDialog::onClosing() {
    dailySlot().setSocBoosterPurchaseFlag(false);
    turnBack();
    dailySlot().showLoadingWheelDialog(_data, takeCallback());
}

void SocBoosterSaleDialog::buy() {
    constexpr const char* kSource = "soc_booster_sale";
    const int64_t item = _offer["item_id"].asInt();
    const std::string product = getProductId(item);
    if (product.empty()) return;
    playMusic("game2");
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map({{"pid", PID::store}, {"bid", BID::store_buy_booster}, {"itemid", product}, {"msg", kSource}}));
    const auto bought = [self = Handle<SocBoosterSaleDialog>(this)] {
        if (self && !self->isHiding()) self->onBought();
    };
    StoreControl::getInstance().startPurchase(item, bought, kSource);
}

/// The purchase's last popup closes the sale by an event. Where none comes, it closes once nothing lies over it.
void SocBoosterSaleDialog::onBought() {
    constexpr float kLook = 0.25f, kPatience = 5;
    dailySlot().setSocBoosterPurchaseFlag(true);
    setButtonTouchable(at("root.btn_buy"), false);
    setButtonTouchable(at("root.btn_close"), false);
    const auto look = [this] {
        _uncoveredFor = isCovered() ? 0 : _uncoveredFor + kLook;
        if (_uncoveredFor >= kPatience) hide();
    };
    run(action::forever(action::sequence(action::wait(kLook), action::call(look))));
}

bool SocBoosterSaleDialog::isCovered() const {
    const Node* topDialog = nullptr;
    for (const auto& sibling : parent()->children())
        if (dynamic_cast<const Dialog*>(sibling.get())) topDialog = sibling.get();
    return topDialog != this;
}

}
