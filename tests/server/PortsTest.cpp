/*
 * Talks to the game server and the web server through the ports that they open, as a client does.
 * What the network brings reaches the test through game.post() and is written into its local
 * variables, so each step waits with runUntil before it reads them. A login, its reply and the end
 * of the line are followed on one connection; reports, pages and packages go over HTTP, with a
 * look at how much the web server keeps.
 */
#include "engine/net/Connection.h"
#include "engine/net/Http.h"
#include "engine/storage/WholeFile.h"
#include "server/GameServer.h"
#include "server/SocketHost.h"
#include "server/WebServer.h"
#include "tests/engine/net/GameThread.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>
#include <optional>

using namespace ravo;
using namespace ravo::server;

TEST(SocketHost, PlayersReachTheServerThroughItsPort) {
    GameServer server;
    const SocketHost host(server);
    GameThread game;
    std::vector<Value> heard;
    bool open = false, lost = false;
    Connection line(game.post(), {[&] { open = true; }, [](const std::string& why) { FAIL() << why; },
                                  [&](const Value& message) { heard.push_back(message); },
                                  [&](const std::string&) { lost = true; }});
    line.connect("127.0.0.1", host.port());
    ASSERT_TRUE(game.runUntil([&] { return open; }));
    // The third entry comes back with the reply: _timestamp 5 is found again in heard[0][2].
    line.send(Value::list({"login", Value::map({{"uuid", "device"}}), Value::map({{"_timestamp", 5}})}));
    ASSERT_TRUE(game.runUntil([&] { return !heard.empty(); }));
    EXPECT_EQ(heard[0][1]["coins"], 20'000);
    EXPECT_GT(heard[0][1]["server_time"].asNumber(), 1.7e9);
    EXPECT_EQ(heard[0][2]["_timestamp"], 5);
    // A bare string is not a list with a command, and the server ends the connection over it.
    line.send("no request");
    EXPECT_TRUE(game.runUntil([&] { return lost; }));
}

TEST(WebServer, TakesReportsAndServesPagesAndPackages) {
    const std::string folder = testing::TempDir() + "ravo_web" + std::to_string(::getpid());
    ASSERT_TRUE(writeWhole(folder + "/badge.zip", "PK"));
    WebServer web({.packages = folder});
    GameThread game;
    Http http(game.post());
    // The callback writes into a local of this lambda, so the wait has to come before the return.
    const auto ask = [&](HttpCall call) {
        std::optional<HttpAnswer> answer;
        call.url = web.url(call.url);
        http.send(std::move(call), [&](const HttpAnswer& got) { answer = got; });
        EXPECT_TRUE(game.runUntil([&] { return answer.has_value(); }));
        return *answer;
    };
    EXPECT_EQ(ask({.url = "/send_qd_log", .method = "POST", .body = R"({"msg": {"id": "7"}})"}).status, 200);
    EXPECT_EQ(ask({.url = "/consent", .method = "POST", .body = "et=agreed&sig=qd_7"}).status, 200);
    // 2 << 20 is 2,097,152 bytes: refused, and not among the two posts counted next.
    EXPECT_EQ(ask({.url = "/consent", .method = "POST", .body = std::string(2 << 20, 'x')}).status, 413);
    ASSERT_EQ(web.posts().size(), 2u);
    EXPECT_EQ(web.posts()[0].body["msg"]["id"], "7");
    EXPECT_EQ(web.posts()[1].body, "et=agreed&sig=qd_7");
    for (const char* page : {"/terms", "/privacy", "/responsible-gaming", "/exclusions"})
        EXPECT_FALSE(ask({.url = page}).body.empty()) << page;
    EXPECT_EQ(ask({.url = "/packages/badge.zip"}).body, "PK");

    // What it remembers is little, whatever comes.
    for (int i = 0; i < 20; ++i)
        ask({.url = "/send_qd_log",
             .method = "POST",
             .body = "[" + std::string(1'000'000, ' ') + std::to_string(i) + "]"});
    EXPECT_LT(web.posts().size(), 5u);
    EXPECT_EQ(web.posts().back().body[0], 19);
    // With badge.zip that makes 1,101 requests, of which 1,000 are remembered, though no such
    // files exist.
    for (int i = 0; i < 1100; ++i) ask({.url = "/packages/" + std::to_string(i)});
    EXPECT_EQ(web.packages().takeAsked().size(), 1000u);
    std::filesystem::remove_all(folder);
}
