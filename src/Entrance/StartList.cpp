// Everything that the start loads, in order: a feature stands behind what it builds on. A feature's load function says
// what it registers: replies, popups, lobby entries.

#include "src/Common/Config.h"
#include "src/Common/PackageFetch.h"
#include "src/Controllers/DeepLinkControl.h"
#include "src/Controllers/Download/Download.h"
#include "src/Controllers/Jackpot/Jackpot.h"
#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Lobby/Lobby.h"
#include "src/Controllers/Login/Login.h"
#include "src/Controllers/Theme/View/Slots.h"
#include "src/Entrance/StartSteps.h"
#include "src/Model/Levels.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/Reward/CommonReward.h"
#include "src/UI/Dialog/CommonDialogs.h"

namespace ravo {

namespace {

template <class T>
void make() {
    T::getInstance();
}

void loadConnection() {
    for (const std::string_view command : User::potpCommands)
        potp().registerCmd(command,
                           [](std::string_view cmd, const Value& data) { User::getInstance().oncmd(cmd, data); });
}

constexpr bool kEssential = true;

constexpr StartStep kSteps[] = {
    {"config", make<Config>, kEssential},
    {"Common/PackageFetch", loadPackages, kEssential},
    {"Model/Levels", make<Levels>, kEssential},
    {"Model/User", make<User>, kEssential},
    {"Network/Socket", loadConnection, kEssential},
    {"Systems/Reward", loadCommonRewards, kEssential},
    {"Controllers/LanguageController", make<LanguageController>},
    {"Controllers/Download", loadDownloads, kEssential},
    {"Controllers/Login", loadLogin, kEssential},
    {"Controllers/Lobby", loadLobby, kEssential},
    {"Controllers/Theme", loadSlots, kEssential},
    {"Controllers/Jackpot", loadJackpots},
    {"UI/Dialog/CommonDialogs", loadCommonDialogs},
    {"Controllers/DeepLinkControl", loadGiftsFromOutside},
};

}

std::span<const StartStep> startList() { return kSteps; }

}
