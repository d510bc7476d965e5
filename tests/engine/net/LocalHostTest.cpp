/*
 * Plays a server and its client against each other in one process and checks what each side hears,
 * and in which frame. What the client sends waits until the scheduler advances; then the Server
 * gets it, and its answers come back through the callbacks into `told`. Time comes from a
 * ManualClock that is moved along with the scheduler, so a test decides how long a frame lasts.
 */
#include "engine/net/LocalHost.h"

#include <gmock/gmock.h>

namespace ravo {
namespace {

using testing::ElementsAre;

/// Notes what it hears; answers "wait" after a second, and hangs up at "bye".
struct Server : GameHost {
    Line* line = nullptr;
    std::vector<std::string> told;

    void start(Line& given) override { line = &given; }
    void opened(SessionId session) override { told.push_back("opened " + std::to_string(session)); }
    void closed(SessionId session) override { told.push_back("closed " + std::to_string(session)); }
    void receive(SessionId session, std::string message) override {
        told.push_back(message);
        if (message == "\"bye\"") return line->close(session);
        const double delay = message == "\"wait\"" ? 1 : 0;
        if (delay == 0) return line->send(session, message);
        // The late answer names the session that asked. If that one has ended by then, its
        // successor must not get the answer.
        line->later(delay, [this, session, message] { line->send(session, message); });
    }
};

TEST(LocalHost, AnswersInTheNextFrameAndNeverAfterTheEnd) {
    Server server;
    LocalHost host(server, 1000);
    Scheduler frames;
    ManualClock clock;
    host.attach(frames, clock);
    std::vector<std::string> told;
    const auto line =
        host.line({[&] { told.push_back("opened"); }, [&](const std::string&) { told.push_back("failed"); },
                   [&](const Value& message) { told.push_back(message.asText()); },
                   [&](const std::string&) { told.push_back("lost"); }});
    /// What the client was told in that frame.
    const auto frame = [&](double seconds = 0.1) {
        // Emptied first, so the result holds what this frame brought and nothing older.
        told.clear();
        clock.advance(seconds);
        frames.advance(seconds);
        return told;
    };

    line->connect("", 0);
    EXPECT_TRUE(told.empty());
    EXPECT_THAT(frame(), ElementsAre("opened"));
    for (const char* text : {"a", "wait", "b"}) line->send(text);
    EXPECT_THAT(frame(), ElementsAre("a", "b"));
    EXPECT_THAT(frame(2), ElementsAre("wait"));
    // The host began at 1000, and three frames have passed since: 0.1 + 0.1 + 2 seconds.
    EXPECT_DOUBLE_EQ(server.line->now(), 1002.2);

    // The server hangs up: what came behind is not read.
    for (const char* text : {"c", "bye", "d"}) line->send(text);
    EXPECT_THAT(frame(), ElementsAre("c", "lost"));
    EXPECT_FALSE(line->send("e"));

    // The client hangs up, and connects anew before the late answer comes.
    line->connect("", 0);
    frame();
    line->send("wait");
    frame();
    line->close();
    line->connect("", 0);
    // The answer for session 2 falls due within these two seconds, but the client is now in
    // session 3.
    EXPECT_THAT(frame(2), ElementsAre("opened"));
    EXPECT_TRUE(frame().empty());

    host.setReachable(false);
    EXPECT_THAT(frame(), ElementsAre("lost"));
    line->connect("", 0);
    EXPECT_THAT(frame(), ElementsAre("failed"));
    // A failed connection gets no session number. Session 1 has no "closed", because the server
    // ended it itself.
    EXPECT_THAT(server.told, ElementsAre("opened 1", "\"a\"", "\"wait\"", "\"b\"", "\"c\"", "\"bye\"", "opened 2",
                                         "\"wait\"", "closed 2", "opened 3", "closed 3"));
}

}
}
