#include "src/Systems/ActivityB/PowerBarState.h"

#include "src/Common/GameScene.h"
#include "src/Common/Prices.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/UI/PopupController.h"

#include <cmath>

namespace ravo {

namespace {
constexpr std::string_view kTappingGame = "crazy_click";  // its package, and its popup

/// The status of the game that the reply tells of, or none. One that he has bought comes first.
Value waitingGame(const Value& reply) {
    if (Value deluxe = reply["power_bar_premium_status"]; deluxe.isMap()) return deluxe.set("premium", true);
    const Value& normal = reply["power_bar_normal_status"];
    return normal.isMap() ? normal : Value();
}

void openFromLobby() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    lobby.addEnterHandleData("power_bar");
    if (isInLobby()) lobby.handleEnterLobby();
}

}

void PowerBarState::reset() {
    _status = Value::map();
    _next = {};
}

void PowerBarState::begin(const Value& status) {
    _status = status;
    _next = {};
    if (const Value& prize = status["prize_info"]) _topPrize = prize;
}

void PowerBarState::setPowerBarData(const Value& status) {
    begin(status);
    openFromLobby();  // who won it on a page opens it there; when that page has closed, the lobby does
}

std::optional<PowerBarOffer> PowerBarState::getPowerBarStoreInfo() const {
    const int64_t id = _offer["item_id"].asInt();
    const Value row = _offer ? STORE_ITEMS(id) : Value();
    if (!row) return {};
    PowerBarOffer offer{id, getProductId(id), getPurchasePrice(row), {}, _offer};
    if (_offer.has("origin_price")) offer.origin_price = amount(_offer["origin_price"]);
    return offer;
}

void PowerBarState::showCrazyClickDialog(const Value& data, Once<> callback) {
    if (downloads().needDownload({DOWNLOAD_TYPE::SYSTEM, kTappingGame})) return callback();
    if (const Value next = _next) begin(next);
    popups().popupDialogDirectly(kTappingGame, data, std::move(callback));
}

float PowerBarState::sendCollectPowerBarPrize(const PowerBarResult& result, Once<bool> done) {
    std::exchange(_whenCollected, std::move(done))(false);
    const double coins = std::floor(result.coins);
    const Value payload = Value::map({{"type", result.is_normal ? "normal" : "premium"},
                                      {"coins", coins},
                                      {"chips", std::floor(result.chips)},
                                      {"max_progress", result.reached},
                                      {"current_progress", result.fill}});
    const auto onOutcome = [this](const Answer& answer) {
        if (!answer) std::exchange(_whenCollected, {})(false);
    };
    return collectAtTap({.command = "collect_power_bar",
                         .payload = payload,
                         .coins = coins,
                         .button = result.button,
                         .furtherPrize = true,
                         .atOnce = true},
                        {this, onOutcome});
}

void PowerBarState::onLogin(const Value& reply) {
    if (const Value game = waitingGame(reply)) setPowerBarData(game);
}

void PowerBarState::showInTurn() {
    if (popups().getDialog(kTappingGame)) return;  // an open game goes on by itself
    // Over a slot that still loads, its prize would wait for the slot, and the slot for the game.
    popups().takeTurn([this](bool mayShow) {
        if (mayShow) showCrazyClickDialog();  // else the login brings it
    });
}

void PowerBarState::onCollectStore(const Value& reply) {
    const Value game = waitingGame(reply);
    if (!game) return;
    setPowerBarData(game);
    showInTurn();
}

void PowerBarState::onCollectPowerBarPrize(const Value& reply) {
    // A reply that was sent again after a login settles the status which that login brought.
    LobbyThemeControl::getInstance().removeEnterHandleData("power_bar");
    _next = waitingGame(reply);
    if (_next) openFromLobby();
    Once<bool> done = std::exchange(_whenCollected, {});
    if (!reply) return done(true);
    if (const Value& offer = reply["golden_power_bar"]) _offer = offer;
    if (const Value& prize = reply["up_to_prize"]) _topPrize = prize;
    _lastTopPrize = reply["last_up_to_prize"];

    const Value& treasure = reply["tower"]["treasure_task_info"];
    BActivityCtl* game = challengeHub().games().adopted();
    if (treasure && game && challengeHub().isOpen(ACTIVITY_B::TOWER)) game->setTreasureData(treasure, true);

    collectCommonReward(reply, {.update_chips = true}, [done = std::move(done)] { done(true); });
}

}
