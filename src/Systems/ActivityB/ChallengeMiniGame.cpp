/*
 * Opens a mini game as a slot and brings the player back afterwards. enterMiniGame() settles the
 * theme id, fetches its loading package if needed and then enters; exitMiniGame() uses the slot
 * remembered on entry to choose between that slot and the lobby.
 */
#include "src/Systems/ActivityB/ChallengeMiniGame.h"

#include "engine/base/SharedCallback.h"
#include "src/Absent/RewardsCenterController.h"
#include "src/Common/HeaderWidget.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Model/User.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityB/ChallengeGames.h"

namespace ravo {

void ChallengeMiniGame::enterMiniGame(std::optional<int> themeId, Once<> callback) {
    if (const BActivityCtl* game = challengeHub().games().adopted(); game && !themeId)
        themeId = game->getMiniGameThemeId();
    if (!themeId) return callback();
    const auto enter = [this, id = *themeId, entering = SharedCallback(std::move(callback))] {
        entering();
        LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
        // Read at the moment of entry, after a possible download, so the way back leads to the
        // slot the player is in by then. An id of 0 or less means no slot.
        _bonusThemeId = lobby.currentThemeId > 0 ? std::optional(lobby.currentThemeId) : std::nullopt;
        lobby.enterTheme(id, "pick_zorlex");
    };
    const Package loading(DOWNLOAD_TYPE::THEMELOADING, *themeId);
    if (!downloads().needDownload(loading)) return enter();
    downloads().downloadRes({.package = loading, .onSuccess = enter, .cbKey = "BCtlEnterMiniGame_" + loading.key});
}

void ChallengeMiniGame::exitMiniGame() {
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    // Queued before the scene changes, whichever of the two ways back is taken.
    if (RewardsCenterController::getInstance().getEnterSmokingHotMark(true))
        lobby.addEnterHandleData("enter_rewards_center_inbox", Value::map());
    if (_bonusThemeId)
        lobby.enterTheme(*_bonusThemeId);
    else if (const auto header = User::getInstance().header)
        header->toLobbyScene();
}

}
