/*
 * Joins a server and its clients on one thread through two queues of calls, one for each
 * direction. Connecting, sending and closing only queue the news for the other side; advance()
 * moves the time, runs the timers and then empties both queues. A session number ties the two ends
 * together. Queued calls carry the number and look it up when they run, so news for a session that
 * has since closed or been replaced finds nobody.
 */
#include "engine/net/LocalHost.h"

#include "engine/base/Guard.h"
#include "engine/base/Log.h"

#include <algorithm>

namespace ravo {

/// The client's end as the server's side knows it. What was meant for an older session finds another number.
struct LocalHost::End {
    ConnectionEvents events;
    SessionId session = 0;  ///< 0: closed
    // False with a session number set means that the attempt to connect is still waiting in the
    // queue.
    bool open = false;
};

class LocalHost::Client final : public ClientLine {
public:
    Client(LocalHost& host, std::shared_ptr<End> end) : _host(host), _end(std::move(end)) {}
    ~Client() override { close(); }

    void connect(const std::string&, uint16_t) override {
        close();
        _host.connect(_end);
    }
    bool isOpen() const override { return _end->open; }
    bool send(const Value& message) override {
        if (!isOpen()) return false;
        _host._toServer.push_back([&host = _host, session = _end->session, text = json::write(message)]() mutable {
            if (host._sessions.contains(session)) host._server.receive(session, std::move(text));
        });
        return true;
    }
    void close() override {
        // The server has not heard of a session that never opened, so only an open one is
        // reported. Clearing the number also cancels a waiting attempt.
        if (std::exchange(_end->open, false)) _host.tellClosed(_end->session);
        _end->session = 0;
    }

private:
    LocalHost& _host;
    std::shared_ptr<End> _end;
};

// All members exist by now, so the server may ask the time or set timers from within start().
LocalHost::LocalHost(GameHost& server, double now) : _server(server), _now(now) { _server.start(*this); }

std::unique_ptr<ClientLine> LocalHost::line(ConnectionEvents events) {
    auto end = std::make_shared<End>(std::move(events));
    std::erase_if(_ends, [](const auto& old) { return old.expired(); });
    _ends.push_back(end);
    return std::make_unique<Client>(*this, std::move(end));
}

void LocalHost::attach(Scheduler& frames, const Clock& clock) {
    frames.every(0, [this, &clock, last = clock.monotonic()]() mutable {
        const double now = clock.monotonic();
        advance(now - std::exchange(last, now));
    });
}

// The time moves before the timers, so their calls see the new now(). Each queue is swapped for an
// empty one before it runs, so calls may add to it. The server's queue goes first: its answers
// reach the client in the same pass.
void LocalHost::advance(double seconds) {
    _now += seconds;
    _timers.advance(seconds);
    // What these calls send goes over in the next frame.
    for (Calls* calls : {&_toServer, &_toClient})
        for (const auto& call : std::exchange(*calls, {})) guard("local server", call);
}

// The shared_ptr returned keeps the end alive while its event runs, even if that event destroys
// the client. Numbers start at 1, so a closed end never matches a session.
std::shared_ptr<LocalHost::End> LocalHost::endOf(SessionId session) const {
    for (const auto& known : _ends)
        if (const auto end = known.lock(); end && end->session == session) return end;
    return nullptr;
}

void LocalHost::connect(const std::shared_ptr<End>& end) {
    end->session = ++_last;
    _toClient.push_back([this, session = end->session] {
        const auto end = endOf(session);
        if (!end) return;
        if (!_reachable) {
            // Cleared before the event, which may call connect() at once; clearing afterwards
            // would wipe out the new number.
            end->session = 0;
            if (end->events.failed) end->events.failed("the server can't be reached");
            return;
        }
        end->open = true;
        // Queued before the client's own event runs, so the server hears of the session before any
        // message sent from that event.
        _toServer.push_back([this, session] {
            _sessions.insert(session);
            _server.opened(session);
        });
        if (end->events.opened) end->events.opened();
    });
}

/// The client gets the message read, as from a connection's thread: its frame pays nothing for that.
void LocalHost::send(SessionId session, std::string message) {
    std::string fault;
    Value read = json::parse(message, &fault);
    if (!fault.empty()) return log::warning("a message that is no JSON is left out: {}", fault);
    _toClient.push_back([this, session, read = std::move(read)] {
        const auto end = endOf(session);
        if (end && end->open && end->events.message) end->events.message(read);
    });
}

// The session is forgotten at once, so client messages still waiting are dropped. The hang-up
// queues behind what the server sent earlier, which still arrives.
void LocalHost::close(SessionId session) {
    _sessions.erase(session);
    _toClient.push_back([this, session] { hangUp(session, "the other side closed the connection"); });
}

void LocalHost::tellClosed(SessionId session) {
    _toServer.push_back([this, session] {
        // A session may be reported twice, by a cut and by the client's close; only the first
        // finds it here.
        if (_sessions.erase(session)) _server.closed(session);
    });
}

void LocalHost::hangUp(SessionId session, const std::string& why) {
    const auto end = endOf(session);
    if (!end || !end->open) return;
    end->open = false;
    end->session = 0;
    if (end->events.lost) end->events.lost(why);
}

void LocalHost::setReachable(bool reachable) {
    _reachable = reachable;
    if (reachable) return;
    for (const auto& known : _ends) {
        const auto end = known.lock();
        if (!end || !end->open) continue;
        tellClosed(end->session);
        _toClient.push_back([this, session = end->session] { hangUp(session, "the line was cut"); });
    }
}

}
