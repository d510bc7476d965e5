/*
 * Sets up a client at the login scene and a server whose answers a test can change at any time.
 * The constructor registers the handlers, enters the scene and fills replies with what a normal
 * login needs; nothing is sent until open connects. Each incoming command is looked up in replies
 * at that moment, so an entry that is erased or replaced between two steps takes effect with the
 * next message. Tests then read what the client sent through after, sent and stampOf, and what it
 * logged through record.
 */
#pragma once
// A login against a server in the test's hands. It answers what `replies` holds; other commands get no answer.

#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Controllers/Lobby/Lobby.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Entrance/FeatureLists.h"
#include "src/Hosts/Login/Login.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/View/LoginView.h"
#include "tests/client/Network/TestServer.h"

#include <algorithm>
#include <map>

namespace ravo {

class LoginFixture : public NetworkFixture {
protected:
    LoginFixture() {
        state().UUID = "device A";
        potp().registerCmd(KEEP_ALIVE, [](const Value& reply) { User::getInstance().oncmd(KEEP_ALIVE, reply); });
        loadPlayerReplies();
        loadLogin();
        loadResetList();
        loadLobby();
        login().setLoadingUI(enterLoginScene());
        // The reply carries the time stamp of its request, so that the client can tell which
        // message it answers. A command without an entry stays open.
        server.answer = [this](const Value& message) {
            const auto found = replies.find(message[0].asText());
            if (found != replies.end()) server.send(found->first, found->second, message[2]["_timestamp"].asInt());
        };
        replies["get_thirdparty_id"] = Value::list();
        replies["login"] = accepted;
        replies["enter_lobby"] =
            Value::map({{"from", 1}, {"theme_info", Value::list({Value::map({{"theme_id", 101}})})}});
    }

    static LoginControl& login() { return LoginControl::getInstance(); }
    /// The line opens; how the client began, without the greeting.
    std::vector<std::string> open(double seconds = 0.1) {
        potp().connect();
        return after(seconds);
    }
    /// What the client sends in that time.
    std::vector<std::string> after(double seconds) {
        app.play(seconds);
        auto commands = server.takeCommands();
        // These commands come with the connection or by the clock and would blur the comparison of
        // what the login itself sends.
        std::erase_if(commands, [](const std::string& each) {
            return each == PRE_LOGIN || each == KEEP_ALIVE || each == JACKPOT_DATA;
        });
        return commands;
    }
    /// The payload of the last message of that command.
    Value sent(std::string_view command) const { return lastMessage(command)[1]; }
    int64_t stampOf(std::string_view command) const { return lastMessage(command)[2]["_timestamp"].asInt(); }
    void logIn() {
        // Six seconds leave the bar time to run to its end. A failed assertion leaves only this
        // method, not the test that called it.
        open(6);
        ASSERT_TRUE(isInLobby());
    }
    /// The last record of that name that went to the log collector.
    Value record(std::string_view current) const {
        const auto lines = log.lines(log::Level::Debug);
        // Searched from the newest line backwards. The JSON starts at the first brace; lines
        // without one are passed over, and without a match the result is empty.
        for (size_t i = lines.size(); i-- > 0;)
            if (const size_t at = lines[i].find('{'); at != std::string::npos)
                if (const Value record = json::parse(lines[i].substr(at)); record["current"].text() == current)
                    return record;
        return {};
    }
    void putOff(std::string_view command, int seconds) {
        // The command is answered with a waiting time in place of its usual content, until the
        // test sets another reply.
        replies[std::string(command)] = Value::map({{"next_login_ts", seconds}});
    }

    Value lastMessage(std::string_view command) const {
        for (size_t i = server.got.size(); i-- > 0;)
            if (server.got[i][0].text() == command) return server.got[i];
        return {};
    }

    // The day began 28800 seconds before the server's time, so the login happens at 08:00 UTC.
    // Being a member with an initializer, the value is ready when the constructor copies it into
    // replies.
    const Value accepted = json::parse(
        R"({"user_id": 7, "coins": 1000, "level": 5, "server_time": 1800000000, "today_date_ts": 1799971200})");
    std::map<std::string, Value> replies;
};

}
