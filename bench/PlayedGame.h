#pragma once
// The whole game on a server in this process, without pictures. What the server does is no part of a figure.

#include "bench/Bench.h"
#include "engine/base/Log.h"
#include "rig/Journey.h"
#include "server/GameServer.h"
#include "server/WebServer.h"
#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Entrance/Game.h"
#include "src/Hosts/ActivityCenter/ActivityCenterControl.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/UI/Dialog.h"
#include "tests/engine/storage/TempFolder.h"

#include <fmt/ranges.h>

#include <optional>
#include <stdexcept>

namespace ravo::bench {

constexpr int64_t kDay = 86400;

/// Hands everything on to the server, and counts the time that it takes to answer.
class TimedHost final : public GameHost {
public:
    explicit TimedHost(GameHost& server) : _server(server) {}
    double seconds() const { return _seconds; }

    void start(Line& line) override { _server.start(line); }
    void opened(SessionId session) override { _server.opened(session); }
    void closed(SessionId session) override { _server.closed(session); }
    void receive(SessionId session, std::string message) override {
        _seconds += secondsOf([&] { _server.receive(session, std::move(message)); });
    }

private:
    GameHost& _server;
    double _seconds = 0;
};

/// What can't be done throws, and so does a fault of the game: work that was given up would make a fine figure.
class PlayedGame {
public:
    enum class Features { Off, On };

    /// The player is at a level where every feature is open.
    explicit PlayedGame(Features features) : _server({.featuresOn = features == Features::On}) {
        log::setLevel(log::Level::Error);
        order("level 200");
    }

    server::GameServer& server() { return _server; }

    void order(const std::string& text) {
        if (!_server.command(text)) throw std::runtime_error("the server does not know: " + text);
    }

    /// Puts every activity of the registry on the schedule, until so many seconds from now. The game must run.
    void scheduleAll(int64_t seconds) {
        for (const server::Tables::Activity& activity : _server.tables().activities())
            if (!activity.ids.empty()) _server.calendar().switchOn(activity.ids.front(), seconds);
    }

    /// From the start to the lobby, on what earlier runs have left on the device.
    void start() {
        _game.emplace(GameOptions{.app = {.dataDir = _folder.path(), .draws = false},
                                  .builtIn = &_host,
                                  .builtInConfig = Value::map({{"resourceServer", _web.url("/packages/")}})});
        playUntil("the login", [] { return isInLobby() || findShown("btn_guest"); });
        if (!isInLobby()) Journey(*_game, _faults, {}).step("tap btn_guest");
        playUntil("the lobby", [] { return isInLobby(); });
    }

    /// The next run's clock begins where this one's did: the server's goes on.
    void quit() {
        _server.advanceClock(app().clock().monotonic());
        _game.reset();
    }

    /// To a lobby at rest, with every activity running since before the login.
    void startWithAllActivities() {
        start();
        scheduleAll(kDay);
        quit();
        start();
        comeToRest();
        if (activityCenter().lists().lobbyDisplayList.size() < _server.tables().activities().size())
            throw std::runtime_error("not all activities run");
    }

    void enterSlot(int id) {
        LobbyThemeControl::getInstance().enterTheme(id);
        playUntil("the slot", [] { return themeCtl() && themeCtl()->isFinishTryingEnter(); });
    }

    /// Closes popups until none has come for a while.
    void comeToRest() {
        constexpr int kQuietFrames = 3 * 60;
        int quiet = 0;
        playUntil("the last popup", [&quiet] {
            quiet = closeDialog() ? 0 : quiet + 1;
            return quiet > kQuietFrames;
        });
    }

    template <class Test>
    void playUntil(const std::string& what, Test test) {
        constexpr int kMostFrames = 5 * 60 * 60;
        for (int frames = 0; !test(); ++frames) {
            if (frames > kMostFrames)
                throw std::runtime_error(fmt::format("{} does not come: {}", what, fmt::join(shownTexts(), ", ")));
            app().frame();
        }
    }

    /// The processor time of that work on the game thread, without the server's share.
    template <class Work>
    double clientSeconds(Work work) {
        const double ofServer = _host.seconds();
        const double seconds = secondsOf(work) - (_host.seconds() - ofServer);
        if (const std::string faults = _faults.unexpected(); !faults.empty()) throw std::runtime_error(faults);
        return seconds;
    }

private:
    /// False when none is open.
    static bool closeDialog() {
        for (const auto& child : scene()->children()) {
            auto* dialog = dynamic_cast<Dialog*>(child.get());
            if (!dialog) continue;
            if (dialog->visible() && !dialog->isHiding()) dialog->hide();
            return true;
        }
        return false;
    }

    FaultWatch _faults;
    const TempFolder _folder;
    server::WebServer _web;
    server::GameServer _server;
    TimedHost _host{_server};
    std::optional<Game> _game;
};

}
