/*
 * Keeps the server's store record and opens the popups of the store, the money bank and purchases.
 * updatePurchaseItems takes in a new record, sets the goods aside without a bonus, lays the
 * coupon's bonus over them and then tells the listeners, who read the result through the getters.
 * A verified purchase is held by the collector before its popup opens and is collected when that
 * closes. The notice that a purchase is under way is opened and closed by showBuyFailedDialog,
 * which also says how a purchase ended.
 */
#include "src/Hosts/Store/StoreControl.h"

#include "src/Common/Fonts.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/ActivityCenter/ActivityRecords.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreDialog.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

// A verified purchase has no text: null tells showBuyFailedDialog to close the notices and say
// nothing.
const char* purchaseEndText(PurchaseEnd how) {
    switch (how) {
        case PurchaseEnd::Cancelled:
            return "STORE.cancelled";
        case PurchaseEnd::Failed:
            return "STORE.failed";
        case PurchaseEnd::Rejected:
            return "STORE.rejected";
        case PurchaseEnd::Kept:
            return "STORE.kept";
        case PurchaseEnd::Verified:
            break;
    }
    return nullptr;
}

}

void StoreControl::reset() {
    _info = _endlessDeal = _cashback = _timeLimitedDeal = {};
    _boosterExtras = {};
    _plainGoods = _risingOffer = _selectPack = {};
    CouponController::getInstance().reset();
    _xpBoosterEnd = 0;
    _archerDealAnimation = _hasOfferedSpinup = false;
    purchaseCollector().reset();
}

// ---- Dialogs ----

void StoreControl::showStoreDialog(const Value& options, Once<> closed) {
    // Sales that the store features lead back to it: there is only one.
    if (auto* store = dynamic_cast<StoreDialog*>(popups().getDialog("store"))) {
        store->comeForward(options);
        return closed();
    }
    popups().popupDialogDirectly("store", options, std::move(closed));
}

void StoreControl::showPiggyDialog(std::string_view source, const Value& purchase) {
    if (purchase)
        showFinishBuyDialog(purchase);
    else
        showPiggyOffer(Value::map({{"from", source}}));
}

void StoreControl::showPiggyOffer(const Value& options, Once<> closed) {
    // Without a bank the callback still runs, so whatever waits for the offer to close can go on.
    if (!getPiggyPurchaseData())
        closed();
    else if (options.has("is_tail"))
        popups().addDialogToPopupTail("piggy", options, std::move(closed));
    else
        popups().popupDialogDirectly("piggy", options, std::move(closed));
}

// The caller's options are constant, so the mark for the chips page goes into a copy.
void StoreControl::showBuyChipPop(const Value& options) { showStoreDialog(Value(options).set("is_chips", true)); }

// ---- Buying ----

void StoreControl::startPurchase(int64_t storeId, std::function<void()> onBought, std::string source) {
    Value coupon;
    // The coupon's id is sent only if a coupon fits this very item; otherwise the extra arguments
    // stay empty.
    if (const Value id = CouponController::getInstance().couponFor(storeId, _info)) coupon.set("coupon_id", id);
    PurchaseControl::getInstance().buy(
        {.storeId = storeId, .callback = std::move(onBought), .whereTag = std::move(source), .optArgs = coupon});
}

void StoreControl::onPurchaseStarted() {
    EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::PURCHASE_STARTED, popups().getDialog("store") != nullptr);
}

