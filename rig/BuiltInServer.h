#pragma once
// What the game is played against unless --server names another. It outlives the game, also one that restarts.

#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Entrance/Game.h"

namespace ravo {

struct BuiltInServer {
    /// Without `keepsAccounts` they live in memory.
    BuiltInServer(const AppOptions& app, bool featuresOn, bool keepsAccounts = true);
    GameOptions with(GameOptions options);  ///< the same options, played against this server

    server::GameServer game;
    const std::unique_ptr<server::WebServer> web;
};

}
