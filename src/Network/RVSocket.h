#pragma once
// Holds the line to the game server: after a loss it connects again by itself, and reports each attempt that failed.

#include "engine/App.h"
#include "engine/base/Handle.h"
#include "engine/net/Line.h"

#include <functional>
#include <memory>
#include <string>

namespace ravo {

/// What the connection tells.
enum class MessageType {
    socket_open = 2,
    socket_message = 3,  ///< the message itself
    socket_error = 4,    ///< an attempt to connect failed; {error}, as the others
    socket_close = 5,    ///< an open connection was lost
    download = 6,        ///< of the downloader: a file's saved name
    enter_background = 7,
    enter_foreground = 8,
    msg_internal_error = 9,
};

class RVSocket : public Tracked {
public:
    using Event = std::function<void(MessageType kind, const Value& data)>;
    /// Makes the line for the events: a Connection unless the game brings another.
    using MakeLine = std::function<std::unique_ptr<ClientLine>(ConnectionEvents events)>;

    /// After so many failed attempts in a row the player is told, and it tries less often.
    static constexpr int quickAttempts = 10;

    explicit RVSocket(Event event);  ///< events come between frames, never inside a call
    ~RVSocket() override;
    void setLine(MakeLine make);

    void init(const std::string& host, int port);              ///< connects
    void changeServerPort(const std::string& host, int port);  ///< for the next connection
    void reconnect();                                          ///< at once, in place of what it has
    void closeSkt();                                           ///< and stays closed, without an event
    bool sendTable(const Value& message);

    /// The gate that the server's answer to a login opens. It closes when the connection is lost.
    bool canSendMsg() const { return _gateOpen; }
    void setSendFlag(bool open) { _gateOpen = open; }

    const std::string& getCurrentSessionId() const { return _session; }  ///< new with each connection; else empty
    /// How many attempts it makes while the app is in the background; then it waits for the player.
    void setMaxReconnectCountInBg(int count) { _mostInBackground = count; }

private:
    void connect();
    double pause() const;  ///< seconds until the next attempt
    void lost(MessageType kind, const std::string& error);

    Event _event;
    MakeLine _makeLine;
    std::unique_ptr<ClientLine> _line;
    std::string _host, _session;
    int _port = 0;
    int _opened = 0;
    int _failures = 0;           ///< since a connection opened, or the player asked
    int _withoutLogin = 0;       ///< connections in a row that ended before the server had answered a login
    int _inBackground = 0;       ///< attempts since the app went there
    int _mostInBackground = -1;  ///< -1: as many as it takes
    bool _gateOpen = false;
    Scheduler::Id _next = 0;
};

}