// Kind 1 opens the waiting notice, any other kind ends it. Take a receipt that is kept and
// verified later: the first call closes the waiting notice and shows the text for Kept, the second
// hides that text and, having none of its own, returns.
void StoreControl::showBuyFailedDialog(int kind, PurchaseEnd how) {
    Dialog* notice = popups().getDialog("purchase_wait");
    // A notice that is already hiding counts as gone, so a new purchase gets a fresh one.
    const bool wasWaiting = notice && !notice->isHiding();
    if (kind == 1) {
        if (!wasWaiting) popups().popupDialogDirectly("purchase_wait");
        return;
    }
    if (wasWaiting) notice->hide();
    // A receipt that is sent again and again is mentioned once, to the player who waited for it.
    if (how == PurchaseEnd::Kept && !wasWaiting) return;
    // The handle may outlast the notice, so the cast is checked. This comes after the return for a
    // repeated Kept, which leaves the first notice standing.
    if (auto* outdated = dynamic_cast<Dialog*>(_keptNotice.get())) outdated->hide();
    const char* text = purchaseEndText(how);
    if (!text) return;
    Dialog* note = CommonPopController::getInstance().showCommonSmallPop1(
        {.title = {"COMMON_POP.title_please_note"}, .content = {text}});
    if (how == PurchaseEnd::Kept) _keptNotice = note;
}

void StoreControl::showFinishBuyDialog(const Value& purchase) {
    // Held before the popup opens, so the collector knows of the purchase while the player looks
    // at it. The callback has its own copy of the record, as it runs after this method has
    // returned.
    purchaseCollector().hold(purchase);
    popups().popupDialogDirectly("purchase_result", purchase, [purchase] { purchaseCollector().collect(purchase); });
}

void StoreControl::showSpinupDialog(const Value& purchase, int state) {
    constexpr int kOffered = 1;
    // The index must be stored before the popup opens, because makeTurningWheel reads it to choose
    // the wedge. An offer leaves it alone, so that showWheel can light the wedge where the wheel
    // last stopped.
    if (state == kOffered)
        _hasOfferedSpinup = true;
    else
        PurchaseControl::getInstance().setCurrentWheelIndex(smallNumber(purchase["spinup"]["win_idx"]));
    purchaseCollector().hold(purchase);
    popups().popupDialogDirectly(state == kOffered ? "spinup_offer" : "spinup_result", purchase,
                                 [purchase] { purchaseCollector().collect(purchase); });
}

// ---- The server's records ----

void StoreControl::updatePurchaseItems(const Value& store_info) {
    // A reply without a proper record changes nothing: the former goods and sales stay.
    if (!store_info.isMap()) return;
    // Read before the record is replaced and compared at the end, so the publicity is refreshed
    // only when the sale changes: from 50 to 100 percent, but not from 50 to 50.
    const double salePercent = getActivityCPromotionRatio();
    _info = store_info;
    updateBoosterTypeInfo(store_info);
    setCommonBoosterExtraData(store_info["booster_extra"]);
    // Emptied first, so that goods which the new record no longer has do not come back through
    // showGoodsWithCoupon.
    _plainGoods = {};
    takeFields(store_info, _plainGoods, {"coin_items", "chip_items", "piggy_bank", "emerald_bank"});
    keepBlocks(store_info, {{"rising_offer_info", _risingOffer},
                            {"build_your_offer_status", _selectPack},
                            {"time_limited_deal_info", _timeLimitedDeal}});
    // The coupons get the new record before their bonus is asked for, and the events come last, so
    // that listeners find the final numbers in the getters.
    CouponController::getInstance().updateStoreInfo(store_info);
    showGoodsWithCoupon();
    systems().updateStoreInfo(store_info);
    EventCenter::getInstance().pushEvent(EVENTNAMES::USER::REFRESH_STORE_INFO);
    EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST);
    if (getActivityCPromotionRatio() != salePercent)
        EventCenter::getInstance().pushEvent(EVENTNAMES::ATW_PUBLICITY::REFRESH);
}

double StoreControl::getActivityCPromotionRatio(bool asFactor) const {
    const double percent = _info["activity_promotion"]["percent"].asNumber();
    // Written as a negation so that a value that is not a number ends here too. As a factor, 150
    // percent gives (150 + 100) / 100 = 2.5, with one decimal.
    if (!(percent > 0)) return 0;
    return asFactor ? FONTS::formatDecimal((percent + 100) / 100, 1) : percent;
}

