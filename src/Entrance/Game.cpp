#include "src/Entrance/Game.h"

#include "engine/platform/Device.h"
#include "src/Common/GameScene.h"
#include "src/Systems/CommonModules.h"

namespace ravo {

Game::Game(GameOptions options) : _options(std::move(options)) { start(); }
Game::~Game() = default;

void Game::restart() {
    _app.reset();
    start();
}

void Game::start() {
    _app = std::make_unique<App>(_options.app);
    _app->device().setPlatform(_options.platform);
    loadCommonModules();
    enterScene(std::make_unique<GameScene>("LoginScene"));
}

}
