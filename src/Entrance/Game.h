#pragma once
// One run of the game: the App and what was started in it. A journey restarts it on the same data folder.

#include "engine/App.h"
#include "engine/platform/Device.h"

#include <memory>
#include <string>

namespace ravo {

struct GameOptions {
    AppOptions app;
    Platform platform = Platform::Android;
    std::string server;  ///< "host:port"; empty: the built-in local one
};

class Game {
public:
    explicit Game(GameOptions options);
    ~Game();
    App& app() { return *_app; }
    void restart();  ///< as if the player had closed and opened it

private:
    void start();
    GameOptions _options;
    std::unique_ptr<App> _app;
};

}
