#pragma once
// The whole game on the built-in server, driven by journey steps: what `ravo --journey`, `ravo --popup` and the
// fixture LiveGame have in common. No frame has run when it is made, so first orders take effect before the login.

#include "rig/BuiltInServer.h"
#include "rig/Journey.h"

namespace ravo {

class Playthrough {
public:
    explicit Playthrough(GameOptions options, std::string pictureFolder = ".");

    Journey& journey() { return _journey; }
    server::GameServer& server() { return _server.game; }
    server::Account* account();  ///< of the player who is logged in, or nullptr

    /// Plays a journey file and then compares the balances with the ledger. Returns what went wrong, or an empty text.
    std::string play(const std::string& file);

private:
    /// The data folder, so that a game that is started again finds its data. A temporary one unless one was named.
    struct DataFolder {
        explicit DataFolder(std::string& dataDir);
        ~DataFolder();
        std::string temporary;
    };

    void addServerSteps();
    void addLedgerSteps();

    FaultWatch _faults;
    DataFolder _folder;
    BuiltInServer _server;
    Game _game;
    Journey _journey;
    bool _endsOnLedger = true;
};

}
