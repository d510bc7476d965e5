#pragma once
// Brings a game server to a port of this machine.

#include "engine/base/Clock.h"
#include "engine/net/Line.h"
#include "engine/net/MessageServer.h"

#include <latch>

namespace ravo::server {

class SocketHost final : private GameHost::Line {
public:
    /// From here until its end the server belongs to the thread of the port.
    explicit SocketHost(GameHost& server, MessageServer::Options options = {});
    uint16_t port() const { return _port.port(); }  ///< 0: it could not listen, and the log says why

private:
    void send(SessionId session, std::string message) override { _port.sendText(session, std::move(message)); }
    void close(SessionId session) override { _port.close(session); }
    void later(double seconds, Function<void()> call) override { _port.later(seconds, std::move(call)); }
    double now() const override { return _start + _clock.monotonic(); }
    GameHost& server();

    GameHost& _server;
    const SystemClock _clock;
    const double _start;  // of the clock's count, in seconds since 1970
    std::latch _ready{1};
    bool _started = false;
    MessageServer _port;
};

}
