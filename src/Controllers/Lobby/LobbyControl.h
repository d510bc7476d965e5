#pragma once
// The way into the lobby, and the levels from which features are open.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Event/EventGroup.h"

#include <string>
#include <string_view>

namespace ravo {

namespace EVENTNAMES {
EVENTS(LOBBY, OPENED)  // its scene stands, and what was queued for it begins to show
}

/// Why the lobby is asked for. The server's reply repeats it.
enum class LobbyFrom { Login = 1, Reconnect = 2, Theme = 3 };

class LobbyControl : public Single<LobbyControl> {
public:
    /// Asks the server for the lobby's content. The reply goes to every feature, last to the login, which opens the
    /// lobby when all is loaded. `themeId`: the slot that the player leaves.
    void sendEnterLobby(LobbyFrom from, int themeId = 0);
    void onEnterLobby(const Value& reply);
    /// Shows the lobby; the scene before it goes. `name` is that of its node.
    void initScene(std::string_view name, bool stopMusic = false);
    void playLobbyMusic();

    // From which level on a feature is open.
    int getDashboardLevel() const { return 3; }
    int getBadgeLevel() const { return 5; }
    int getMissionPassLevel() const { return 6; }
    int getBCNeedLevel() const { return 8; }
    int getStampLevel() const { return 10; }
    int getAtwLevel() const { return 12; }
    int getCashClubLevel() const { return 15; }
    int getMansionLevel() const { return 20; }
    int getLoungeLevel() const { return 25; }
    bool isLoungeAvailable() const;

    /// The image of an entry in the footer, for Sprite::create.
    std::string getFooterIcon(std::string_view group, std::string_view name) const;
};

}
