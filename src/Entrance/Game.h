#pragma once
// One run of the game: the App and what was started in it. A journey restarts it on the same data folder.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "engine/platform/Device.h"

#include <memory>
#include <string>

namespace ravo {

class GameHost;
class LocalHost;

struct GameOptions {
    AppOptions app;
    Platform platform = Platform::Android;
    std::string server;           ///< "host:port"; empty: the one of the configuration, else the built-in one
    GameHost* builtIn = nullptr;  ///< a server in this process; it outlives the game, also a restarted one
    Value builtInConfig;          ///< what the configuration says in addition while that server is used
    Value config;                 ///< for these runs, in place of what the install says: Config::set
};

class Game {
public:
    explicit Game(GameOptions options);  ///< throws std::invalid_argument when `server` is no address
    ~Game();
    App& app() { return *_app; }
    void restart();               ///< as if the player had closed and opened it
    void setOnline(bool online);  ///< false: the built-in server can't be reached

private:
    void start(double now = 0);  ///< by hand the clock goes on where it stood
    void chooseLine();
    GameOptions _options;
    bool _usesBuiltIn = false;
    std::unique_ptr<LocalHost> _host;
    std::unique_ptr<App> _app;
};

}
