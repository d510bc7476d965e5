/*
 * Runs a game server and its clients in one process, joined by a LocalHost, on a clock that moves
 * only when a test moves it. Play owns the clock, the frames and the host; a Player holds one line
 * to that host and stores what arrives. A request is sent, a few frames pass, and the answer is
 * then read from what was heard, so no test waits in real time.
 */
#pragma once
// A game server and players who speak to it, in this process and on a clock moved by hand.

#include "engine/net/LocalHost.h"
#include "server/GameServer.h"
#include "tests/PrintValue.h"

#include <algorithm>
#include <string>
#include <vector>

namespace ravo::server {

class Play {
public:
    explicit Play(GameServer& server) : server(server), _host(server, 1'800'000'000) { _host.attach(_frames, _clock); }

    void wait(double seconds) {
        // Only whole frames pass, so the time is rounded up: a wait of 0.01 seconds still runs one
        // frame of 1/60.
        for (double left = seconds; left > 0; left -= kFrame) {
            _clock.advance(kFrame);
            _frames.advance(kFrame);
        }
    }
    LocalHost& host() { return _host; }
    GameServer& server;

private:
    static constexpr double kFrame = 1.0 / 60;
    // Clock and frames come before the host that is attached to them, so that they are destroyed
    // after it.
    ManualClock _clock;
    Scheduler _frames;
    LocalHost _host;
};

class Player {
public:
    // The handlers keep a pointer to this object, so a Player must stay where it was built.
    explicit Player(Play& play, std::string device = "device A")
        : device(std::move(device)),
          _play(play),
          _line(play.host().line(
              {{}, {}, [this](const Value& m) { heard.push_back(m); }, [this](const std::string&) { ++cuts; }})) {
        connect();
    }

    void connect() {
        _line->connect("", 0);
        _play.wait(0.1);
    }
    /// Hears nothing but the answer: none when there was none.
    Value ask(std::string_view command, Value payload = Value::map(), int64_t resent = 0) {
        // Stamps rise strictly even when the clock stands still: after 5000 at the same moment
        // comes 5001. A resent request repeats its old stamp.
        if (!resent) stamp = std::max(stamp + 1, static_cast<int64_t>(_play.server.now() * 1000));
        Value meta = Value::map({{"_timestamp", resent ? resent : stamp}});
        if (resent) meta.set("resend", 1);
        heard.clear();
        send(command, std::move(payload), std::move(meta));
        _play.wait(0.1);
        if (heard.empty()) return {};
        return heard[0][0].text() == command ? heard[0][1] : heard[0];
    }
    /// The answers, if any, are `heard` later.
    void send(std::string_view command, Value payload, Value meta = Value::map()) {
        _line->send(Value::list({command, std::move(payload), std::move(meta)}));
    }
    Value logIn() {
        ask("pre_login", Value::map({{"uuid", device}}));
        Value reply = ask("login", Value::map({{"uuid", device}, {"credential", credential}}));
        if (reply["credential"]) credential = reply["credential"];
        return reply;
    }
    Value reconnect() {
        connect();
        return ask("reconnect", Value::map({{"uuid", device}, {"credential", credential}, {"today_date_ts", today}}));
    }
    // Needs a login that brought a credential, since the result of the lookup is dereferenced
    // unchecked.
    Account& account() { return *_play.server.accounts().byCredential(credential.text()); }

    std::string device;
    Value credential;
    int64_t stamp = 0, today = 0;
    std::vector<Value> heard;
    int cuts = 0;

private:
    Play& _play;
    std::unique_ptr<ClientLine> _line;
};

/// What the entries come to; -1 when one of them tells another balance.
inline int64_t sumOf(const Value& ledger) {
    int64_t sum = 0;
    // Entries of 5 and 3 with balances 5 and 8 give 8; with 5 and 9 they give -1. The sum starts
    // at zero, so the ledger must be complete.
    for (const Value& entry : ledger.items())
        if ((sum += entry[1].asInt()) != entry[2].asInt(-1)) return -1;
    return sum;
}

}
