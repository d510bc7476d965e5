// The hub's calls into the open game's controller, its booster popups and the way into a game's mini game.

#include "src/Absent/RewardsCenterController.h"
#include "src/Common/HeaderWidget.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityB/ActivityBConfig.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeGames.h"
#include "src/UI/PopupController.h"

namespace ravo {

// Looks the open game up by its tag. The answer can be null, so callers have to test it.
BActivityCtl* ActivityBController::getBCtl() const { return _games->find(_open.tag); }

// The gate for the calls below that name a game. A tag that is not open gives null, and so does an
// open one while no controller has been adopted, so each caller tests the result and otherwise
// does nothing.
BActivityCtl* ActivityBController::controllerOf(std::string_view bTag) const {
    return isOpen(bTag) ? _games->adopted() : nullptr;
}

void ActivityBController::showActivityDialog(std::string_view bTag, const Value& data, Once<> callback) {
    // The one-time callback is turned into a shared one first, because the controller's methods
    // take a SharedCallback.
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->showActivityDialog(data, closed);
}

void ActivityBController::hideActivityDialog(std::string_view bTag, const Value& data, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->hideActivityDialog(data, closed);
}

void ActivityBController::updateToken(std::string_view bTag, const Value& token, Once<> callback) {
    const SharedCallback done(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->updateToken(token, done);
}

void ActivityBController::showRankDialog(std::string_view bTag, const Value& data, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->showRankDialog(data, closed);
}

// This and updateRTRBooster both end in the controller's onCollectStore. Here the message must
// name the open game, while the other hands its data to whichever controller is adopted.
void ActivityBController::onJourneyCollectStore(std::string_view bTag, const Value& message) {
    if (BActivityCtl* game = controllerOf(bTag)) game->onCollectStore(message);
}

void ActivityBController::updateRTRBooster(const Value& data) {
    if (BActivityCtl* game = _games->adopted()) game->onCollectStore(data);
}

// There are three answers: true, false, and empty. Empty covers both a game that is not open and
// one that keeps the default of BActivityCtl, so a caller must not read it as false.
std::optional<bool> ActivityBController::getOriginScreenState(std::string_view bTag) const {
    const BActivityCtl* game = controllerOf(bTag);
    return game ? game->getOriginScreenState() : std::nullopt;
}

bool ActivityBController::rocketCanBuyHelmetInStore(std::string_view bTag) const {
    const BActivityCtl* game = controllerOf(bTag);
    return game && game->canBuyHelmetInStore();
}

bool ActivityBController::isMiniGame(std::string_view bTag, int themeId) const {
    const BActivityCtl* game = controllerOf(bTag);
    return game && game->isMiniGame(themeId);
}

void ActivityBController::showBlastTips(std::string_view bTag, bool show) {
    if (BActivityCtl* game = controllerOf(bTag)) game->showBlastTips(show);
}

// The controller takes data before the callback, the reverse of the order here.
void ActivityBController::showBlastPickDialog(std::string_view bTag, bool overlap, Once<> callback, const Value& data) {
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->showBlastPickDialog(overlap, data, closed);
}

void ActivityBController::showBlastMiniRulesDialog(std::string_view bTag, bool in_blast, Once<> callback, int index) {
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->showBlastMiniRulesDialog(in_blast, closed, index);
}

void ActivityBController::showBlastInfoDialog(std::string_view bTag, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    if (BActivityCtl* game = controllerOf(bTag)) game->showBlastInfoDialog(closed);
}

void ActivityBController::setCouponUsedTime(std::string_view bTag, int index) {
    if (BActivityCtl* game = controllerOf(bTag)) game->setCouponUsedTime(index);
}

// The handler goes straight to the controller and no copy stays here, so a call made while the
// game is not open or not adopted registers nothing.
void ActivityBController::registerEvent(std::string_view bTag, std::string_view tag, std::string_view key,
                                        ReplyHandler call) {
    if (BActivityCtl* game = controllerOf(bTag)) game->registerEvent(tag, key, std::move(call));
}

void ActivityBController::unregisterEvent(std::string_view bTag, std::string_view tag, std::string_view key) {
    if (BActivityCtl* game = controllerOf(bTag)) game->unregisterEvent(tag, key);
}

void ActivityBController::showChallengeProgressDialog(std::string_view bTag, bool is_front, bool should_popup) {
    if (BActivityCtl* game = controllerOf(bTag)) game->showChallengeProgressDialog(is_front, should_popup);
}

// The theme calls name no game, so they skip the tag check and go to the adopted controller.
void ActivityBController::adjustScreen(int themeId) {
    if (BActivityCtl* game = _games->adopted()) game->adjustScreen(themeId);
}

void ActivityBController::actionOnEnterTheme(int themeId) {
    if (BActivityCtl* game = _games->adopted()) game->actionOnEnterTheme(themeId);
}

void ActivityBController::updateBet(double bet, double /*baseBet*/) {
    // Stores the new bet and compares it with the one before in one step. Bets of 100, 100 and 200
    // reach the game as 100 and 200. The bet is noted even when no controller is adopted.
    if (std::exchange(_lastBet, bet) == bet) return;
    if (BActivityCtl* game = _games->adopted()) game->updateBet(bet);
}

// Counts only these three games, and only while one has its page open, since getUI is null
// otherwise. They are looked up by tag, whichever game is open.
bool ActivityBController::isInBActivity() const {
    for (const std::string_view tag : {ACTIVITY_B::TOWER, ACTIVITY_B::MOW, ACTIVITY_B::JOURNEY})
        if (const BActivityCtl* game = _games->find(tag); game && game->getUI()) return true;
    return false;
}

void ActivityBController::showBoosterDialog(std::string_view bTag, const Value& data, Once<> callback) {
    const SharedCallback closed(std::move(callback));
    // This test comes before the config is dereferenced below, because getBTagConfig can return
    // null for a tag without one.
    if (!isOpen(bTag)) return;
    // Every playable entry opens its own popup, so several may share the one callback. An entry
    // "x" opens "x_popup".
    for (const std::string& activity : getBTagConfig(bTag)->boosterDialogs)
        if (ActivityCenterControl::getInstance().canPlay(activity))
            popups().popupDialogDirectly(activity + "_popup", data, closed);
}

void ActivityBController::enterMiniGame(std::optional<int> themeId, Once<> callback) {
    // A theme given by the caller wins. Only without one is the adopted game asked, and if that
    // has none either, the callback runs at once and no theme is entered.
    if (const BActivityCtl* game = _games->adopted(); game && !themeId) themeId = game->getMiniGameThemeId();
    if (!themeId) return callback();
    // Runs either at once or later as the download's success handler, so it holds its own copy of
    // the id and a callback that can be copied along with it.
    const auto enter = [this, id = *themeId, entering = SharedCallback(std::move(callback))] {
        entering();
        LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
        // Remembers where exitMiniGame has to return. A current theme of 12 is stored as 12, while
        // 0 or less is stored as empty, which leads back to the lobby.
        _bonusThemeId = lobby.currentThemeId > 0 ? std::optional(lobby.currentThemeId) : std::nullopt;
        lobby.enterTheme(id, "pick_zorlex");
    };
    // Only the theme's loading package has to be present before the theme is entered. Its key is
    // part of cbKey, so different themes wait under different callback keys.
    const Package loading(DOWNLOAD_TYPE::THEMELOADING, *themeId);
    if (!downloads().needDownload(loading)) return enter();
    downloads().downloadRes({.package = loading, .onSuccess = enter, .cbKey = "BCtlEnterMiniGame_" + loading.key});
}

void ActivityBController::exitMiniGame() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // The inbox request is added before the scene changes below, so that it is in place when the
    // next scene is entered.
    if (RewardsCenterController::getInstance().getEnterSmokingHotMark(true))
        lobby.addEnterHandleData("enter_rewards_center_inbox", Value::map());
    if (_bonusThemeId)
        lobby.enterTheme(*_bonusThemeId);
    else if (const auto header = User::getInstance().header)
        header->toLobbyScene();
}

}
