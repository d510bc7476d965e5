/*
 * Decides whether the deal and the free coins can be offered and opens their popups. Both are read
 * from StoreControl at each call; the only state here is the day of the last automatic deal. A
 * deal that cannot be shown still runs its callback, so a chain that waits for it goes on.
 */
#include "src/Hosts/Promotion/PromotionControl.h"

#include "src/Common/ServerClock.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

const Value& lowestFreeOffer() { return StoreControl::getInstance().getStoreInfo()["lowest_free"]; }

}

bool PromotionControl::isPromotion() const { return StoreControl::getInstance().getStorePromotionInfo().isMap(); }

void PromotionControl::showDealDialog(const Value& options, Once<> closed) {
    if (!isPromotion()) return closed();
    popups().popupDialogDirectly("deal", options, std::move(closed));
}

void PromotionControl::showAutoDisplayDealDialog(Once<> done, const Value& options) {
    const double today = User::getInstance().getLastDayTs();
    // The deal is checked first, so a call without one does not use up the day. The exchange
    // stores today and returns the former day: empty after a reset, which equals no number, so the
    // deal shows; a second call on that day finds it equal and only runs the callback.
    if (!isPromotion() || std::exchange(_dayOfOffer, today) == today) return done();
    popups().addDialogToPopupTail("deal", options, std::move(done));
}

double PromotionControl::getLowestFreeSpinCoins() const { return amount(lowestFreeOffer()["coins"]); }

bool PromotionControl::isLowestFreeSpinCoinsEnable() const {
    // Both must hold: with 5000 coins and a next_ts still 60 seconds ahead, the answer is no.
    return getLowestFreeSpinCoins() > 0 && getTsLeftTime(lowestFreeOffer()["next_ts"]) <= 0;
}

void PromotionControl::showLowestFreeSpinCoinsPop(Once<> closed) {
    popups().popupDialogDirectly("lowest_free_coins", Value::map({{"delay", 0.5}}), std::move(closed));
}

void PromotionControl::onCollectLowestFreeCoins(const Value& reply) {
    StoreControl::getInstance().updatePurchaseItems(reply["store_info"]);
}

}
