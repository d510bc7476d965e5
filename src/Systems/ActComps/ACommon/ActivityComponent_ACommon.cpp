/*
 * Keeps the server's blocks for the wild-bag offers, the bag blast and the scheduled offers, and
 * fills the popups that sell or hand out their prizes. Data comes in through setData and
 * setStoreInfo and rests in _state, from which the popups and getters read. Prizes that are bought
 * but not collected open a collect popup at once and again on entering the lobby, until the
 * collect request is sent. The reply to that request credits the reward and renews the offer's
 * rows. The gates at the end decide whether an offer may pop unasked.
 */
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"

#include "src/Common/Fonts.h"
#include "src/Common/Prices.h"
#include "src/Common/libMM.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Hosts/ActivityCenter/PlainPopupRow.h"
#include "src/Model/User.h"
#include "src/Network/Requests.h"
#include "src/Systems/ActComps/ActivityComponents.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

constexpr std::string_view kWildGameHandler = "atw_wild_game";
constexpr std::string_view kCollectWildPrizes = "collect_choose_one";
// Each name is an activity's key and also the stem of its popup keys: "atw_wild_promotion" gives
// "atw_wild_promotion_popup" and "atw_wild_promotion_collect_popup".
constexpr std::string_view kWildOffers[] = {"atw_wild_bag_game", "atw_wild_promotion", "byd_wild_promotion"};

// Returns an empty map for a row that cannot be sold, instead of dropping it, so the other rows
// keep their position or key. fillOffer passes over the empty ones. The store item is tested here
// because the price is read from it below.
Value wildOfferItem(const Value& row) {
    const int64_t id = row["item_id"].asInt();
    if (!row.has("item_id") || !row.has("price") || !STORE_ITEMS(id)) return Value::map();
    return Value::map({{"item", getProductId(id)},
                       {"price", getPurchasePrice(STORE_ITEMS(id))},
                       {"id", id},
                       {"credits", row["credits"]},
                       {"benefit", row},
                       {"prize_list", row["choose_one_prize"]}});
}

/// Names the goal that a wild bag brings closer, and how far.
LanguageText whatIsLeft(const Value& wildBag) {
    const WildBagShowType left = getAtwWildBagGameShowType(atwModel());
    // Zero points mean that neither the season nor a shop is close enough, so only the general
    // text fits.
    if (left.points == 0 || !wildBag) return {"PLAIN_POPUP.about_collection"};
    const std::string points = COIN_PARSER(static_cast<double>(left.points)), reward = COIN_PARSER(left.reward);
    const std::string brings = COIN_PARSER(wildBag[0].asNumber());
    // The shop number tells the two results apart: it stays 0 when the points are those of the
    // whole season.
    if (left.shop > 0) return {"SLOT_ACTIVITY.close_to_shop", {points, left.shop, reward, brings}};
    return {"SLOT_ACTIVITY.close_to_season", {points, reward, brings}};
}

/// A wild bag's time runs from the moment in which he collects it, so he has to know of it before.
LanguageText aboutPrize(const Value& prize, const LanguageText& others = {}) {
    return prize.has("wild_bag") ? LanguageText{"SLOT_ACTIVITY.wild_bag_lasts"} : others;
}

}

ActivityComponent& components::ACommon() { return activity<ActivityComponent_ACommon>(); }

void ActivityComponent_ACommon::load() {
    route(kCollectWildPrizes, &ActivityComponent_ACommon::onCollectWildBagPrize);
    // The handler has to call next() after opening its popups, or whatever waits behind it on the
    // way into the lobby would not go on.
    activities::addEnterHandler(kWildGameHandler, [this](const Value&, Once<> next) {
        onAtwWildBagGameEnterLobby();
        next();
    });
    for (const std::string_view offer : kWildOffers) {
        addPlainPopup({.key = std::string(offer) + "_popup", .fill = [this](PlainPage& page) { fillOffer(page); }});
        addPlainPopup({.key = std::string(offer) + "_collect_popup",
                       .fill = [this](PlainPage& page) { fillWaitingPrizes(page); }});
    }
    addPlainPopup({.key = "atw_bag_blast_popup", .fill = [this](PlainPage& page) {
                       const Value& status = getBankDiscountStatus();
                       // With a max_count of 5 and a collect_count of 3 the headline says 2 left;
                       // at 5 of 5 the page is finished. An empty status, which is also the
                       // initial one, leads to neither, and the page has just its bank button.
                       const int64_t left = status["max_count"].asInt() - status["collect_count"].asInt();
                       if (left > 0) {
                           page.headline = {"PLAIN_POPUP.x_left", {left}};
                           page.text = {"SLOT_ACTIVITY.bag_blast"};
                       } else if (!status.empty()) {
                           page.finish({"STORE_DEALS.all_taken"});
                       }
                       page.buttons = {plain::bank()};
                   }});
}

