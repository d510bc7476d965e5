/*
 * Keeps one line to the server and books the next attempt whenever it is lost. connect() makes the
 * line on first use and hands it callbacks; a loss goes through lost(), which counts it, schedules
 * connect() after pause() and then tells the owner. closeSkt() cancels that schedule and clears
 * the counters, so a deliberate close stays closed.
 */
#include "src/Network/RVSocket.h"

#include "engine/net/Connection.h"
#include "src/Common/Native.h"

#include <fmt/core.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace ravo {

RVSocket::RVSocket(Event event)
    : _event(std::move(event)), _makeLine([](ConnectionEvents events) {
          return std::make_unique<Connection>([&app = app()](Function<void()> call) { app.post(std::move(call)); },
                                              std::move(events));
      }) {
    app().setBackgroundHook([this](bool away) {
        _inBackground = 0;
        _event(away ? MessageType::enter_background : MessageType::enter_foreground, {});
        // Zero failures means that nothing broke since the last opening or deliberate close, so
        // there is nothing to repair. Otherwise the booked attempt is replaced by one at once.
        if (away || _failures == 0) return;
        app().scheduler().cancel(_next);
        connect();
    });
}

RVSocket::~RVSocket() { app().setBackgroundHook({}); }

void RVSocket::setLine(MakeLine make) {
    closeSkt();
    _line.reset();
    _makeLine = std::move(make);
}

void RVSocket::init(const std::string& host, int port) {
    changeServerPort(host, port);
    reconnect();
}

void RVSocket::changeServerPort(const std::string& host, int port) {
    _host = host;
    _port = port;
}

void RVSocket::reconnect() {
    closeSkt();
    connect();
}

void RVSocket::closeSkt() {
    app().scheduler().cancel(std::exchange(_next, 0));
    if (_line) _line->close();
    _failures = _withoutLogin = 0;
    _gateOpen = false;
    _session.clear();
}

bool RVSocket::sendTable(const Value& message) { return _line && _line->send(message); }

void RVSocket::connect() {
    _next = 0;
    if (!_line)
        _line = _makeLine({[this] {
                               _failures = 0;
                               // Tells this connection from all others, also those of the same device.
                               _session = hash(fmt::format("{} {} {}", getDeviceId(), app().clock().now(), ++_opened));
                               _event(MessageType::socket_open, Value::map());
                           },
                           [this](const std::string& error) { lost(MessageType::socket_error, error); },
                           [this](const Value& message) { _event(MessageType::socket_message, message); },
                           [this](const std::string& error) { lost(MessageType::socket_close, error); }});
    _line->connect(_host, static_cast<uint16_t>(_port));
}

void RVSocket::lost(MessageType kind, const std::string& error) {
    ++_failures;
    // Opening resets _failures, so a server that accepts and then hangs up would look healthy.
    // This second counter catches it, and must read the gate before the next line shuts it.
    if (kind == MessageType::socket_close) _withoutLogin = _gateOpen ? 0 : _withoutLogin + 1;
    _gateOpen = false;
    _session.clear();
    // With a limit of 2, the first two losses in the background book an attempt and the third
    // doesn't. With 0 even the first one waits for the foreground hook.
    const bool waits = app().inBackground() && _mostInBackground >= 0 && _inBackground++ >= _mostInBackground;
    if (!waits) _next = app().scheduler().once(this, pause(), [this] { connect(); });
    _event(kind, Value::map({{"error", error}}));
}

/// 2 s at first, up to 30 s after many failures, also of a server that hangs up before it answers a login. Spread, so
/// that a server that comes back is not stormed.
double RVSocket::pause() const {
    constexpr double kQuick = 2, kLongest = 30;
    // Before the spread, up to 10 failures give 2 s, 12 give 4.5 s, and from 17 on the cap of 30 s
    // holds.
    const double slower = std::pow(1.5, std::max(0, std::max(_failures, _withoutLogin) - quickAttempts));
    return std::min(kLongest, kQuick * slower) * (0.8 + 0.4 * app().random().real());
}

}
