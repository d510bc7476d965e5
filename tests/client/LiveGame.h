#pragma once
// The fixture of a feature's tests: the real game on the built-in server, without pictures. A test fails on any fault
// that it has not announced.
//
//   struct BadgeTest : LiveGame {
//       BadgeTest() { logIn({"on badge", "level 20"}); }
//   };

#include "engine/App.h"
#include "engine/base/Value.h"

#include <gtest/gtest.h>

#include <source_location>

namespace ravo {

class Journey;
class Node;
class Playthrough;
namespace server {
class Account;
class GameServer;
}

class LiveGame : public testing::Test {
protected:
    using Caller = std::source_location;
    LiveGame();
    ~LiveGame() override;

    // Playing. What can't be done fails the test at the caller's line.
    void step(const std::string& line, Caller caller = Caller::current());   ///< any step of docs/journeys.md
    void order(const std::string& text, Caller caller = Caller::current());  ///< to the server: "cut after login"
    /// Gives the orders, then starts the game, or starts it again, and plays until the lobby shows.
    void logIn(const std::vector<std::string>& orders = {}, Caller caller = Caller::current());
    void tap(const std::string& path, Caller caller = Caller::current());
    void play(double seconds) { app().play(seconds); }
    void expectFault(std::string part);  ///< before it happens

    // Looking. Paths are those of journeys.
    Node* shown(const std::string& path) const;         ///< nullptr when no such node shows
    std::string textOf(const std::string& path) const;  ///< of a label that shows; else empty
    bool showsText(const std::string& part) const;
    std::vector<Value> sent(std::string_view command) const;  ///< the payloads that reached the server, oldest first
    server::GameServer& gameServer();
    server::Account& account();  ///< the server's record of the player
    Journey& journey();

private:
    std::vector<std::pair<std::string, Value>> _requests;
    std::unique_ptr<Playthrough> _playthrough;
};

}