void ActivityComponent_ACommon::setData(const Value& data, std::string_view from) {
    if (from == FROM::COLLECT_STORE) setStoreInfo(data["store_info"]);  // names the bag that he has just bought
    keepBlock(data["daily_config"]["activity"], _state.dailyConfigActivityData);
    keepBlocks(data, {{"choose_one", _state.atw_wild_bag_game},
                      {"bank_discount_status", _state.bank_discount_status},
                      {"spin_up_prize_config", _state.SpinUpHalloweenData},
                      {"spin_up_prize_type", _state.SpinUpStampPrizeType},
                      {"atw_upgrade_bags", _state.upgradeAtwData}});
}

// The upgrade bags lie one level deeper than choose_one_info, in a store_info inside the argument.
// Without choose_one_info the offer's rows, waiting prizes and purchase time stay as they are.
void ActivityComponent_ACommon::setStoreInfo(const Value& store_info) {
    keepBlock(store_info["store_info"]["atw_upgrade_bags"], _state.upgradeAtwData);
    const Value& info = store_info["choose_one_info"];
    if (!info) return;
    // Each keep-alive names the same prizes again, and until the answer to the collect also those that he has taken.
    if (const Value& prizes = info["prize_disconnection"];
        !prizes.empty() && prizes != _state.prize_disconnection && !requests().isWaiting(kCollectWildPrizes)) {
        // Must be stored before the popup opens, since showWaitingPrizes takes the prizes from
        // _state. It is also what the next keep-alive is compared with.
        _state.prize_disconnection = prizes;
        activities::addEnterHandleData(kWildGameHandler);
        onAtwWildBagGameEnterLobby();
    }
    setAtwWildBagGameStoreDataNew(info);
    // The time already held serves as the default, so a block without last_purchase does not reset
    // it.
    _state.atw_wild_bag_purchase_ts = info["last_purchase"].asNumber(_state.atw_wild_bag_purchase_ts);
}

// The first record of this type decides; later ones with the same type are not looked at.
std::string ActivityComponent_ACommon::getPromotionStallByActivityID(int activityId) const {
    for (const Value& record : _state.dailyConfigActivityData.items())
        if (record["type"] == activityId) return record["prize_type"].asText();
    return {};
}

// ---- The wild-bag offer ----

void ActivityComponent_ACommon::onPlayAtwWildBagGame(const Value& record) {
    // Only has_prize is kept, but the event carries the whole record to its listeners.
    if (keepBlock(record["choose_one_disconnection"]["has_prize"], _state.atw_wild_bag_game_disconnection))
        activities::pushEvent(EVENTNAMES::ATW_WILD_BAG::COLLECT_BOX_START, record);
}

void ActivityComponent_ACommon::resetAtwWildBagGameData() {
    // Once has_prize is gone, getIsAtwWildBagGameWin no longer reports a win.
    if (getIsAtwWildBagGameWin()) _state.atw_wild_bag_game.edit("choose_one_disconnection").erase("has_prize");
}

// Builds the offer anew in the shape in which the rows came, list or map, so the server's keys
// survive. If item_list is neither, the former rows stay. The refresh event goes out in all three
// cases, after the rows have been replaced.
void ActivityComponent_ACommon::setAtwWildBagGameStoreDataNew(const Value& info) {
    const Value& rows = info["item_list"];
    if (rows.isList()) {
        _state.atw_wild_bag_game_new = Value::list();
        for (const Value& row : rows.items()) _state.atw_wild_bag_game_new.push(wildOfferItem(row));
    } else if (rows.isMap()) {
        _state.atw_wild_bag_game_new = Value::map();
        for (const auto& [key, row] : rows.fields()) _state.atw_wild_bag_game_new.set(key, wildOfferItem(row));
    }
    activities::pushEvent(EVENTNAMES::ATW_WILD_PROMOTION::REFRESH);
}

void ActivityComponent_ACommon::onAtwWildBagGameEnterLobby() const {
    showWaitingPrizes([](const std::string& key, Value data) { activities::openPopup(key, false, std::move(data)); });
}

