#pragma once
// What the soak players share: the whole game in this process, with their fingers on it, faster than real time.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"
#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Entrance/Game.h"
#include "src/Model/User.h"
#include "tests/engine/storage/TempFolder.h"

#include <malloc.h>

#include <cstdio>
#include <cstdlib>
#include <stdexcept>

namespace ravo {

struct Fault : std::runtime_error {
    using runtime_error::runtime_error;
};

class SoakPlayer {
protected:
    /// `host` is the server, or what stands between it and the game.
    SoakPlayer(server::GameServer& server, GameHost& host, uint64_t seed)
        : _random(seed),
          _server(server),
          _game({.app = {.dataDir = _folder.path(), .draws = std::getenv("RAVO_PICTURE") != nullptr, .seed = seed},
                 .builtIn = &host,
                 .builtInConfig = Value::map({{"logCollector", _web.url("")},
                                              {"consentServer", _web.url("")},
                                              {"resourceServer", _web.url("/packages/")}})}) {}

    size_t pick(size_t count) { return static_cast<size_t>(_random.whole(0, static_cast<int64_t>(count) - 1)); }
    bool chance(double part) { return _random.real() < part; }

    void frames(double seconds) {
        for (double played = 0; played < seconds; played += _frameLength) _game.app().frame(_frameLength);
    }

    void tap(const Node& node) { touch(node.worldPoint(node.size().center()), 0.05); }
    void touch(Vec2 at, double seconds) {
        _game.app().input().touchBegan(at);
        frames(seconds);
        _game.app().input().touchEnded(at);
    }
    void tapAnywhere() {
        const Size window = app().view().size();
        touch({window.width * static_cast<float>(_random.real()), window.height * static_cast<float>(_random.real())},
              chance(0.2) ? 1.2 : 0.05);
    }

    server::Account& account() {
        server::Account* found = _server.accounts().find(User::getInstance().user_id);
        if (!found) throw Fault("nobody has logged in");
        return *found;
    }
    /// A present, or a loss: both sides know of it.
    void give(int64_t coins) {
        account().book(server::Money::Coins, coins, "soak", 0);
        User::getInstance().addCoins(static_cast<double>(coins));
    }

    static size_t memory() {
        malloc_trim(0);
        return mallinfo2().uordblks;
    }

    double _frameLength = 0.05;  // long ones: the rules don't care
    Random _random;
    TempFolder _folder;  // of the device: it outlives the game
    server::WebServer _web;
    server::GameServer& _server;
    Game _game;
};

/// The main of a program that plays until `play` throws a fault.
inline int report(const char* program, const std::function<void(uint64_t seed)>& play) {
    const char* seed = std::getenv("RAVO_SEED");
    log::setLevel(std::getenv("RAVO_VERBOSE") ? log::Level::Debug : log::Level::Error);
    try {
        play(seed ? std::strtoull(seed, nullptr, 10) : 1);
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s: %s\n", program, fault.what());
        return 1;
    }
}

}
