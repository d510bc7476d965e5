#pragma once
// What the whole client knows about this run. Small on purpose: what belongs to the player is in User.

#include "engine/App.h"

#include <map>
#include <string>

namespace ravo {

/// How far the start has come.
enum class AppStartProgress {
    Main = 0,
    Launch = 1,
    Code_update_start = 2,
    Launch_End = 3,
    Reuire_End = 4,
    Connect_Socket = 5,
    Socket_Open = 6,
    Login_Send = 7,
    Login_Success = 8,
    Load_End = 9,
    Enter_Lobby = 10,
};

struct RavoState : Single<RavoState> {
    std::string UUID;            ///< the device's id
    int64_t user_id = 0;         ///< of the last login; 0 before the first
    std::string SessionId;       ///< of the last pre-login reply; empty before the first one
    std::string resourceServer;  ///< base URL of the packages and single files
    std::string logCollector;    ///< base URL of the log collector; empty: reports only go to the log
    std::string consentServer;   ///< base URL of the consent-record service and the legal pages
    AppStartProgress appStartProgress = AppStartProgress::Main;
    bool isLaunching = true;    ///< until the lobby is first entered
    bool hasSpun = false;       ///< in any slot
    double gameLaunchTime = 0;  ///< seconds, local clock
    double stepLaunchTime = 0;
    std::map<std::string, double> RECORD_TIME;  ///< seconds, local clock, at which the start reached each of its steps
    bool appDebugMode = false;                  ///< debug builds: reports stay here, errors are shown
};

inline RavoState& state() { return RavoState::getInstance(); }

}