void ActivityComponent_ACommon::showBoughtWildPrizes() const {
    showWaitingPrizes([](const std::string& key, Value data) { popups().popupDialogInTurn(key, std::move(data)); });
}

// Opens one popup for each offer that can be played, all with the same prizes. When two offers run
// together, collecting in one popup empties the stored prizes, and the other is marked as closed
// when fillWaitingPrizes next fills it.
void ActivityComponent_ACommon::showWaitingPrizes(void (*open)(const std::string& key, Value data)) const {
    if (!_state.prize_disconnection) return;
    for (const std::string_view offer : kWildOffers)
        if (activities::canPlay(offer))
            open(std::string(offer) + "_collect_popup", Value::map({{"show_data", _state.prize_disconnection}}));
}

// Clears the waiting prizes without waiting for the reply. Until that arrives, setStoreInfo's test
// for a waiting request keeps a keep-alive from bringing them back. If the request fails, the next
// store info that still names them differs from the emptied state and opens the popup again.
void ActivityComponent_ACommon::sendCollectWildBagPrize() {
    activities::send(kCollectWildPrizes);
    resetAtwWildBagGameData();
    _state.prize_disconnection = {};
    activities::removeEnterHandleData(kWildGameHandler);
}

void ActivityComponent_ACommon::onCollectWildBagPrize(const Value& data) {
    if (!data) return;
    collectCommonReward(data);
    if (data.has("choose_one_info")) setAtwWildBagGameStoreDataNew(data["choose_one_info"]);
}

void ActivityComponent_ACommon::fillOffer(PlainPage& page) const {
    // The purchase time is saved under the gate of the offer that sold the bag. byd_wild_promotion
    // has no gate of its own and shares the one of atw_wild_promotion.
    const WildOfferGate* gate = page.activity == "atw_wild_bag_game" ? &_bagGate : &_promotionGate;
    for (const Value& item : getAtwWildBagGameDataNew().items())
        if (!item.empty())
            page.lines.push_back(
                {.text = aboutPrize(item["prize_list"], {"PLAIN_POPUP.special_offer"}),
                 .prize = Value(item["prize_list"]).set("coins", item["credits"]),
                 .button = plain::buy(item["benefit"], {.bought = [gate] { gate->savePurchaseTs(serverSeconds()); }})});
    // Only the first line's wild bag is measured against the goal. The test for empty lines has to
    // come before front(), which needs at least one.
    page.text = page.activity == "byd_wild_promotion" || page.lines.empty()
                    ? LanguageText{"PLAIN_POPUP.about_collection"}
                    : whatIsLeft(page.lines.front().prize["wild_bag"]);
}

void ActivityComponent_ACommon::fillWaitingPrizes(PlainPage& page) {
    // The stored prizes only tell whether there is still something to collect; the lines come from
    // the data with which the popup was opened.
    page.closed = !_state.prize_disconnection;
    page.headline = {"PLAIN_POPUP.you_won"};
    for (const Value& prize : page.data["show_data"].items())
        page.lines.push_back({.text = aboutPrize(prize), .prize = prize});
    page.buttons = {plain::collect([this] { sendCollectWildBagPrize(); }).closing()};
}

// ---- Gates ----

bool ActivityComponent_ACommon::isAtwWildBagGamePopEnabled(bool change) const {
    // The points are tested first because the gate, when `change` is set, records a pop with its
    // yes. In the other order a pop would be counted although nothing is close enough to show.
    return getAtwWildBagGameShowType(atwModel()).points > 0 && _bagGate.isPopEnabled(change, serverSeconds());
}

bool ActivityComponent_ACommon::isAtwWildPromotionPopEnabled(bool change) const {
    return _promotionGate.isPopEnabled(change, serverSeconds());
}

bool ActivityComponent_ACommon::canShowAtwWildBagGameDialog(const Value& config) const {
    if (config["from"] != "byd" || !activities::canPlay("byd_wild_promotion")) return false;
    if (!activities::isInstalled("byd_wild_promotion") || !isAnyBuildingNearlyDone()) return false;
    // Asking does not count as a pop, since this method only reads the time. The first forced pop
    // of the player's day is free. A further one needs a known purchase time and more than an hour
    // since the last: 3600 seconds after it the answer is still no, 3601 seconds after it is yes.
    const int64_t last = libMM::getIntegerForKey("byd_wild_promotion_force_pop_in_byd");
    if (last < User::getInstance().getLastDayTs()) return true;
    return _state.atw_wild_bag_purchase_ts != 0 && serverSeconds() - last > 3600;
}

}
