/*
 * Ties the lobby to the rest of the program: its music, the downloads' question whether the row of
 * cards moves, the "enter_lobby" reply and the "new_theme" notice. The callbacks hold no pointer,
 * but fetch the singleton at each call.
 */
#include "src/Controllers/Lobby/Lobby.h"

#include "src/Common/Music.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Lobby/View/NewSlotTip.h"
#include "src/Network/Socket.h"

namespace ravo {

void loadLobby() {
    setLobbyMusic([] { LobbyControl::getInstance().playLobbyMusic(); });
    downloads().setLobbyMoved([] { return LobbyThemeControl::getInstance().isLobbyMoved(); });
    potp().registerCmd("enter_lobby", [](const Value& reply) { LobbyControl::getInstance().onEnterLobby(reply); });

    HeaderFooterControl::getInstance().addHeaderTip("new_theme", newSlotTip);
}

}
