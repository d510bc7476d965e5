/*
 * Builds one run of the game from its options and tears it down again for a restart. start creates
 * the App, lays the configuration in layers, decides between a named server and the built-in one,
 * fills the run's state and device services, and then hands over to Entrance. The order matters:
 * the server choice reads the configuration, and the connection line has to be in place before
 * Entrance connects. Across a restart the App is replaced, while the options and the built-in host
 * stay.
 */
#include "src/Entrance/Game.h"

#include "engine/net/LocalHost.h"
#include "engine/platform/Device.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Purchase/PracticeBilling.h"
#include "src/Entrance/Entrance.h"
#include "src/Entrance/ServerChoice.h"
#include "src/Hosts/Ads/PracticeAds.h"
#include "src/Hosts/Login/PracticeSignIn.h"
#include "src/Hosts/Login/View/LoginView.h"
#include "src/Network/Socket.h"

#include <random>
#include <stdexcept>

namespace ravo {

namespace {

bool isThisMachine(std::string_view host) { return host == "localhost" || host == "127.0.0.1" || host == "::1"; }

}

Game::Game(GameOptions options) : _options(std::move(options)) {
    // Checked before start, so a malformed address throws while no App exists yet.
    if (!_options.server.empty() && !parseServer(_options.server))
        throw std::invalid_argument("--server wants HOST:PORT, not " + _options.server);
    if (!_options.server.empty()) _options.config.set("server", _options.server);
    start();
}

// Defined here because the header knows LocalHost by a forward declaration alone, and unique_ptr
// needs the full type to delete it.
Game::~Game() = default;

void Game::restart() {
    // The time must be read before the App goes, as the clock belongs to it.
    const double now = _app->clock().now();
    _app.reset();
    start(now);
}

void Game::setOnline(bool online) {
    // Without the built-in server there is no host, and the call has no effect.
    if (_host) _host->setReachable(online);
}

void Game::start(double now) {
    _app = std::make_unique<App>(_options.app);
    // The first start passes 0, which leaves a manual clock at its own time.
    if (ManualClock* clock = _app->manualClock(); clock && now) clock->setWallClock(now);
    _app->device().setPlatform(_options.platform);
    // By hand the same chances on every run; else of each player's own.
    if (!_app->manualClock()) _app->random().seed(std::random_device()());

    Config& config = Config::getInstance();
    for (const auto& [key, value] : _options.config.fields()) config.set(key, value);
    RavoState& run = state();
    run.appDebugMode = config.all().has("appDebugMode");  // test builds choose their server in their own way
    // The options are already in the configuration here, so a server given there wins over the
    // built-in one.
    _usesBuiltIn = _options.builtIn && chooseServer().host.empty();
    // Set after the options, so for a key in both the built-in server's value holds.
    if (_usesBuiltIn)
        for (const auto& [key, value] : _options.builtInConfig.fields()) config.set(key, value);
    run.UUID = getDeviceId();
    run.gameLaunchTime = run.stepLaunchTime = _app->clock().now();
    run.resourceServer = config.text("resourceServer");
    run.logCollector = config.text("logCollector");
    run.consentServer = config.text("consentServer");
    Reports::getInstance();  // from here on faults are reported

    if (_usesBuiltIn || isThisMachine(chooseServer().host)) {
        _app->device().services().billing = std::make_unique<PracticeBilling>();
        // A journey stocks them itself.
        _app->device().services().ads = std::make_unique<PracticeAds>(!_app->manualClock());
        if (!_app->manualClock()) _app->device().services().signIn = std::make_unique<PracticeSignIn>();
    }

    chooseLine();
    enterLoginScene();
    Entrance::getInstance().loadEntranceCode();
}

void Game::chooseLine() {
    if (!_usesBuiltIn) return;
    // Made once and kept over restarts, so what the server holds survives; attach then ties it to
    // the new App's scheduler and clock.
    if (!_host) _host = std::make_unique<LocalHost>(*_options.builtIn, _app->clock().now());
    _host->attach(_app->scheduler(), _app->clock());
    potp().socket().setLine([this](ConnectionEvents events) { return _host->line(std::move(events)); });
}

}
