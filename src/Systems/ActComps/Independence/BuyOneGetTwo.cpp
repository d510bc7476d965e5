/*
 * Runs an offer in which one bought pack opens a row of prizes that are collected in list order.
 * What is due is not stored but worked out by nextPrize() from the record, and the popups, the
 * lobby handler and the public query all rest on that answer. A collect reply first replaces the
 * record, then the reward is shown, and then the offer popup comes back to the front with the next
 * prize open. After the last prize the lobby view is refreshed as well.
 */
#include "src/Systems/ActComps/Independence/BuyOneGetTwo.h"

#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Systems/ActComps/Festival/ActivityComponent_Festival.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

namespace ravo {

namespace {

Value afterPurchaseData() { return Value::map({{"after_purchase", true}}); }

/// The popup comes again after each prize.
PlainButton collectFreePack() {
    // The command carries no prize index, so the page has to keep the button to the prize that is
    // due.
    return plain::collect([] { activity<ActivityComponent_Festival>().sendCollectOnePlusTwoFreePrize(); }).closing();
}

}

void BuyOneGetTwo::load() {
    catalogue::onReply("collect_labor_day_prize",
                       [this](const Value& reply) { onCollectBuyOneGetTwoFreePrize(reply); });
    addPlainPopup({.key = "buy_one_get_two_free_popup",
                   .fill = [this](PlainPage& page) { fillOffer(page); },
                   .refreshOn = {std::string(EVENTNAMES::BUY_ONE_GET_TWO_FREE::REFRESH)}});
    addPlainPopup(
        {.key = "buy_one_get_two_free_collect_popup", .fill = [this](PlainPage& page) { fillCollect(page); }});
    // `next` is handed over as the callback: it runs at once when no prize is due, and otherwise
    // goes with the popup, so the chain of lobby handlers is not lost.
    activities::addEnterHandler("buy_one_get_two_free", [this](const Value&, Once<> next) {
        showBuyOneGetTwoFreeCollect(true, std::move(next));
    });
}

void BuyOneGetTwo::setBuyOneGetTwoFreeData(const Value& record) {
    keepBlock(record, _state.record);
    // Pushed after the record is kept, so that listeners who ask this offer read the new state.
    activities::pushEvent(EVENTNAMES::STORE::REFRESH_STORE_ITEM_LIST);
}

void BuyOneGetTwo::setBuyOneGetTwoFreeStoreInfo(const Value& item) {
    // An item without an `activity_id` is accepted too; only one that names a different offer is
    // turned away. The collect reply is stricter and must name this offer.
    if (!namesAnotherOffer(item)) keepBlock(item, _state.storeItem);
}

Value BuyOneGetTwo::getBuyOneGetTwoFreeData() const { return catalogue::orEmpty(_state.record); }
Value BuyOneGetTwo::getBuyOneGetTwoFreeStoreInfo() const { return catalogue::orEmpty(_state.storeItem); }
bool BuyOneGetTwo::isBuyOneGetTwoFreeUncollected() const { return nextPrize() >= 0; }

// Finds the first 0 in `collect_list`. With `purchase_flag` 1, a list of 1, 0, 0 gives 1, while 1,
// 1, 1 or an empty list gives -1. Without the purchase the result is -1 whatever the list says.
int64_t BuyOneGetTwo::nextPrize() const {
    if (_state.record["purchase_flag"].asInt() != 1) return -1;
    int64_t place = 0;
    for (const Value& collected : _state.record["collect_list"].items()) {
        if (collected == 0) return place;
        ++place;
    }
    return -1;
}

void BuyOneGetTwo::showBuyOneGetTwoFreeCollect(bool overlap, Once<> callback) {
    if (!isBuyOneGetTwoFreeUncollected()) return callback();
    activities::openPopup("buy_one_get_two_free_collect_popup", overlap, afterPurchaseData(), std::move(callback));
}

/// A reply that names no offer is the festival's to pay.
void BuyOneGetTwo::onCollectBuyOneGetTwoFreePrize(const Value& reply) {
    if (!namesThisOffer(reply["labor_day"])) return;
    // The record has to be replaced before the reward is shown, because offerNextPrize() asks
    // nextPrize() again and would otherwise offer the prize just collected.
    setBuyOneGetTwoFreeData(reply["labor_day"]);
    collectCommonReward(reply, {}, [this] { offerNextPrize(); });
}

void BuyOneGetTwo::offerNextPrize() {
    if (!activities::canPlay("buy_one_get_two_free")) return;
    activities::pushEvent(EVENTNAMES::BUY_ONE_GET_TWO_FREE::REFRESH);
    activities::openPopup("buy_one_get_two_free_popup", false, afterPurchaseData(), {}, activities::Queue::Front);
    // The lobby is refreshed only once nothing is left to collect.
    if (isBuyOneGetTwoFreeUncollected()) return;
    auto& lobby = LobbyThemeControl::getInstance();
    lobby.setLobbyViewRefreshTag("buy_one_get_two_free");
    lobby.refreshLobbyThemeView();
}

void BuyOneGetTwo::fillOffer(PlainPage& page) const {
    const Value& record = _state.record;
    if (!record) return;
    const bool isBought = record["purchase_flag"].asInt() == 1;
    page.text = {"CATALOGUE.two_free_about"};
    page.lines = {{.text = {"CATALOGUE.pack"},
                   .prize = _state.storeItem,
                   .button = plain::buy(_state.storeItem),
                   .done = isBought,
                   .lit = true}};
    // Only the prize that is due is unlocked. For a collected list of 1, 0, 0 the first line is
    // done, the second is open and the third is locked; before the purchase nextPrize() is -1, so
    // each line is locked.
    for (int64_t i = 0; i < static_cast<int64_t>(record["prize_list"].size()); ++i)
        page.lines.push_back({.text = {"CATALOGUE.free_pack"},
                              .prize = record["prize_list"][i],
                              .button = collectFreePack(),
                              .done = record["collect_list"][i].asInt() != 0,
                              .locked = i != nextPrize()});
    // Both tests are needed, since nothing is uncollected before the purchase either, and the page
    // would then finish too early.
    if (!isBought || isBuyOneGetTwoFreeUncollected()) return;
    page.finish();
    page.buttons = {plain::ok()};
}

void BuyOneGetTwo::fillCollect(PlainPage& page) const {
    page.closed = !isBuyOneGetTwoFreeUncollected();
    page.headline = {"CATALOGUE.free_pack"};
    page.prize = _state.record["prize_list"][nextPrize()];
    page.buttons = {collectFreePack()};
}

}
