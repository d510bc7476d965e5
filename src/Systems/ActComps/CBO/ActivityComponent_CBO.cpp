/*
 * Runs the coin booster offers from the server's records to their popups. Store lists bring the
 * chest and common offers, and each record is kept before a popup is queued, because the popups
 * are opened only while a record exists. A finished store purchase leaves its type in the activity
 * center, and the next store list that matches it shows the offer again. Collect replies hand out
 * the reward first and reopen the offer from the reward's callback. The star offers keep their own
 * state in stars and are only fed and reset from here.
 */
#include "src/Systems/ActComps/CBO/ActivityComponent_CBO.h"

#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/ActComps/CBO/BoosterPages.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr std::string_view kChestEntry = "new_cbo";
constexpr std::string_view kBirthdaySkin = "birthday_cbo_single";
// Each id has its own block in the data, such as coin_booster_offer_20403, stored under that id as
// its reward.
constexpr int kChestSkinIds[] = {20403, 22205, 60005, 20027};

// The operations prefer the chest offer's skins in different orders.
std::string_view skinAfterPurchase() {
    return activities::firstPlayable({"coin_booster_offer", "cbo_halloween", "byd_cbo", kBirthdaySkin});
}

std::string_view skinAfterFreePackage() {
    return activities::firstPlayable({"cbo_halloween", "coin_booster_offer", "byd_cbo", kBirthdaySkin});
}

// Unlike the two above, this is never empty: coin_booster_offer is the fallback even when it can't
// play, so the caller needs no check.
std::string_view skinAfterChest() {
    const std::string_view skin = activities::firstPlayable({"cbo_halloween", "byd_cbo", kBirthdaySkin});
    return skin.empty() ? "coin_booster_offer" : skin;
}

// Data with a purchase goes through the purchase collector's queue, so that the purchase is
// collected along with the popup; anything else goes to the front of the popup queue.
void queueBoosterPopup(const CBODialog& dialog, Value data, Once<> callback = {}) {
    if (dialog.tag) data.set("dialog_tag", *dialog.tag);
    if (const Value purchase = data["purchase"])
        purchaseCollector().queueDialog(dialog.popupKey, data, purchase, std::move(callback));
    else
        popups().addDialogToPopupFront(dialog.popupKey, data, std::move(callback));
}

/// The offer again, now that a package is taken.
void queueFinishedPopup(const CBODialog& dialog) { queueBoosterPopup(dialog, Value::map({{"is_finish", true}})); }

void showBoosterOffer(const Value& record, const CBOOpening& opening, const CBODialog& dialog, Once<> callback) {
    if (!record) {
        // Without a record only a login hands the purchase to the store. The callback is dropped,
        // not called, so nobody may count on it to go on.
        if (opening.from_login) StoreControl::getInstance().showFinishBuyDialog(opening.purchase);
        return callback.drop();
    }
    queueBoosterPopup(dialog,
                      Value::map({{"delay", opening.delay},
                                  {"purchase", opening.purchase},
                                  {"is_finish", opening.is_finish},
                                  {"from_login", opening.from_login}}),
                      std::move(callback));
}

/// True once after a collected purchase of that type: for the first store list that tells how far its offer has come.
bool takesPurchaseType(std::string_view type, const Value& record) {
    // A list without an index leaves the remembered type in place, so a later list can still match
    // it.
    if (activityCenter().purchaseType != type || !record.has("index")) return false;
    activityCenter().setPurchaseType();
    return true;
}

}

ActivityComponent& components::CBO() { return activity<ActivityComponent_CBO>(); }

void ActivityComponent_CBO::load() {
    route("dreamy_deals_chest_collect", &ActivityComponent_CBO::onNewCoinBoosterOffer);
    route("dreamy_deals_free_purchase", &ActivityComponent_CBO::CboFreePurchaseCallback);
    route("dreamy_deals_new_chest_collect", &ActivityComponent_CBO::onCBOCommonFinalRewardCollect);
    route("dreamy_deals_new_free_purchase", &ActivityComponent_CBO::onCBOCommonFreeRewardCollect);
    addRoute("collect_cbo_deluxe_star", [this](const Value& reply) { stars.onCollectAtwCboPrize(reply); });
    // The enter sequence waits on next, so both ways must pass it on: at once when no chest waits,
    // or through the popup. The chest is checked when the handler runs, as it may have been
    // collected since the login data came.
    activities::addEnterHandler(kChestEntry, [this](const Value&, Once<> next) {
        if (!_state.chest.chestWaits) return next();
        popups().popupDialogDirectly(kBoosterChestPopup, {}, std::move(next));
    });
    addBoosterPopups();
    stars.load();
}

