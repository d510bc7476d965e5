/*
 * Supplies the out-of-coins chain with six offers: free coins, money bank, deal, store, reward
 * video and rewards center. Each is a small function that opens a popup through another controller
 * and hands on `next`, so the chain goes on only when that callback runs. loadOutOfCoins puts
 * these functions, some with a condition, into DialogControl and ties the chain to the event of a
 * held purchase.
 */
#include "src/Hosts/OutOfCoins/OutOfCoins.h"

#include "src/Absent/RewardsCenterController.h"
#include "src/Common/PageIds.h"
#include "src/Common/Reports.h"
#include "src/Common/ServerClock.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Ads/ThemeOffers.h"
#include "src/Hosts/OutOfCoins/DialogControl.h"
#include "src/Hosts/Promotion/PromotionControl.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr double kOfferDelay = 0.5;

Value offerOptions(std::string_view from) { return Value::map({{"delay", kOfferDelay}, {"from", from}}); }

Value storeOfferOptions() {
    // The count is read when an offer is shown, not when it is set up, so from_supply is the
    // current one.
    return offerOptions("out_of_coins").set("from_supply", DialogControl::getInstance().oocCount());
}

void offerFreeCoins(Once<> next) { PromotionControl::getInstance().showLowestFreeSpinCoinsPop(std::move(next)); }

void offerMoneyBank(Once<> next) {
    StoreControl::getInstance().showPiggyOffer(storeOfferOptions().set("is_tail", true), std::move(next));
}

void offerDeal(Once<> next) {
    // OfferDialog compares this type with the promotion dialogs of the listed activities to choose
    // the deal's look.
    const Value options = storeOfferOptions().set("type", "close_store").set("out_of_coins", true);
    PromotionControl::getInstance().showDealDialog(options, std::move(next));
    send_codeInfo(Splunk_Type::RECORD,
                  Value::map({{"pid", PID::deal}, {"level", User::getInstance().level}, {"place", 3}}));
}

void offerStore(Once<> next) {
    StoreControl::getInstance().showStoreDialog(storeOfferOptions().set("is_coins", true), std::move(next));
}

void offerRewardsCenter(Once<> next) {
    RewardsCenterController::getInstance().showRewardsCenterDialog(offerOptions("OOC"), std::move(next));
}

bool canRewardAdShow() {
    // While isNewTestB holds, zero coins rule the video out before the ads are asked; with 500
    // coins the next line decides.
    if (themeOffers().isNewTestB() && adControl().getOOCcoins() == 0) return false;
    return adControl().canShowAds(ADType::REWARDVIDEO) && canDisturbTheme();
}

void offerVideoOutOfCoins(Once<> next) {
    popups().addDialogToPopupTail(themeOffers().isNewTestB() ? "new_ooc_popup" : "ad_login_pop",
                                  Value::map({{"delay", 0.5}, {"adSource", toValue(ADSource::OutOfCoin)}}),
                                  std::move(next));
}

}

void loadOutOfCoins() {
    using enum DialogControl::Offer;
    // Sources are kept by offer, so the order of these calls does not set the order of the popups,
    // and a later source for the same offer replaces the earlier one.
    DialogControl& chain = DialogControl::getInstance();
    chain.setSource(lowest_free, {.show = offerFreeCoins});
    chain.setSource(piggy, {[] { return StoreControl::getInstance().getPiggyPurchaseData().isMap(); }, offerMoneyBank});
    chain.setSource(promotion, {[] { return StoreControl::getInstance().isOfferPromotion(); }, offerDeal});
    chain.setSource(store, {.show = offerStore});
    chain.setSource(show_reward_ad, {canRewardAdShow, offerVideoOutOfCoins});
    chain.setSource(open_rwc, {.show = offerRewardsCenter});
    // PurchaseCollector::hold pushes this event, so the offers still pending are dropped once a
    // purchase waits to be collected.
    EventCenter::getInstance().registerEvent(EVENTNAMES::STORE::PURCHASE_HELD, "DialogControl",
                                             [] { DialogControl::getInstance().stopHandleAction(); });
}

}
