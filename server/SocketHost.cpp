/*
 * Connects one game server to a network port. Each port event passes through server(), which waits
 * until construction is over and starts the game server before the first event reaches it.
 */
#include "server/SocketHost.h"

namespace ravo::server {

// now() adds the monotonic clock to an offset taken once here, so a later change of the system
// time can't make the game's time jump.
SocketHost::SocketHost(GameHost& server, MessageServer::Options options)
    : _server(server),
      _start(_clock.now() - _clock.monotonic()),
      _port({.opened = [this](SessionId session) { this->server().opened(session); },
             .closed = [this](SessionId session) { this->server().closed(session); },
             .text = [this](SessionId session, std::string text) { this->server().receive(session, std::move(text)); }},
            std::move(options)) {
    _ready.count_down();
}

/// The first player may be there before the port is whole.
GameHost& SocketHost::server() {
    _ready.wait();
    if (!std::exchange(_started, true)) _server.start(*this);
    return _server;
}

}