// The stars live outside _state and need their own reset.
void ActivityComponent_CBO::reset() {
    _state = {};
    stars.reset();
}

// ---- Records ----

void ActivityComponent_CBO::setData(const Value& data, std::string_view from) {
    // Remembered for setStoreInfo, which compares it with the type of each offer.
    if (from == FROM::COLLECT_STORE) activityCenter().setPurchaseType(data["type"].text());
    stars.take(data, from == FROM::LOGIN);
    activityCenter().setActivityDataById(kCommonId, "data", data["coin_booster_offer_new_23011"]);
    for (const int id : kChestSkinIds)
        activityCenter().setActivityDataById(id, "reward", data["coin_booster_offer_" + std::to_string(id)]);
    // Any other value, or none, leaves a chest that already waits untouched.
    if (data["dreamy_deals_chest"].asInt() != 1) return;
    _state.chest.chestWaits = true;
    if (from == FROM::LOGIN) activities::addEnterHandleData(kChestEntry);
    if (from == FROM::COLLECT_STORE) popups().popupDialogInTurn(kBoosterChestPopup);  // bought at the last moment
}

// The common offer can be bought only while the latest list has its entry. The chest offer's flag
// is merely raised here; a list without its record does not lower it.
void ActivityComponent_CBO::setStoreInfo(const Value& store_info) {
    if (const Value& record = store_info["dreamy_deals"]) takeChestOffer(record);
    setBuyCBOCommon(store_info.has("dreamy_deals_pay"));
    if (const Value& record = store_info["dreamy_deals_pay"]) takeCommonOffer(record);
}

void ActivityComponent_CBO::takeChestOffer(const Value& record) {
    keepChestOffer(record);
    setBuyDreamyDeal(true);
    // The record is kept before this point, so even a list that follows no purchase updates the
    // offer. After a purchase the two dreamly deals go before the skins, and if nothing can play,
    // the type is used up without a popup.
    if (!takesPurchaseType("dreamy_deals", record)) return;
    if (activities::canPlay("dreamly_deal_III"))
        popups().addDialogToPopupTail("coin_boost_offer_III", Value::map());
    else if (activities::canPlay("dreamly_deal"))
        popups().addDialogToPopupTail("coin_boost_offer", Value::map());
    else if (const std::string_view skin = skinAfterPurchase(); !skin.empty())
        queueFinishedPopup(dialogOfSkin(skin));
}

void ActivityComponent_CBO::takeCommonOffer(const Value& record) {
    keepCommonOffer(record);
    // The purchase type is tested first on purpose of order: it is used up even when the common
    // offer can't play, so it can't open a popup on a later list.
    if (takesPurchaseType("dreamy_deals_pay", record) && activities::canPlay(kCommonName))
        queueFinishedPopup(getCBOCommonDialogStr());
}

void ActivityComponent_CBO::keepChestOffer(const Value& record) {
    _state.dreamyDealsData = record;
    _state.chest.chestWaits = record["chest"].asInt() == 1;
}

void ActivityComponent_CBO::keepCommonOffer(const Value& record) {
    activityCenter().setActivityDataById(kCommonId, "store_info", record);
    _state.common.chestWaits = record["chest"].asInt() == 1;
}

// ---- The chest offer's popups ----

CBODialog ActivityComponent_CBO::dialogOfSkin(std::string_view skin, std::string_view suffix) const {
    // For example, byd_cbo with the suffix 2 gives the popup byd_cbo2, while the birthday skin
    // goes through nextDialog and ignores the suffix.
    return skin == kBirthdaySkin ? getAtwCboDialogStr(skin) : CBODialog{std::string(skin).append(suffix)};
}

void ActivityComponent_CBO::showCboDialog(const CBOOpening& opening, bool is_first) {
    // Only the first showing uses the plain popup key; later ones take the suffix 2.
    if (const std::string_view skin = skinAfterPurchase(); !skin.empty())
        showNewCoinBoostOfferDialog(opening, dialogOfSkin(skin, is_first ? "" : "2"));
    else if (opening.purchase)
        StoreControl::getInstance().showFinishBuyDialog(opening.purchase);
}

void ActivityComponent_CBO::showNewCoinBoostOfferDialog(const CBOOpening& opening, const CBODialog& dialog,
                                                        Once<> callback) {
    showBoosterOffer(getDreamyDealData(), opening, dialog, std::move(callback));
}

