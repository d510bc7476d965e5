/*
 * Holds the records of several store promotions and registers their popups. Most of these pages
 * only announce a bonus and lead to the store; the timed deal and the row of packs with a free one
 * sell by themselves. The setters store blocks of server data, and the fill functions read them
 * when a page is filled. For the free pack, the reply updates the record, pushes the event that
 * refreshes the popup and then calls back whoever asked for it.
 */
#include "src/Systems/ActComps/Independence/StorePromotions.h"

#include "src/Common/ServerClock.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

#include <algorithm>

namespace ravo {

namespace {

// The order is a ranking: `showSpinupActivityGiftDialog` takes the first one that can be played.
// `load` registers a popup for each under the name plus `_gift`, and the dialog builds the same
// key.
constexpr std::string_view kSpinupGiftSkins[] = {"spin_up_halloween", "spinup_byd", "atw_spinup", "spinup_stamp"};
constexpr const char* kFreePrizeCommand = "collect_independence_promotion_free_prize";

int64_t storeDealLeftTime() { return Value(StoreControl::getInstance().getTimeLimtedDealEndTime()).asInt(); }

void fillStoreBonus(PlainPage& page, const Value& percent, const char* text) {
    // Without a bonus the page is left as it was, with no headline and no button from here.
    if (percent.asNumber() <= 0) return;
    page.headline = {"PLAIN_POPUP.x_percent_more", {percent.asText()}};
    page.text = {text};
    page.buttons = {plain::store()};
}

/// The store does not show this one: it is paid by itself when the purchase is done.
void fillBonusAfterPurchase(PlainPage& page, const Value& percent) {
    fillStoreBonus(page, percent, "CATALOGUE.store_bonus_later");
}

void fillTimeLimitedDeal(PlainPage& page) {
    // Once the store's own deal has run out there is nothing to sell, so the page only explains
    // the deal and leads to the store.
    if (storeDealLeftTime() <= 0) {
        page.text = {"CATALOGUE.timed_deal_about"};
        page.buttons = {plain::store()};
        return;
    }
    const Value& deal = StoreControl::getInstance().getTimeLimtedDealData();
    page.headline = {"PLAIN_POPUP.x_percent_more", {deal["percent"].asText("0")}};
    page.sell(deal);
}

}

void StorePromotions::load() {
    catalogue::onReply(kFreePrizeCommand, [this](const Value& data) { onCollectIndependencePromotionFreePrize(data); });
    addPlainPopup({.key = "three_and_one_for_free_popup",
                   .fill = [this](PlainPage& page) { fillFreePrize(page); },
                   .refreshOn = {std::string(EVENTNAMES::PURCHASE::COLLECT_STORE)},
                   .pays = {{kFreePrizeCommand, "prize"}}});
    addPlainPopup({.key = "limited_time_promotion_popup", .fill = fillTimeLimitedDeal, .timeLeft = [this] {
                       // While the store's deal runs, its own time is shown, even if the
                       // configured time is longer: with 100 and 5000 seconds left the popup
                       // counts from 100, whereas `getTimeLimtedDealLeftTime` gives 5000.
                       return storeDealLeftTime() > 0 ? storeDealLeftTime() : getTimeLimtedDealLeftTime();
                   }});
    for (const std::string_view skin : kSpinupGiftSkins)
        addPlainPopup({.key = std::string(skin) + "_gift", .fill = plain::showPrize()});
    loadBonusPopups();
}

void StorePromotions::loadBonusPopups() {
    // The lambdas hold `this` and not the ratio, so they see values that are set after loading.
    addPlainPopups({"zorlex_cash_popup", "zorlex_cash_2_popup"},
                   {.fill = [this](PlainPage& page) { fillBonusAfterPurchase(page, _state.cashRatio); }});
    addPlainPopups({"super_saver_popup", "c_32002_popup"}, {.fill = [](PlainPage& page) {
                       // The ratio includes the base of 100: 150 is announced as 50 percent more,
                       // and 100 or less fills nothing.
                       fillStoreBonus(page, StoreControl::getInstance().getSuperSaverShowRatio() - 100,
                                      "CATALOGUE.store_bonus");
                   }});
    addPlainPopup({.key = "boosted_coins_popup",
                   .fill = [this](PlainPage& page) { fillBonusAfterPurchase(page, _state.boostedCoinsRatio); }});
    addPlainPopup({.key = "slot_blast_popup",
                   .fill = [this](PlainPage& page) { fillBonusAfterPurchase(page, _state.slotBlast["ratio"]); }});
    addPlainPopup({.key = "lucky_charms_blast_popup", .fill = [this](PlainPage& page) {
                       const int64_t count = _state.luckyCharmsBlast["count"].asInt();
                       // The record is tested too, because a missing one also gives a count of 0
                       // and does not mean sold out.
                       if (_state.luckyCharmsBlast && count <= 0) return page.finish({"CATALOGUE.sold_out"});
                       fillStoreBonus(page, _state.luckyCharmsBlast["ratio"], "CATALOGUE.store_bonus");
                       // Has to follow `fillStoreBonus`, which sets a text of its own that this
                       // one replaces.
                       page.text = {"CATALOGUE.store_bonus_x", {count}};
                   }});
}

// ---- Records ----

void StorePromotions::setZorlexCashRatio(const Value& data) { keepBlock(data["zorlex_cash_ratio"], _state.cashRatio); }

void StorePromotions::setSpecialLvCoefRatio(const Value& data) {
    keepBlock(data["special_lv_coef_ratio"], _state.boostedCoinsRatio);
}

void StorePromotions::setSlotBlastData(const Value& data) { keepBlock(data["activity20009"], _state.slotBlast); }

void StorePromotions::setIndependenceDayPromotionInfoData(const Value& data) {
    keepBlock(data["independence_day_promotion_info"], _state.promotion);
}

Value StorePromotions::getSlotBlastData() const { return catalogue::orEmpty(_state.slotBlast); }
Value StorePromotions::getIndependenceDayPromotionInfoData() const { return catalogue::orEmpty(_state.promotion); }
bool StorePromotions::isHighLimitOpen() const { return getTsLeftTime(_state.highLimitEnd) > 0; }

// ---- The time-limited deal ----

int64_t StorePromotions::getTimeLimtedDealLeftTimeWebConfig() const {
    // The server's time is subtracted, so the configured value is used as an end time. The result
    // is not cut off at zero: it turns negative after the end, which
    // `timeLimtedDealWebTimeEndButShow` relies on.
    return activityCenter().getActivityLeftTimeWebConfig("limited_time_promotion") - serverSeconds();
}

int64_t StorePromotions::getTimeLimtedDealLeftTime() const {
    return std::max(storeDealLeftTime(), getTimeLimtedDealLeftTimeWebConfig());
}

bool StorePromotions::timeLimtedDealWebTimeEndButShow() const {
    // True when the configured time is over but a deal in the store still runs. Exactly zero
    // seconds left does not yet count as over.
    return storeDealLeftTime() > 0 && getTimeLimtedDealLeftTimeWebConfig() < 0;
}

// ---- The spin-up's gifts ----

bool StorePromotions::getSpinUpStampABTest() const {
    // The split depends on the id alone, so a user stays in his group. The remainder by 307 comes
    // first, so it is not simply the even ids: 309 leaves 2 and is in, 1000 leaves 79 and is out,
    // and 307 leaves 0 and is in.
    return activities::canPlay("spinup_stamp") && User::getInstance().user_id % 307 % 2 == 0;
}

void StorePromotions::showSpinupActivityGiftDialog(const Value& data, Once<> callback) {
    const auto* skin = std::ranges::find_if(kSpinupGiftSkins, activities::canPlay);
    // With nothing to show, the callback is run at once so that the caller's sequence goes on.
    if (skin == std::end(kSpinupGiftSkins)) return callback();
    activities::openPopup(std::string(*skin) + "_gift", true, data, std::move(callback));
}

// ---- Buy three, get one free ----

void StorePromotions::sendCollectIndependencePromotionFreePrize(std::function<void(const Value&)> callback) {
    activities::send(kFreePrizeCommand);
    // There is room for one callback: a new one replaces the old, while a call without one leaves
    // a waiting callback in place.
    if (callback) _state.freePrizeCallback = std::move(callback);
}

void StorePromotions::onCollectIndependencePromotionFreePrize(const Value& data) {
    if (!data) return;
    // The record must be stored before the event is pushed, because the popup is refilled from it
    // on that event.
    setIndependenceDayPromotionInfoData(data);
    activities::pushEvent(EVENTNAMES::PURCHASE::COLLECT_STORE, Value::map());
    // The member is emptied before the call, so the callback runs once and may itself send a
    // request with a new callback.
    if (const auto callback = std::exchange(_state.freePrizeCallback, {})) callback(data);
}

void StorePromotions::fillFreePrize(PlainPage& page) {
    const Value& record = _state.promotion;
    if (!record) return;
    const auto bought = static_cast<size_t>(record["bought"].asInt());
    for (const Value& item : record["item_list"].items()) {
        const size_t place = page.lines.size();
        // `place` counts the lines so far and is compared with the number bought: packs before it
        // are done, the pack equal to it is for sale, and later ones are locked. With one bought
        // of three, pack 0 is done, pack 1 is open and pack 2 is locked.
        page.lines.push_back({.text = {"CATALOGUE.pack_x", {place + 1}},
                              .prize = item,
                              .button = plain::buy(item, {.stays = true}),
                              .done = place<bought, .locked = place> bought});
    }
    // The free pack opens when as many packs were bought as the list has, so with three items at
    // `bought` 3.
    page.lines.push_back({.text = {"CATALOGUE.free_pack"},
                          .prize = record["free_prize"],
                          .button = plain::collect([this] { sendCollectIndependencePromotionFreePrize(); }),
                          .done = record["free_collected"].asInt() == 1,
                          .locked = bought < record["item_list"].size(),
                          .lit = true});
    // Checked after the free line was added, so the offer ends only when that pack too has been
    // collected.
    if (page.hasAllDone()) page.finish();
}

}
