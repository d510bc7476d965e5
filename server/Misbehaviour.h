#pragma once
// What the server does wrong, or to its players, because a test or a journey tells it to.

#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <vector>

namespace ravo::server {

class GameServer;

class Misbehaviour {
public:
    enum class Fault {
        CutBefore,  ///< hangs up instead of handling the request
        CutAfter,   ///< handles it, and hangs up instead of answering
        Repeat,     ///< answers twice
        Late,       ///< other answers overtake this one
        Nonsense,   ///< answers nothing that a server would say
    };
    enum class Ban { None, Short, Long, Frozen };

    explicit Misbehaviour(GameServer& server) : _server(server) {}

    /// At the next request of that command, or at the next of all.
    void next(Fault fault, std::string command = {}, double seconds = 0);
    void repeatAll() { _repeatsAll = true; }  ///< every stamped reply from now on
    void forgetPlanned() { _planned.clear(); }
    void delay(double seconds) { _delay = seconds; }           ///< every answer, in order, until told otherwise
    void putOffLogin(int seconds) { _loginPutOff = seconds; }  ///< the next "login" or "reconnect"
    void ban(Ban kind, double seconds = 0);                    ///< whoever logs in, until told otherwise
    void kickOff();                                            ///< as if the players had logged in on other devices
    void push(std::string_view command);                       ///< without a request, to all who are logged in
    void crossDay();                                           ///< the server's clock jumps to the next day

    bool command(const std::string& text);  ///< docs/protocol.md lists them

    // The server asks.
    struct Planned {
        Fault fault;
        std::string command;
        double seconds;
    };
    std::optional<Planned> take(std::string_view command);
    bool repeatsAll() const { return _repeatsAll; }
    double delay() const { return _delay; }
    Value insteadOf(std::string_view command);  ///< the reply that a ban or a put-off login gets; else none

private:
    GameServer& _server;
    std::vector<Planned> _planned;
    double _delay = 0, _banUntil = 0;
    int _loginPutOff = 0;
    bool _repeatsAll = false;
    Ban _ban = Ban::None;
};

}
