#pragma once
// The game connection from both of its ends, whatever carries it: a socket (Connection, MessageServer) or this very
// process (LocalHost). Client and server each know only their end.

#include "engine/base/Function.h"
#include "engine/base/Value.h"

#include <cstdint>
#include <functional>
#include <string>

namespace ravo {

/// On the game thread, never inside a call of the line. After `failed` or `lost` nothing more comes until the next
/// `connect`.
struct ConnectionEvents {
    std::function<void()> opened;
    std::function<void(const std::string& error)> failed;  ///< the attempt to connect
    std::function<void(const Value& message)> message;     ///< [command, payload, meta]; its form is not checked here
    std::function<void(const std::string& error)> lost;    ///< after `opened`, by the other side or the line
};

/// The client's end. It does not connect again by itself.
class ClientLine {
public:
    virtual ~ClientLine() = default;
    virtual void connect(const std::string& host, uint16_t port) = 0;  ///< an older connection is closed first
    virtual bool isOpen() const = 0;
    virtual bool send(const Value& message) = 0;  ///< false when not open, or when the message is too long
    virtual void close() = 0;                     ///< no event comes after it
};

using SessionId = uint64_t;  ///< one connection of one player; never used twice

/// A game server as its line sees it. All calls come on one thread.
class GameHost {
public:
    /// What the server asks of its line, on that same thread.
    class Line {
    public:
        virtual ~Line() = default;
        virtual void send(SessionId session, std::string message) = 0;  ///< UTF-8 JSON
        virtual void close(SessionId session) = 0;                      ///< no call of the session comes after it
        virtual void later(double seconds, Function<void()> call) = 0;
        virtual double now() const = 0;  ///< seconds since 1970, with fractions; it only grows
    };

    virtual ~GameHost() = default;
    virtual void start(Line& line) = 0;  ///< once, before everything else; the line outlives the server's work
    virtual void opened(SessionId) {}
    virtual void receive(SessionId session, std::string message) = 0;  ///< as it came: the server checks it
    virtual void closed(SessionId) {}                                  ///< by the player or the line
};

}
