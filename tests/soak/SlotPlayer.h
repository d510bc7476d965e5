#pragma once
// A player of the slots who never tires: the whole game in this process, with his fingers on it, faster than real time.

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"
#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Theme/ThemeControl.h"
#include "src/Entrance/Game.h"
#include "src/Journey/Journey.h"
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

/// What luck alone brings too seldom.
inline constexpr std::pair<int, const char*> kWishes[] = {{101, "big"},
                                                          {101, "levelup"},
                                                          {102, "free"},
                                                          {102, "bonus"},
                                                          {102, "free bonus"},
                                                          {102, "jackpot mini"},
                                                          {102, "levelup free"},
                                                          {102, "jackpot grand free"},
                                                          {102, "levelup bonus"},
                                                          {102, "jackpot major bonus"},
                                                          {103, "respin"},
                                                          {103, "wheel"},
                                                          {103, "respin wheel"},
                                                          {103, "respin big"},
                                                          {103, "levelup respin"},
                                                          {103, "levelup wheel"}};

class SlotPlayer {
protected:
    /// `host` is the server, or what stands between it and the game.
    SlotPlayer(server::GameServer& server, GameHost& host, uint64_t seed)
        : _random(seed),
          _server(server),
          _game({.app = {.dataDir = _folder.path(), .draws = false, .seed = seed},
                 .builtIn = &host,
                 .builtInConfig = Value::map({{"logCollector", _web.url("")},
                                              {"consentServer", _web.url("")},
                                              {"resourceServer", _web.url("/packages/")}})}) {}

    size_t pick(size_t count) { return static_cast<size_t>(_random.whole(0, static_cast<int64_t>(count) - 1)); }
    bool chance(double part) { return _random.real() < part; }

    void frames(double seconds) {
        constexpr double kFrame = 0.05;  // long ones: the rules don't care
        for (double played = 0; played < seconds; played += kFrame) _game.app().frame(kFrame);
    }
    void wait(const char* what, const std::function<bool()>& test) {
        for (double waited = 0; !test(); waited += 0.25) {
            if (waited > kPatience) throw Fault(fmt::format("{} did not come; {}", what, where()));
            press();
            frames(0.25);
        }
    }

    /// Into the slot, from wherever he is.
    void comeIn() {
        wait("the slot", [this] {
            if (ThemeControl* slot = themeCtl(); inTheme() && slot) {
                if (!slot->isFinishTryingEnter()) return false;
                if (slot->getThemeId() == _theme) return true;
                slot->getHeader()->toLobbyScene();
            }
            if (!isInLobby() || User::getInstance().coins != account().balance()) return false;
            choose();
            return false;
        });
    }
    void choose() {
        constexpr int kEnoughForAllSlots = 100'000;
        if (account()["experience"].asNumber() < kEnoughForAllSlots) account().set("experience", kEnoughForAllSlots);
        LobbyThemeControl::getInstance().enterTheme(_theme);
    }
    void wish() {
        const auto& [theme, words] = kWishes[pick(std::size(kWishes))];
        if (theme == _theme) _server.command(fmt::format("slot {}", words));
    }
    static bool rests() {
        const ThemeControl* slot = themeCtl();
        return slot && slot->isFinishTryingEnter() && !slot->inSpinOrFeature() && !slot->isSpinOrFeatureState() &&
               !slot->isAutoSpin() && !slot->isProcessing;
    }

    /// A finger on what waits for one: what stands in the way of the next spin, top-most first.
    void press() {
        for (const char* name : {"btn_guest", "root.btn", "btn_ok", "btn_close", "btn_reconnect"})
            if (const Node* button = findShown(name)) return tap(*button);
        if (const ThemeControl* slot = themeCtl(); slot && slot->stageName != Stage::BaseGame)
            for (int i = 0; i < 4; ++i)
                if (const Node* drum = findShown(fmt::format("drum{}", 1 + pick(15)))) return tap(*drum);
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
    std::string where() {
        std::string texts;
        for (const std::string& text : shownTexts()) texts += " | " + text;
        const ThemeControl* slot = themeCtl();
        return fmt::format("slot {}, scene {}, client {:.0f}, server {}, round {}, spinning {}, result {}{}", _theme,
                           scene() ? scene()->sceneName : "none", User::getInstance().coins, account().balance(),
                           json::write(account()["rounds"][_theme]), slot && slot->spinning,
                           slot ? json::write(slot->rets) : "none", texts);
    }

    static constexpr double kPatience = 240;  // seconds of game time in which something must go on
    int _theme = 0;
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
