#pragma once
// The server's end of the game connection, on a loopback address. One thread of its own runs all of its handlers: a
// server that lives in them needs no locks.

#include "engine/base/Function.h"
#include "engine/base/Value.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>

namespace ravo {

class MessageServer {
public:
    using Peer = uint64_t;  ///< never used twice
    struct Handlers {
        std::function<void(Peer peer)> opened;
        std::function<void(Peer peer, const Value& message)> message;
        std::function<void(Peer peer)> closed;                  ///< by the other side
        std::function<void(Peer peer, std::string text)> text;  ///< in place of `message`: as it came, JSON or not
    };
    struct Options {
        uint16_t port = 0;             ///< 0: a free one
        std::string certificate, key;  ///< PEM files: speaks TLS
    };

    explicit MessageServer(Handlers handlers) : MessageServer(std::move(handlers), Options()) {}
    MessageServer(Handlers handlers, Options options);
    ~MessageServer();  ///< no handler runs after it

    uint16_t port() const;  ///< 0: it could not listen, and the log says why

    // From any thread.
    void send(Peer peer, const Value& message);
    void sendText(Peer peer, std::string text);    ///< JSON
    void sendBytes(Peer peer, std::string bytes);  ///< as they are: to play a server that talks nonsense
    void close(Peer peer);
    void run(Function<void()> call);  ///< on the server's thread
    void later(double seconds, Function<void()> call);

private:
    struct Server;
    std::unique_ptr<Server> _server;
};

}
