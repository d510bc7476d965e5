/*
 * Puts a game server and a connected client into one process, without a network. `NetworkFixture`
 * gives the client's socket a line from `LocalHost`, which passes messages to `TestServer`; the
 * test answers through the server's send methods. Nothing moves until frames() runs. connect() has
 * to come before logIn(), and a `TestLogin` must exist by then to handle the reply.
 */
#pragma once
// A game server in the test's hands, and a client that is connected to it, on the manual clock.

#include "engine/base/Log.h"
#include "engine/net/LocalHost.h"
#include "src/Common/LoginHook.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "tests/client/NoFaults.h"

#include <gmock/gmock.h>

namespace ravo {

// Knows one session at a time: a newly opened one replaces the last, and all sending goes to it.
class TestServer : public GameHost {
public:
    std::vector<Value> got;  ///< messages, oldest first
    std::function<void(const Value& message)> answer;

    void start(Line& line) override { _line = &line; }
    void opened(SessionId session) override { _session = session; }
    void receive(SessionId, std::string message) override {
        got.push_back(json::parse(message));
        // The message is already in `got` here and is passed by reference, so `answer` must not
        // empty the list while it still reads it.
        if (answer) answer(got.back());
    }
    void closed(SessionId) override { _session = 0; }

    bool hasPlayer() const { return _session != 0; }
    void sendText(std::string text) { _line->send(_session, std::move(text)); }
    // With Value::map() and stamp 5, "tick" is written as ["tick",{},{"_timestamp":5}]. The
    // default stamp 0 answers no particular request.
    void send(std::string_view cmd, Value payload, int64_t timestamp = 0) {
        sendText(json::write(Value::list({cmd, std::move(payload), Value::map({{"_timestamp", timestamp}})})));
    }
    /// The commands since the last call; those that were sent again as "cmd+".
    std::vector<std::string> takeCommands() {
        std::vector<std::string> commands;
        for (const Value& message : got)
            commands.push_back(message[0].asText() + (message[2].has("resend") ? "+" : ""));
        got.clear();
        return commands;
    }

private:
    Line* _line = nullptr;
    SessionId _session = 0;
};

/// Logs in as the login conversation will: the first reply fills the player, a "reconnect" sends again what was kept.
struct TestLogin : LoginHook {
    bool logining = false, reconnecting = false;
    int toBackground = 0;
    bool isLogining() const override { return logining; }
    void setIsLogining(bool on) override { logining = on; }
    bool isReconnecting() const override { return reconnecting; }
    void onEnterBackground() override { ++toBackground; }
    void onEnterForeground() override { potp().send(KEEP_ALIVE, Value::map()); }

    TestLogin() {
        signIn();
        loadPlayerReplies();
        potp().registerCmd(LOGIN, [this](const Value& data) {
            // Such a reply puts the login off, so neither the flag nor the player changes.
            if (data.has("next_login_ts")) return;
            logining = true;
            User::getInstance().oncmd(LOGIN, data);
        });
        potp().registerCmd(RECONNECT, [this](const Value& data) {
            if (data.has("cross_day") || data.has("multi_user")) return;
            // Set before sending, so that the hook already reports the login as done while the
            // kept requests go out.
            logining = true;
            potp().reSendUnfinishedMsg();
        });
    }
};

class NetworkFixture : public testing::Test {
protected:
    // The order matters: the server and the host outlive the App, whose socket uses lines that
    // come from the host.
    TestServer server;
    LocalHost host{server, 1'800'000'000};
    App app{{.draws = false}};
    log::Capture log;
    NoFaults faults;

    NetworkFixture() {
        host.attach(app.scheduler(), app.clock());
        // The host receives only the events and no address, so the server name below serves merely
        // to have one set.
        potp().socket().setLine([this](ConnectionEvents events) { return host.line(std::move(events)); });
        potp().setServer("built-in", 1);
    }
    void frames(int count = 4) {
        for (int i = 0; i < count; ++i) app.frame();
    }
    void connect() {
        potp().connect();
        frames();
    }
    // Sends the login reply without waiting for a request. The default time equals the host's
    // start time.
    void logIn(int userId, double serverTime = 1'800'000'000) {
        server.send(LOGIN, Value::map({{"user_id", userId}, {"coins", 1000}, {"server_time", serverTime}}));
        frames();
    }
};

}