void StoreControl::applyCoupon() {
    showGoodsWithCoupon();
    EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST);
}

// Starts from the goods without a bonus, so a change of coupon replaces the old bonus instead of
// adding to it. If 1000 coins show as 1200 with 20 percent, a coupon of 50 percent makes them 1500
// and not 1800.
void StoreControl::showGoodsWithCoupon() {
    for (const auto& [name, goods] : CouponController::getInstance().withBonus(_plainGoods).fields())
        _info.set(name, goods);
}

// A deal that has run out stays in the record but is no longer returned, so callers need not check
// its end.
Value StoreControl::getStorePromotionInfo() const {
    const Value& deal = _info["promotion"];
    return getTsLeftTime(deal["end_ts"]) > 0 ? deal : Value();
}

bool StoreControl::isFirstPurchase() const { return User::getInstance().isFirstPurchase(); }

void StoreControl::setPiggyData(const Value& record, bool isSecond) {
    if (!record.isMap() || isSecond) return;
    // The bank goes to the plain goods and not straight into the record, where the next change of
    // coupon would overwrite it with the older one.
    _plainGoods.set("piggy_bank", record);
    showGoodsWithCoupon();
}

void StoreControl::setRisingOfferInfoData(const Value& record, bool isWhole) {
    _risingOffer = isWhole ? record : Value::map({{"rising_offer_item", record}});
}

const Value& StoreControl::getRisingOfferInfoData(bool isWhole) const {
    return isWhole ? _risingOffer : _risingOffer["rising_offer_item"];
}

double StoreControl::getTimeLimtedDealEndTime() const {
    return std::max(0.0, getTsLeftTime(static_cast<double>(_timeLimitedDeal["end_ts"].asInt())));
}

void StoreControl::setCashbackData(const Value& record) {
    _cashback = record;
    EventCenter::getInstance().pushEvent(EVENTNAMES::ACTIVITY_THEME::C_UPDATE_CASH_BACK);
}

Value StoreControl::getAvailableRatio() const {
    return _cashback.has("ratio") ? Value::map({{"ratio", _cashback["ratio"]}}) : Value::map();
}

void StoreControl::updateBoosterTime(const Value& prize) {
    const double now = static_cast<double>(getServerTime()) / 1000;
    // Time is added to the later of now and the present end. With 100 seconds left, 600 more make
    // 700; a booster that ended long ago starts from now, so the gap costs nothing. The server's
    // clock is in milliseconds, the end in seconds.
    _xpBoosterEnd = std::max(now, _xpBoosterEnd) + prize["double_xp"].asNumber();
}

void StoreControl::updateBoosterTypeInfo(const Value& reply) {
    const Value& left = reply["booster_type_info"];
    if (!left) return;
    // The server's figures replace the end instead of adding to it, so the same reply can come
    // twice. With 300 seconds of one booster and 900 of the other, 900 count.
    _xpBoosterEnd = static_cast<double>(serverSeconds()) +
                    std::max(left["double_xp_left_time"].asNumber(), left["triple_xp_left_time"].asNumber());
}

double StoreControl::getXpBoosterLeftTime() const { return std::max(0.0, getTsLeftTime(_xpBoosterEnd)); }

double StoreControl::getCashbackLeftTime() const { return std::max(0.0, getTsLeftTime(_cashback["end_ts"])); }

bool StoreControl::displayBooster(int kind) const {
    const bool isBurst = kind == 1;
    const User& user = User::getInstance();
    // Without a digit from the server, -1 matches no level and the tip stays away. With digit 3 it
    // shows at levels 13 and 23 but not at 3, and only while that booster is not running.
    const int64_t digit = user.booster_tips[isBurst ? "level_burst" : "cashback_deluxe"].asInt(-1);
    return (isBurst ? getLevelBurstLeftTime() : getCashbackLeftTime()) <= 0 && user.level > 10 &&
           user.level % 10 == digit;
}

}
