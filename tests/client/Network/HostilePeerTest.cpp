/*
 * Checks that the client keeps its state and finds its way back when the other side sends garbage.
 * `Nonsense` builds the messages for the first test, which runs on the in-process host of
 * `NetworkFixture`: garbage goes in, frames run, the player's values are checked, and an ordinary
 * login closes the test. The second test sends raw bytes over a real socket and hangs up after
 * each round. The last one checks what withoutSecrets() takes out of JSON values.
 */
#include "engine/base/Secrets.h"
#include "engine/net/MessageServer.h"
#include "src/Entrance/StartSteps.h"
#include "tests/client/Network/TestServer.h"

#include <atomic>
#include <chrono>
#include <thread>

namespace ravo {
namespace {

/// Messages as no honest server writes them.
class Nonsense {
public:
    std::string message() {
        // The default branch keeps the outer shape of a real message, a list of command, payload
        // and meta, so that odd contents get as far as the handlers. The two other cases try the
        // parser and the check of the shape itself.
        switch (_random.whole(0, 9)) {
            case 0:
                return bytes();
            case 1:
                return json::write(anything(0));
            default:
                return json::write(Value::list({command(), anything(0), meta()}));
        }
    }

private:
    Value command() {
        static const char* const known[] = {
            "login",  "reconnect", "pre_login",  "keepalive",  "collect_store",         "error",
            "client", "tick",      "iab_verify", "batch_spin", "force_facebook_logout", ""};
        return _random.whole(0, 7) ? Value(known[_random.whole(0, std::size(known) - 1)]) : anything(2);
    }
    Value meta() { return _random.whole(0, 3) ? Value::map({{"_timestamp", anything(2)}}) : anything(1); }
    // `depth` bounds the recursion: from 4 on the dice stops at 6, which picks a plain value. A
    // caller that starts at 2 instead of 0 gets a shallower tree.
    Value anything(int depth) {
        // Leaves that strain conversions: doubles near their limit, the smallest int64, whose
        // negation overflows, text that overflows as a number, and bytes that are not UTF-8.
        static const Value plain[] = {
            {},        true, 0,     -1,   0.5,     1e308,  -1e308,     9007199254740993.0,
            INT64_MIN, "",   "abc", "12", "1e999", "%s%n", "\xff\xfe", std::string(3000, 'x')};
        const int64_t dice = _random.whole(0, depth > 3 ? 6 : 9);
        if (dice < 7) return plain[_random.whole(0, std::size(plain) - 1)];
        Value whole = dice == 7 ? Value::list() : Value::map();
        for (int64_t i = _random.whole(0, 5); i > 0; --i)
            dice == 7 ? whole.push(anything(depth + 1)) : whole.set(field(), anything(depth + 1));
        return whole;
    }
    std::string field() {
        static const char* const known[] = {"user_id",    "coins",      "chips",      "level",         "experience",
                                            "time",       "cross_day",  "csid",       "next_login_ts", "server_time",
                                            "event_list", "store_info", "new_abtest", "login_reward",  "credential"};
        return known[_random.whole(0, std::size(known) - 1)];
    }
    std::string bytes() {
        std::string text(_random.whole(0, 60), ' ');
        for (char& c : text) c = static_cast<char>(_random.whole(0, 255));
        return text;
    }
    // The fixed seed gives the same sequence in each run, so the index printed by a failed
    // assertion leads to the same message again.
    Random _random{20260101};
};

TEST_F(NetworkFixture, TenThousandHostileMessagesLeaveThePlayerWhole) {
    for (const StartStep& step : startList()) step.load();
    TestLogin login;
    connect();
    logIn(7);
    User& user = User::getInstance();
    user.saveDBWithKey("kept", "as it was");

    Nonsense nonsense;
    for (int i = 0; i < 10'000; ++i) {
        server.sendText(nonsense.message());
        if (i % 10 == 0) potp().send("collect_store", Value::map(), true);
        // Messages pile up between frames: one before the first frame, then fifty before each
        // later one.
        if (i % 50 == 0) frames(1);
        // Infinity would pass `>= 0`, so isfinite() has to be asked as well.
        ASSERT_TRUE(std::isfinite(user.coins) && user.coins >= 0) << i;
        ASSERT_TRUE(std::isfinite(user.chips) && user.chips >= 0) << i;
        ASSERT_GE(user.level, 1) << i;
    }
    frames();
    EXPECT_TRUE(potp().isConnected());
    EXPECT_EQ(user.getDBWithKey("kept").text(), "as it was");

    // And an honest server finds the client as it should be.
    server.takeCommands();
    logIn(9);
    EXPECT_EQ(user.user_id, 9);
    EXPECT_EQ(user.coins, 1000);
    // No frame runs between the two calls, so the clock stands still, and the second stamp must be
    // larger all the same.
    const int64_t first = potp().send("spin", Value::map(), true), second = potp().send("spin", Value::map(), true);
    EXPECT_GT(first, 0);
    EXPECT_GT(second, first);
    frames();
    EXPECT_EQ(server.takeCommands().back(), "spin");
}

/// The same over a true socket: no bytes at all, lengths that nobody has, texts cut short.
TEST(HostileWire, TheClientComesBackFromWhateverItIsSent) {
    // Declared before the server, whose callbacks hold references to them, so they outlive it.
    // They are atomic because the callbacks may run on another thread than the loop below.
    std::atomic<MessageServer::Peer> peer = 0;
    std::atomic<int> asked = 0;
    MessageServer server({.opened = [&](MessageServer::Peer opened) { peer = opened; },
                          .message = [&](MessageServer::Peer, const Value&) { ++asked; }});
    App app{{.draws = false}};
    const log::Capture log;
    const auto framesUntil = [&](auto done) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!done() && std::chrono::steady_clock::now() < end) {
            // Game time moves on by 0.1 a frame however short the frame really was, so the
            // client's pauses between attempts pass quickly. The 60 seconds above are real time.
            app.frame(0.1);
            std::this_thread::yield();
        }
        return done();
    };
    potp().setServer("127.0.0.1", server.port());
    potp().connect();
    Random random(7);
    for (int round = 0; round < 40; ++round) {
        ASSERT_TRUE(framesUntil([&] { return potp().isConnected() && peer != 0; }));
        // Taking the peer and leaving 0 makes the next round wait until a new connection is
        // opened.
        const MessageServer::Peer victim = peer.exchange(0);
        std::string bytes(random.whole(0, 200), ' ');
        for (char& c : bytes) c = static_cast<char>(random.whole(0, 255));
        // Every third round starts with a length of 5 and five characters that fit it, so random
        // bytes also arrive behind a complete text. The explicit 4 is needed because the literal
        // contains zero bytes.
        if (round % 3 == 0) bytes = std::string("\0\0\0\5", 4) + "[1,2]" + bytes;
        server.sendBytes(victim, bytes);
        server.run([&server, victim] { server.close(victim); });
        ASSERT_TRUE(framesUntil([] { return !potp().isConnected(); }));
    }
    ASSERT_TRUE(framesUntil([&] { return potp().isConnected() && peer != 0; }));
    bool answered = false;
    potp().registerCmd("tick", [&] { answered = true; });
    potp().send("tick", Value::map());
    ASSERT_TRUE(framesUntil([&] { return asked > 0; }));
    server.send(peer, Value::list({"tick", Value::map(), Value::map()}));
    EXPECT_TRUE(framesUntil([&] { return answered; }));
}

TEST(Secrets, StayOutOfLogsAndReports) {
    // Pairs of input and expected rest. A secret goes with its whole value, at any depth shown and
    // whatever its capitals; JSON inside a string is searched too; and in `name=value` text only
    // the value goes.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"credential":"x","id":7,"deep":[{"fcm_token":"x","n":1},{"Password":12}]})",
         R"({"id":7,"deep":[{"n":1},{}]})"},
        {R"({"b_token":250,"token":{"a":"x"},"receiptData":["x"],"sid":"stays"})", R"({"b_token":250,"sid":"stays"})"},
        {R"({"data":"[\"new_pay\",{\"signature\":\"x\",\"item\":3}]"})", R"({"data":"[\"new_pay\",{\"item\":3}]"})"},
        {R"(["https://a/?access_token=x&id=7","a = b","password=x"])",
         R"(["https://a/?access_token=&id=7","a = b","password="])"},
    };
    for (const auto& [given, kept] : cases) EXPECT_EQ(json::write(withoutSecrets(json::parse(given))), kept);
}

}
}
