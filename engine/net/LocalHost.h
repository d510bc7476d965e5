#pragma once
// A game server in the client's own process. Messages go over as text, as on a socket; what is sent in one frame is
// answered in the next, on the client's clock: a journey runs faster than real time and the same on every run.

#include "engine/base/Clock.h"
#include "engine/base/Scheduler.h"
#include "engine/net/Line.h"

#include <memory>
#include <set>
#include <vector>

namespace ravo {

/// Outlives the App, as a server does: the next App attaches again.
class LocalHost final : private GameHost::Line {
public:
    LocalHost(GameHost& server, double now);

    /// The server's time moves with this clock's, once a frame; turning the device's clock does not turn the server's.
    void attach(Scheduler& frames, const Clock& clock);
    std::unique_ptr<ClientLine> line(ConnectionEvents events);
    void setReachable(bool reachable);  ///< false cuts open lines, and nobody gets through
    double now() const override { return _now; }

private:
    struct End;
    class Client;
    using Calls = std::vector<Function<void()>>;

    void send(SessionId session, std::string message) override;
    void close(SessionId session) override;
    void later(double seconds, Function<void()> call) override { _timers.once(seconds, std::move(call)); }

    void advance(double seconds);
    void connect(const std::shared_ptr<End>& end);
    void hangUp(SessionId session, const std::string& why);
    void tellClosed(SessionId session);
    std::shared_ptr<End> endOf(SessionId session) const;

    GameHost& _server;
    double _now;
    bool _reachable = true;
    Scheduler _timers;
    std::vector<std::weak_ptr<End>> _ends;
    Calls _toServer, _toClient;
    std::set<SessionId> _sessions;  ///< as the server knows them
    SessionId _last = 0;
};

}
