/*
 * Shows one store offer, the deal or the money bank, and starts its purchase. loadControls sets up
 * what stays for the dialog's life: the button, the events, the record data, the timer or mark,
 * and the promotion's look. refresh then fills in what can change and runs again whenever the
 * store's list or the sales change. The offer is never kept: offer() fetches the store's record
 * for each use, so texts and purchase follow the latest data. onClosing takes back the record data
 * set at the start.
 */
#include "src/Hosts/Store/OfferDialog.h"

#include "engine/scene/Button.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "src/Common/Fonts.h"
#include "src/Common/PageIds.h"
#include "src/Common/Prices.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/Lobby/ActivityMarks.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Activity/ActivityConfigEntry.h"
#include "src/Hosts/Activity/Poster.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/ActivityCenter/ActivityFacts.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/Coupon/CouponController.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/UI/CountDown.h"

#include <algorithm>

namespace ravo {

namespace {

/// The activity whose deal the type names, else the offer of a first purchase or the promotion that runs; null for the
/// plain deal.
const ActivityConfigEntry* promotionOfDeal(std::string_view type, bool isFirstPurchase) {
    // The first activity in the lobby's list whose dialog has this name wins, ahead of the first
    // purchase offer.
    for (const ScheduledActivity& each : activityCenter().lists().lobbyDisplayList)
        if (!each.name.empty() && activityLobby().getActivityPromotionDialog(each.name) == type)
            return ActivityCenterControl::getEntry(each.name);
    if (isFirstPurchase) return ActivityCenterControl::getEntry("promotion_display");
    return ActivityCenterControl::getEntry(activityLobby().getActivityPromotionName());
}

LanguageText promotionBonusText(const ActivityConfigEntry& promotion, double percent, bool isPortrait) {
    const Value config = activityLobby().getActivityPromotionConfig(promotion.name);
    // Either spelling of the key turns the factor on. The flag chooses both the number's format
    // and the sentence around it, so the two must use the same value.
    const bool showMul = config.has("show_mul") || config.has("showMul");
    const std::string bonus = promotion.ratio_handler ? promotion.ratio_handler(percent, showMul, isPortrait)
                                                      : getMulByPercent(percent, showMul);
    return {showMul ? "STORE.sale_factor" : "STORE.sale_percent", {bonus}};
}

/// `percent`: how much a special offer adds to the bank.
LanguageText moneyBankText(double percent) {
    // A coupon goes before the bank's own bonus: with a coupon of 20 and a percent of 50, the text
    // speaks of the coupon alone. Without a coupon, a percent of 0 gives the plain description,
    // and a higher one is shown as a factor or a percentage.
    const double coupon = CouponController::getInstance().getCouponPercent("piggy");
    if (coupon > 0 && activityCenter().canShowPart("moneybank", "showCouponMul"))
        return {"STORE.bank_coupon", {getMulByPercent(coupon)}};
    if (coupon > 0) return {"COUPONS.active", {coupon}};
    if (percent <= 0) return {"STORE.bank_desc"};
    const bool showMul = activityCenter().canShowPart("moneybank", "showMul");
    return {showMul ? "STORE.bank_factor" : "STORE.sale_percent", {getMulByPercent(percent, showMul)}};
}

}

OfferDialog::OfferDialog(Kind kind, const Value& options)
    : CreatorNode(kind == Kind::Deal ? "store/ui/deal" : "store/ui/money_bank"), _kind(kind), _options(options) {}

Value OfferDialog::offer() const {
    const StoreControl& store = StoreControl::getInstance();
    return _kind == Kind::Deal ? store.getStorePromotionInfo() : store.getPiggyPurchaseData();
}

void OfferDialog::loadControls() {
    onTap("root.btn_price", [this] { buy(); });
    // Both events lead to the same refresh, since either can change the price, the coins or the
    // bonus on show.
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST, [this] { refresh(); }, this);
    EventCenter::getInstance().registerObjectEvent(
        EVENTNAMES::PURCHASE::SALES_CHANGED, [this] { refresh(); }, this);
    RecordControl::getInstance().setRecordFpidData(_kind == Kind::Deal ? PID::deal : PID::moneybank);
    RecordControl::getInstance().setRecordFpageData(
        Value::map({{"from", _options["from"]}, {"from_supply", _options["from_supply"]}}));
    if (_kind == Kind::Deal)
        configCountDownLabel(
            &at("root.timer.label"), [end = offer()["end_ts"]] { return getTsLeftTime(end); }, [this] { hide(); });
    else
        addActivityMark(root(), {.place = "moneybank",
                                 .parts = {"special_offer", "booster"},
                                 .says = ActivityMark::Says::TitleAndTime,
                                 .position = at("root.picture").position() - Vec2{0, 150},
                                 .scale = 1.5f});
    // Must come before refresh, which words the deal's bonus by _promotion. For the money bank the
    // pointer stays null and the usual picture remains.
    if (_kind == Kind::Deal) _promotion = promotionOfDeal(_options["type"].text(), offer().has("offer"));
    if (_promotion) showPromotion();
    refresh();
}

