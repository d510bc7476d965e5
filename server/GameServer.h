#pragma once
// The game server that the client is run and tested against: one object on one thread, whose time is its line's.
// docs/protocol.md says what it answers, server/Features.cpp where. Its namespace keeps it apart from the client, which
// may be in the same program.

#include "engine/base/Clock.h"
#include "engine/net/Line.h"
#include "server/Accounts.h"
#include "server/Calendar.h"
#include "server/Misbehaviour.h"
#include "server/Request.h"
#include "server/Tables.h"
#include "server/slots/Jackpots.h"

#include <deque>
#include <map>
#include <set>
#include <string>

namespace ravo::server {

class GameServer final : public GameHost {
public:
    struct Options {
        std::string folder;           ///< keeps the players; empty: they live as long as this object
        std::string tables;           ///< what client and server both know; empty: the build's
        uint64_t seed = 1;            ///< of all chance: the same one brings the same game
        bool featuresOn = false;      ///< false: each feature is off until it is ordered on
        bool unknownIsFault = false;  ///< its only client is ours, so a command that it lacks is a fault
    };
    GameServer() : GameServer(Options()) {}
    explicit GameServer(Options options);

    Accounts& accounts() { return _accounts; }
    const Tables& tables() const { return _tables; }
    Jackpots& jackpots() { return _jackpots; }
    Calendar& calendar() { return _calendar; }
    const Calendar& calendar() const { return _calendar; }
    Random& random() { return _random; }
    Commands& commands() { return _commands; }
    double now() const;     ///< seconds since 1970, by the server's clock
    int64_t today() const;  ///< when its day began
    void advanceClock(double seconds) { _ahead += seconds; }
    bool isOn(const std::string& feature) const { return _commands.isOn(feature); }

    void logIn(Visitor& visitor, Account& account);
    void push(std::string_view command, const Value& payload = Value::map());  ///< to all who are logged in

    Misbehaviour& misbehave() { return _misbehaviour; }
    /// An order by a text: "cut after login", "slot free". False when it says nothing that the server knows.
    bool command(const std::string& text) { return _misbehaviour.command(text) || _commands.order(*this, text); }

    /// For tests: sees every request that arrives.
    void observe(std::function<void(const Request&)> observer) { _observer = std::move(observer); }

    void start(Line& line) override;
    void opened(SessionId session) override;
    void receive(SessionId session, std::string message) override;
    void closed(SessionId session) override;

private:
    friend class Misbehaviour;
    struct Connection {
        Visitor visitor;
        std::deque<std::string> delayed;
        double until = 0;  // the last of them leaves
    };

    void handle(Connection& connection, const Value& message);
    Value answer(Request& request, bool again);
    Value run(Request& request, const Commands::Command& command, bool again);
    bool isRepeat(const Request& request, bool resent);
    void send(Connection& connection, std::string text);
    void hangUp(SessionId session);

    Line* _line = nullptr;
    Tables _tables;
    Accounts _accounts;
    Jackpots _jackpots;
    Calendar _calendar{*this};
    Random _random;
    Commands _commands;
    Misbehaviour _misbehaviour;
    std::map<SessionId, Connection> _connections;
    std::map<int64_t, int64_t> _newestStamps;  // by player, since his last "login"
    std::set<std::string> _unknown;            // commands that were asked for in vain
    double _ahead = 0;                         // of the line's clock
    bool _unknownIsFault;
    std::function<void(const Request&)> _observer;
};

}