void ActivityComponent_CBO::showDreamyDeal(std::string_view key, double delay, Once<> callback) {
    if (!getDreamyDealData()) return callback.drop();
    popups().addDialogToPopupFront(key, Value::map({{"delay", delay}}), std::move(callback));
}

void ActivityComponent_CBO::showDreamyDealDialog(double delay, Once<> callback) {
    showDreamyDeal("coin_boost_offer", delay, std::move(callback));
}

void ActivityComponent_CBO::showDreamyDealIIIDialog(double delay, Once<> callback) {
    showDreamyDeal("coin_boost_offer_III", delay, std::move(callback));
}

void ActivityComponent_CBO::showDreamyDealJourneyDialog(double delay, Once<> callback) {
    showDreamyDeal("coin_boost_offer_IV", delay, std::move(callback));
}

void ActivityComponent_CBO::showCboInfo() {
    if (activities::canPlay("byd_cbo")) popups().popupDialogDirectly("byd_cbo_info");
}

void ActivityComponent_CBO::showCboScratchDialog(const Value& data) {
    if (activities::canPlay("byd_cbo")) popups().popupDialogDirectly("byd_cbo_scratch", data);
}

// ---- The chest offer's commands ----

void ActivityComponent_CBO::sendNewCoinBoosterCollect() { activities::send("dreamy_deals_chest_collect"); }

// The waiting mark goes before the reward is handed out, so the enter handler won't offer the same
// chest again. The offer returns only in the callback of the collect.
void ActivityComponent_CBO::onNewCoinBoosterOffer(const Value& reply) {
    _state.chest.chestWaits = false;
    collectCommonReward(reply, {.update_chips = true},
                        [this] { showNewCoinBoostOfferDialog({}, dialogOfSkin(skinAfterChest())); });
}

void ActivityComponent_CBO::CboFreePurchaseSend() { activities::send("dreamy_deals_free_purchase"); }

void ActivityComponent_CBO::CboFreePurchaseCallback(const Value& reply) {
    // A reply without a reward leaves the kept record alone and shows the skin's second popup.
    if (!reply.has("reward")) {
        if (const std::string_view skin = skinAfterFreePackage(); !skin.empty())
            queueFinishedPopup(dialogOfSkin(skin, "2"));
        return;
    }
    // The record is copied into the callback, since reply is only a reference and the callback may
    // run after it is gone. The skin is chosen inside, by what can play at that moment; if none
    // can, the new record is not kept either.
    collectCommonReward(reply["reward"], {.update_chips = true}, [this, record = reply["dreamy_deals"]] {
        const std::string_view skin = skinAfterFreePackage();
        if (skin.empty()) return;
        keepChestOffer(record);
        queueFinishedPopup(dialogOfSkin(skin));
    });
}

// ---- The common offer ----

void ActivityComponent_CBO::showCBOCommonDialog(const CBOOpening& opening, const CBODialog& dialog, Once<> callback) {
    showBoosterOffer(getCBOCommonData(), opening, dialog, std::move(callback));
}

void ActivityComponent_CBO::sendCBOCommonFinalRewardCollect() { activities::send("dreamy_deals_new_chest_collect"); }

void ActivityComponent_CBO::onCBOCommonFinalRewardCollect(const Value& reply) {
    _state.common.chestWaits = false;
    // Whether the offer can still be shown is asked after the reward, so the latest record
    // decides.
    collectCommonReward(reply, {.update_chips = true}, [this] {
        if (activities::canPlay(kCommonName) && canShowCBOCommon()) showCBOCommonDialog({}, getCBOCommonDialogStr());
    });
}

void ActivityComponent_CBO::sendCBOCommonFreeRewardCollect() { activities::send("dreamy_deals_new_free_purchase"); }

// An empty record means the reply brought none, and the kept one stays in use. With a reward, both
// the update and the popup wait for the collect's callback.
void ActivityComponent_CBO::onCBOCommonFreeRewardCollect(const Value& reply) {
    const auto showOffer = [this](const Value& record) {
        if (!activities::canPlay(kCommonName)) return;
        if (record) keepCommonOffer(record);
        queueFinishedPopup(getCBOCommonDialogStr());
    };
    if (reply.has("reward"))
        collectCommonReward(reply["reward"], {.update_chips = true},
                            [showOffer, record = reply["dreamy_deals_pay"]] { showOffer(record); });
    else
        showOffer({});
    // Pushed in both cases, even when the common offer can't play, because the hall waits for it
    // before opening popups by itself.
    activities::pushEvent(EVENTNAMES::ACTIVITY_C::FORCE_POP);
}

}
