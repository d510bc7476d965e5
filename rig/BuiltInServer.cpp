/*
 * Starts the game server and a web server and rewrites the game's options so that its addresses
 * point at them. The addresses contain the port the web server got, so they can only be made after
 * construction.
 */
#include "rig/BuiltInServer.h"

#include "engine/storage/WholeFile.h"

#include <cstdlib>
#include <random>

namespace ravo {

namespace {

/// The packages that were fetched are known by their address: it stays the same as long as its port is free.
std::unique_ptr<server::WebServer> startWebServer(const std::string& dataDir) {
    const std::string portFile = dataDir + "/server/web_port";
    uint16_t port = 0;
    // A missing file, or one without a number, gives port 0: no port is remembered.
    if (!dataDir.empty()) port = static_cast<uint16_t>(std::atoi(readWhole(portFile).value_or("").c_str()));
    auto web = std::make_unique<server::WebServer>(server::WebServer::Options{.port = port});
    // Port 0 here means that the server did not get the remembered port, so another is started
    // with default options.
    if (!web->port()) web = std::make_unique<server::WebServer>();
    if (!dataDir.empty() && web->port() != port) writeWhole(portFile, std::to_string(web->port()));
    return web;
}

}

// Accounts that are not kept leave the game server without a folder, but the web port is still
// remembered in the data folder.
BuiltInServer::BuiltInServer(const AppOptions& app, bool featuresOn, bool keepsAccounts)
    : game({.folder = app.dataDir.empty() || !keepsAccounts ? "" : app.dataDir + "/server",
            .seed = app.manualClock ? 1 : std::random_device()(),  // a headless play is the same on every run
            .featuresOn = featuresOn,
            .unknownIsFault = true}),
      web(startWebServer(app.dataDir)) {}

GameOptions BuiltInServer::with(GameOptions options) {
    options.builtIn = &game;
    options.builtInConfig = Value::map({{"logCollector", web->url("")},
                                        {"consentServer", web->url("")},
                                        {"resourceServer", web->url("/packages/")},
                                        {"store_link", web->url("/store")},
                                        {"event_page_link", web->url("/events")},
                                        {"survey_link", web->url("/survey")}});
    return options;
}

}
