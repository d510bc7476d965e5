/*
 * Asks the server for the lobby, hands the reply round and builds the scene. A login sends its
 * request through the login's own path, any other reason straight through the socket, and both
 * name the reason so that the reply can be told apart. The reply only brings data; the scene is
 * built by a separate call to initScene, which also starts the queued popups.
 */
#include "src/Controllers/Lobby/LobbyControl.h"

#include "engine/base/Log.h"
#include "src/Absent/LoungeControl.h"
#include "src/Common/AudioControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/LoginHook.h"
#include "src/Common/Music.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/View/Header.h"
#include "src/Controllers/Lobby/View/LobbyView.h"
#include "src/Controllers/Reward/BalanceRepair.h"
#include "src/Controllers/SystemController.h"
#include "src/Event/EventCenter.h"
#include "src/Model/User.h"
#include "src/Network/ConnectLost.h"
#include "src/Network/LoginRequest.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

void LobbyControl::sendEnterLobby(LobbyFrom from, int themeId) {
    Value payload = Value::map({{"from", from}});
    // 0 stands for no slot, and then the field is left out.
    if (themeId) payload.set("theme_id", themeId);
    if (from == LobbyFrom::Login) return sendLoginRequest("enter_lobby", std::move(payload));
    // Who leaves a slot waits for his true balance: that question is not lost with the line.
    potp().send("enter_lobby", std::move(payload), from == LobbyFrom::Theme);
}

void LobbyControl::onEnterLobby(const Value& reply) {
    // Whatever happened in a slot: from here on the player has what the server says.
    const bool leftSlot = reply["from"].asInt() == static_cast<int64_t>(LobbyFrom::Theme);
    // Balances are taken only from a reply to leaving a slot, and only while the player is in the
    // lobby.
    if (leftSlot && isInLobby()) takeBalances(reply);
    // The list of slots comes first, so that the features called next already find the new one.
    LobbyThemeControl::getInstance().setThemeInfo(reply["theme_info"]);
    systems().oncmd("enter_lobby", reply);
    loginHook().onEnterLobby(reply);
}

void LobbyControl::initScene(std::string_view name, bool stopMusic) {
    auto lobby = std::make_unique<GameScene>(name);
    lobby->sceneName = "LobbyScene";
    // Must be read before enterScene puts the new scene in place of this one.
    if (scene()) lobby->from = scene()->sceneName;
    Node& layer = enterScene(std::move(lobby))->layer();
    layer.addChild(std::make_unique<LobbyView>());
    auto* header = layer.addChild(std::make_unique<Header>(), 1);
    header->curSceneName = "LobbyScene";
    slideIn(*header, {0, header->height()});

    potp().onLoginSuccess();
    state().appStartProgress = AppStartProgress::Enter_Lobby;
    state().isLaunching = false;
    // Set before handleEnterLobby, so that no slot counts as being played when the queued handlers
    // run.
    LobbyThemeControl::getInstance().currentThemeId = -1;
    // The namespace is needed: the parameter of the same name hides the function.
    if (stopMusic) ravo::stopMusic();
    playLobbyMusic();

    User& user = User::getInstance();
    user.setHeader(header);
    user.applyWaitingPurchases();
    user.setIsReady(true);
    popups().setPopupState(true);
    LobbyThemeControl::getInstance().handleEnterLobby();
    EventCenter::getInstance().pushEvent(EVENTNAMES::LOBBY::OPENED);
    ConnectLost::getInstance().clearDialog();
    if (potp().reconnectCount >= RVSocket::quickAttempts) ConnectLost::getInstance().show();
}

void LobbyControl::playLobbyMusic() {
    const Value& own = User::getInstance().music_normal;
    // Text that is no web address, or a web track that does not start, falls through to the
    // lobby's own music.
    if (own.text().starts_with("http") && AudioControl::getInstance().playWebMusic(std::string(own.text()))) return;
    playMusic("lobby_lobby");
}

bool LobbyControl::isLoungeAvailable() const {
    return LoungeControl::getInstance().isOpen() && User::getInstance().level >= getLoungeLevel();
}

std::string LobbyControl::getFooterIcon(std::string_view group, std::string_view name) const {
    return fmt::format("#lobby/textures/{}/{}.png", group, name);
}

}