void OfferDialog::showPromotion() {
    constexpr float kMotifSide = 330;
    Node& picture = at("root.picture");
    // The hidden picture still serves as the anchor: the motif takes its position.
    picture.setVisible(false);
    root()->addChild(poster::makeMotif(_promotion->look, kMotifSide))->setPosition(picture.position());
    setText("root.title.label", {.string_base = poster::inCapitals(_promotion->title())});
}

void OfferDialog::refresh() {
    const Value record = offer();
    // When the offer has gone, the button is hidden and the other controls keep their last values,
    // as the rest needs a record.
    at("root.btn_price").setVisible(record.isMap());
    if (!record.isMap()) return;
    // An item that is already paid for cannot be bought again from here, though its price stays
    // visible.
    at<Button>("root.btn_price").setEnabled(!PurchaseControl::getInstance().isPaidFor(record["item_id"].asInt()));
    const double coins = record["coins"].asNumber();
    at<Label>("root.offer.coins.label").setText(COIN_PARSER(coins));
    setText("root.offer.vip", {"STORE.vip_points", {COIN_PARSER(record["vip_point"].asNumber())}}, 380);
    at<Label>("root.btn_price.label")
        .setText(PurchaseControl::getInstance().getLocalizationPriceNew(record["price"].asNumber()));
    if (_kind == Kind::Deal) {
        setText("root.offer.desc", _promotion
                                       ? promotionBonusText(*_promotion, record["percent"].asNumber(), isPortrait)
                                       : LanguageText{"STORE.deal_desc", {record["percent"].asText() + "%"}});
        setText("root.offer.was", {"STORE.deal_was", {convertPriceNew(record["original_price"].asNumber())}}, 380);
    } else {
        setText("root.offer.desc", moneyBankText(record["percent"].asNumber()));
        at("root.bag").setVisible(activityFacts().hasMoneyBankBag());
        // At least 1, so that a missing or zero max_coins does not lead to a division by zero.
        // With 300 coins of 1200 the bar stands at 25; from 1200 on the label says that the bank
        // is full.
        const double most = std::max(1.0, record["max_coins"].asNumber());
        at<ProgressBar>("root.offer.fill.bar").setPercentage(static_cast<float>(100 * coins / most));
        setText("root.offer.fill.label", coins >= most ? LanguageText{"STORE.bank_full"}
                                                       : LanguageText{"STORE.bank_holds", {COIN_PARSER(most)}});
    }
}

void OfferDialog::buy() {
    // The store may call this after the dialog has gone, so it holds a handle and checks it
    // instead of keeping a bare pointer.
    const auto close = [self = Handle<OfferDialog>(this)] {
        if (self) self->hide();
    };
    StoreControl::getInstance().startPurchase(offer()["item_id"].asInt(), close, _options["from"].asText());
}

void OfferDialog::onClosing() {
    // The record data is cleared before the event is pushed; the other way round, data that a
    // listener puts back at once would be wiped.
    RecordControl::getInstance().setRecordFpidData({});
    RecordControl::getInstance().setRecordFpageData({});
    EventCenter::getInstance().pushEvent(EVENTNAMES::STORE::RECOVER_RECORTD_DATA);
    CreatorNode::onClosing();
}

}
