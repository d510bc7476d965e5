/*
 * Carries what a purchase brings toward the gold card bonus game and opens the next thing once its
 * prize has been collected. A store reply goes through onCollectStore, then showCollectStorePrize,
 * which store the records and raise the bought flags in _state; afterCollectCommonReward reads and
 * lowers those flags and picks what opens. The game's record waits in _state.game, and the lobby
 * handler set up in load shows it as a plain popup when the game itself cannot play. The lucky
 * deal runs apart from this: its purchase is held while the result popup is open and collected
 * when that closes.
 */
#include "src/Systems/ActComps/Independence/GoldCardOffers.h"

#include "src/Absent/GoldCardBonusController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Hosts/ActivityCenter/ActivityBaseDialog.h"
#include "src/Hosts/Store/PurchaseCollector.h"
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActComps/Independence/OfferPages.h"

#include <algorithm>

namespace ravo {

namespace {

// The order is a ranking: showBooster opens the first skin that can play, so with both stamp_cbo
// and birthday_cbo active it is stamp_cbo_popup.
constexpr std::string_view kDeluxeBoosterSkins[] = {"atw_cbo", "generic_cbo", "stamp_cbo", "byd_cbo_deluxe",
                                                    "birthday_cbo"};
constexpr const char* kGoldCardPopup = "gold_card_prize";  // pays the card where its game cannot be played
constexpr const char* kGoldCardBought = "has_bought_gold_card_bonus_game";
constexpr const char* kGoldCardChipsSpent = "gold_card_bonus_game_buy_chips";

GoldCardBonusController& goldCardGame() { return GoldCardBonusController::getInstance(); }

void fillLuckyDeal(PlainPage& page) {
    // Without a deal the page is left untouched, with neither text nor a buy button.
    const Value& deal = StoreControl::getInstance().getStoreInfo()["lucky_deal"];
    if (!deal) return;
    page.headline = {"PLAIN_POPUP.special_offer"};
    page.text = {"CATALOGUE.lucky_deal_about", {deal["max_multiple"].asInt()}};
    page.sell(deal);
}

void fillLuckyDealResult(PlainPage& page) {
    page.headline = {"CATALOGUE.times", {page.data["multiple"].asInt(1)}};
    page.prize = page.data["prize"];
    page.buttons = {plain::collect({}).closing()};
}

}

void GoldCardOffers::load() {
    addPlainPopup({.key = kGoldCardPopup,
                   .look = ActivityLook{"PLAIN_POPUP.title_gold_card", "gold", "rays", "trophy"},
                   .fill = [this](PlainPage& page) { fillGoldCard(page); },
                   .refreshOn = {kGoldCardBought, kGoldCardChipsSpent},
                   .pays = {{"collect_gold_card_bonus", "prize"}}});
    addPlainPopup({.key = "lucky_deal_popup", .fill = fillLuckyDeal});
    addPlainPopup(
        {.key = "lucky_deal_collect_popup", .fill = fillLuckyDealResult, .onClose = [](ActivityBaseDialog& popup) {
             purchaseCollector().collect(popup.data, popup.item("root.body.buttons"));
         }});
    // Each path uses `next` once: the popup branch hands it on and returns, while the other two
    // fall through to the call at the end.
    activities::addEnterHandler("gold_card_bonus", [this](const Value&, Once<> next) {
        if (goldCardGame().canPlay())
            goldCardGame().showGameDialogCheckCanPlay();
        else if (_state.game)
            return activities::openPopup(kGoldCardPopup, true, {}, std::move(next));
        next();
    });
}

// ---- The game's record ----

void GoldCardOffers::setGoldCardBonusGameData(const Value& record) {
    _state.game = record;
    _state.game.set("isdisconnect", true);
}

void GoldCardOffers::setGoldCardBonus() { activities::addEnterHandleData("gold_card_bonus"); }

void GoldCardOffers::onConsumeChips() {
    // The event goes out even when no record waits, as an open gold card popup refreshes on it.
    if (_state.game) _state.game.set("is_chip_purchased", 1);
    activityCenter().updateEvent(kGoldCardChipsSpent);
}

void GoldCardOffers::sendCollectGoldCardBonus() {
    activities::send("collect_gold_card_bonus");
    // The record goes as soon as the request is sent, without waiting for a reply. From then on
    // the lobby handler has nothing to show, so one prize is not offered twice.
    _state.game = {};
}

void GoldCardOffers::fillGoldCard(PlainPage& page) {
    page.headline = {"PLAIN_POPUP.you_won"};
    page.prize = _state.game["prize"];
    page.buttons = {plain::collect([this] { sendCollectGoldCardBonus(); }).closing()};
}

// ---- A purchase ----

void GoldCardOffers::onCollectStore(const Value& data) {
    if (const Value& game = data["gold_card_bonus_game"]) setGoldCardBonusGameData(game);
    const Value& balloons = data["balloon_bonus_game_status"];
    // The record is queued for the lobby only while isFinishHandleProcess is still false.
    // showCollectStorePrize passes on the same field without that condition.
    if (balloons && !LobbyThemeControl::getInstance().isFinishHandleProcess()) {
        goldCardGame().setGameData(balloons);
        setGoldCardBonus();
    }
    // Both keys write to the one boosterStatus, so a single booster record is kept. The |= lets a
    // flag raised by an earlier reply stand until afterCollectCommonReward lowers it.
    _state.boughtBooster |= keepBlocks(
        data, {{"cbo_deluxe_status", _state.boosterStatus}, {"cbo_deluxe_status_three", _state.boosterStatus}});
}

void GoldCardOffers::showCollectStorePrize(const Value& prize) {
    // This flag is set afresh for each prize, while boughtBalloons is only ever raised here and is
    // lowered after collection.
    _state.boughtGame = prize.has("gold_card_bonus_game");
    if (const Value& balloons = prize["balloon_bonus_game_status"]) {
        _state.boughtBalloons = true;
        goldCardGame().setGameData(balloons);
    }
}

void GoldCardOffers::afterCollectCommonReward() {
    // Reading and clearing in one step keeps a second call from repeating the event.
    if (std::exchange(_state.boughtGame, false)) {
        activityCenter().updateEvent(kGoldCardBought);
        if (!goldCardGame().canPlay()) setGoldCardBonus();
    }
    // Cleared before the booster can return early; otherwise the balloons of this purchase would
    // still count at the next one.
    const bool boughtBalloons = std::exchange(_state.boughtBalloons, false);
    if (std::exchange(_state.boughtBooster, false)) return showBooster();
    if (!boughtBalloons || !activities::canPlay("lucky_deal") || !goldCardGame().canPlay()) return;
    goldCardGame().cleartLocalData();
    goldCardGame().showGameDialogCheckCanPlay();
}

void GoldCardOffers::showBooster() const {
    const auto* skin = std::ranges::find_if(kDeluxeBoosterSkins, activities::canPlay);
    if (skin == std::end(kDeluxeBoosterSkins)) return;
    if (!goldCardGame().canPlay())
        return activities::openPopup(std::string(*skin) + "_popup", true, _state.boosterStatus);
    // The local data is cleared first, so that clearing cannot touch the booster record stored
    // right after it.
    goldCardGame().cleartLocalData();
    goldCardGame().storeAtwCboData(_state.boosterStatus);
    goldCardGame().showGameDialogCheckCanPlay();
}

// ---- The lucky deal ----

void GoldCardOffers::showLuckyDealCollectDialog(const Value& data, Once<> callback) {
    if (!activities::canPlay("lucky_deal")) {
        StoreControl::getInstance().showFinishBuyDialog(data);
        return callback();
    }
    // The purchase is on hold before the popup is asked for. The lambda keeps its own copy of the
    // data, because it may run long after this call has returned.
    purchaseCollector().hold(data);
    auto collect = [data, callback = std::move(callback)] {
        purchaseCollector().collect(data);  // when the popup could not open
        callback();
    };
    activities::openPopup("lucky_deal_collect_popup", true, data, std::move(collect));
}

void GoldCardOffers::sendCollectLuckyDealPrize(const Value& type, const Value& p_identify) {
    PurchaseControl::getInstance().sendCollectStore(
        Value::map({{"type", type}, {"collect_type", 0}, {"p_identify", p_identify}}));
}

}
