// Everything that the start loads, in order: a feature stands behind what it builds on. A feature's load function says
// what it registers: replies, popups, lobby entries.

#include "src/Common/Config.h"
#include "src/Controllers/LanguageController.h"
#include "src/Controllers/Lobby/Lobby.h"
#include "src/Controllers/Login/Login.h"
#include "src/Entrance/StartSteps.h"
#include "src/Model/Levels.h"
#include "src/Model/Neighbours.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/Systems/CommonModules.h"
#include "src/Utils/Reports.h"

namespace ravo {

namespace {

template <class T>
void make() {
    T::getInstance();
}

void loadConnection() {
    neighbours().offer("ravo.potp.sendWithDelegate", [](const Value& args) { potp().send(args[0].text(), args[1]); });
    neighbours().offer("ravo.send_codeInfo", [](const Value& args) { send_codeInfo(args[0].text(), args[1]); });
    for (const std::string_view command : User::potpCommands)
        potp().registerCmd(command,
                           [](std::string_view cmd, const Value& data) { User::getInstance().oncmd(cmd, data); });
}

constexpr bool kEssential = true;

constexpr StartStep kSteps[] = {
    {"config", make<Config>, kEssential},
    {"Model/Levels", make<Levels>, kEssential},
    {"Model/User", make<User>, kEssential},
    {"Network/Socket", loadConnection, kEssential},
    {"Systems/CommonModules", loadCommonModules, kEssential},
    {"Controllers/LanguageController", make<LanguageController>},
    {"Controllers/Login", loadLogin, kEssential},
    {"Controllers/Lobby", loadLobby, kEssential},
};

}

std::span<const StartStep> startList() { return kSteps; }

}
