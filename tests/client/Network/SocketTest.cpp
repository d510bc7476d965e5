/*
 * Drives the client behind potp() through lost connections, logins and late replies, with
 * `TestServer` as the other side and a clock that moves only with frames. A test usually calls
 * begin(), sends requests, lets frames() carry them over and compares takeCommands() with what
 * should have arrived. cut() and comeBack() stand for an outage; after one, requests wait until a
 * login or reconnect reply opens the gate. Tests that count notices must enter a scene first.
 */
#include "engine/platform/Device.h"
#include "src/Common/GameScene.h"
#include "src/Network/ConnectLost.h"
#include "tests/client/Network/TestServer.h"

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// `login` is built after the base class, so the App already exists when TestLogin registers its
// commands.
struct SocketTest : NetworkFixture {
    TestLogin login;

    // Ends by emptying the server's list, so that a test sees only what it sent itself.
    void begin() {
        connect();
        logIn(7);
        server.takeCommands();
    }
    // The host is reachable again on return, but the client has only noticed the loss. It connects
    // again in later frames, usually through comeBack().
    void cut() {
        host.setReachable(false);
        frames();
        host.setReachable(true);
    }
    // Three seconds are more than the longest early pause between attempts, which is 2.5 in the
    // retry test below.
    void comeBack() {
        app.play(3);
        ASSERT_TRUE(potp().isConnected());
    }
    // Looks only at direct children of the current scene and needs one to be running.
    static int notices() {
        int count = 0;
        for (const auto& child : scene()->children()) count += dynamic_cast<ConnectLostDialog*>(child.get()) != nullptr;
        return count;
    }
    bool reported(std::string_view part) const { return log.has(part, log::Level::Debug); }
};

TEST_F(SocketTest, AReplyClearsTheRequestsUpToItsOwnAndNoOther) {
    begin();
    // All in one millisecond.
    const int64_t first = potp().send("a", Value::map(), true);
    const int64_t second = potp().send("b", {}, true);
    potp().send("c", Value::map({{"index", 2}}), true);
    potp().send("unmarked", {});
    // A tick is sent like the others but is not kept for sending again, even when marked, so the
    // kept list below ends at "c".
    potp().send(TICK, {}, true);
    frames();
    EXPECT_THAT(server.takeCommands(), ElementsAre("a", "b", "c", "unmarked", "tick"));
    EXPECT_EQ(potp().getUnsendMsgIds(), "a-b-c");

    int64_t answered = 0;
    potp().registerCmd("a", [&](const Reply& reply) { answered = reply.timestamp; });
    server.send("a", {}, first);
    // None of these commands clears a request, although they carry the stamp of "b". Neither does
    // the "b" reply below, whose stamp is 0.
    for (const char* silent : {"pre_login", "reconnect", "error", "keepalive", "tick"}) server.send(silent, {}, second);
    server.send("b", {}, 0);
    frames();
    EXPECT_EQ(answered, first);
    EXPECT_EQ(potp().getUnsendMsgIds(), "b-c");
    // The stamp decides and not the name: "status" with the stamp of "b" clears "b", while the
    // later "c" stays.
    server.send("status", {}, second);
    frames();
    EXPECT_EQ(potp().getUnsendMsgIds(), "c");
}

TEST_F(SocketTest, AfterAReconnectRequestsGoOutAgainThenThoseThatWaited) {
    begin();
    std::vector<int64_t> stamps;
    for (const char* cmd : {"1", "2", "3", "4", "5", "6"}) stamps.push_back(potp().send(cmd, {}, true));
    frames();
    EXPECT_THAT(server.takeCommands(), ElementsAre("1", "2", "3", "4", "5", "6"));
    cut();
    potp().send("marked", {}, true);
    potp().send("unmarked", {});  // nobody wants it later
    comeBack();
    // These are not marked either, but the line is up and only the gate is shut, so they wait
    // instead of being dropped. RECONNECT itself passes the gate.
    for (int i = 0; i < 8; ++i) potp().send("gate" + std::to_string(i), {});
    potp().send(RECONNECT, Value::map());
    frames();
    EXPECT_THAT(server.takeCommands(), ElementsAre("reconnect"));

    // The first reply clears "1" before the second makes TestLogin send the kept requests again.
    // Reversed, "1" would go out once more.
    server.send("status", {}, stamps[0]);
    server.send(RECONNECT, Value::map());
    frames();
    // Copied because takeCommands() empties the list, and the stamps are still needed. The 13 are
    // four repeats, "marked", which was never on the line and so has no plus, and eight gates; "6"
    // is not expected among them.
    const std::vector<Value> got = server.got;
    EXPECT_THAT(server.takeCommands(), ElementsAre("2+", "3+", "4+", "5+", "marked", "gate0", "gate1", "gate2", "gate3",
                                                   "gate4", "gate5", "gate6", "gate7"));
    ASSERT_EQ(got.size(), 13);
    // A repeated request keeps its first stamp, so a reply to either sending still matches it.
    // Across the repeats and those that waited, the stamps must keep rising.
    EXPECT_EQ(got[0][2]["_timestamp"].asInt(), stamps[1]);
    for (size_t i = 1; i < got.size(); ++i)
        EXPECT_GT(got[i][2]["_timestamp"].asInt(), got[i - 1][2]["_timestamp"].asInt());
}

TEST_F(SocketTest, AfterAnUnreadableReplyItAsksOnceMoreOnEachConnection) {
    begin();
    potp().send("pay", Value::map(), true);
    frames();
    const auto answerWithNonsense = [&] {
        // Drops what came before the nonsense. After a reconnect this includes the "pay+" that
        // TestLogin's own handler sent, which would otherwise be counted as the answer to it.
        server.takeCommands();
        server.sendText("{}");
        frames();
        return server.takeCommands();
    };
    for (const char* connection : {"first", "second"}) {
        EXPECT_THAT(answerWithNonsense(), ElementsAre("pay+")) << connection;
        EXPECT_THAT(answerWithNonsense(), IsEmpty()) << connection;
        cut();
        comeBack();
        server.send(RECONNECT, Value::map());
        frames();
    }
}

TEST_F(SocketTest, WhatWaitsForALoginIsSentForItsOwnPlayerOnly) {
    connect();
    potp().send("early", {});
    potp().send(LOGIN, Value::map());
    frames();
    EXPECT_THAT(server.takeCommands(), ElementsAre("login"));
    // TestLogin takes a reply with `next_login_ts` as a refusal: no player is set and the gate
    // stays shut, so "early" goes on waiting.
    server.send(LOGIN, Value::map({{"next_login_ts", 8}}));
    frames();
    EXPECT_FALSE(potp().canSendMsg());
    EXPECT_THAT(server.takeCommands(), IsEmpty());
    logIn(7);
    // Even a request sent without the mark gets a stamp. It is read here because the next line
    // empties the list.
    EXPECT_GT(server.got.at(0)[2]["_timestamp"].asInt(), 0);
    EXPECT_THAT(server.takeCommands(), ElementsAre("early"));

    // Shutting the gate by hand makes "his" wait under player 7. A new login of 7 releases it; the
    // same steps with a login of 8 drop it and leave a line in the log.
    potp().setSendFlag(false);
    potp().send("his", {});
    logIn(7);
    EXPECT_THAT(server.takeCommands(), ElementsAre("his"));

    potp().setSendFlag(false);
    potp().send("his", {});
    logIn(8);
    EXPECT_THAT(server.takeCommands(), IsEmpty());
    EXPECT_TRUE(reported(R"("msg":"his","info":"user","current":"drop_held_back")"));
}

TEST_F(SocketTest, ALateReplyIsTakenOnlyByThePlayerWhoAsked) {
    begin();
    std::vector<int> prizes;
    potp().registerCmd("pay", [&](const Value& data) { prizes.push_back(static_cast<int>(data["win"].asInt())); });
    // Asks for "pay" before and after a login, then answers both. With 7, who is already playing,
    // the prizes 7 and 17 count. With 8 the first request still belongs to 7, so prize 8 is
    // ignored and 18 counts.
    const auto logInLater = [&](int user) {
        const int64_t pay = potp().send("pay");
        server.send(LOGIN, Value::map({{"user_id", user}}), potp().send(LOGIN, Value::map()));
        frames();
        server.send("pay", Value::map({{"win", user}}), pay);
        server.send("pay", Value::map({{"win", user + 10}}), potp().send("pay"));
        frames();
    };
    logInLater(7);
    logInLater(8);
    EXPECT_THAT(prizes, ElementsAre(7, 17, 18));
}

TEST_F(SocketTest, AnotherDayOrDeviceDropsWhatWaited) {
    begin();
    for (const char* why : {"cross_day", "multi_user"}) {
        cut();
        potp().send("old", {}, true);
        comeBack();
        // With either key TestLogin does not send again what was kept, and the login of the same
        // player afterwards must not bring "old" back.
        server.send(RECONNECT, Value::map({{why, 1}}));
        frames();
        logIn(7);
        EXPECT_THAT(server.takeCommands(), IsEmpty()) << why;
        EXPECT_TRUE(reported(std::string(R"("info":")") + why));
    }
}

TEST_F(SocketTest, TheGateClosesWithTheConnectionAndHoldsOnlyOnBuildsThatHaveIt) {
    begin();
    EXPECT_TRUE(potp().canSendMsg());
    cut();
    EXPECT_FALSE(potp().canSendMsg());
    comeBack();
    EXPECT_FALSE(potp().canSendMsg());
    // The gate is still shut here, as nobody has logged in on the new connection. On this platform
    // "spin" goes out regardless.
    app.device().setPlatform(Platform::Web);
    potp().send("spin", {});
    frames();
    EXPECT_THAT(server.takeCommands(), ElementsAre("spin"));
}

TEST_F(SocketTest, ItTriesOftenThenSeldomAndTellsThePlayerOnce) {
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    begin();
    std::vector<double> failures;
    potp().registerDelegate("test", [&](MessageType kind, const Value&) {
        if (kind == MessageType::socket_error) failures.push_back(app.clock().monotonic());
    });
    host.setReachable(false);
    while (failures.size() < 9) app.frame();
    EXPECT_EQ(notices(), 0);
    while (failures.size() < 30) app.frame();
    EXPECT_EQ(notices(), 1);
    for (size_t i = 1; i < failures.size(); ++i) {
        // The first nine gaps must lie between 1.6 and 2.5 seconds, later ones between 2 and 36.1,
        // and those past the twentieth at 24 or more. A gap of 30 passes at i = 25 and fails at i
        // = 5.
        const double pause = failures[i] - failures[i - 1];
        EXPECT_GE(pause, i < 10 ? 1.6 : 2);
        EXPECT_LE(pause, i < 10 ? 2.5 : 36.1);
        if (i > 20) {
            EXPECT_GE(pause, 24);
        }
    }

    // The player does not wait that long, nor does the dialog once the server is back.
    host.setReachable(true);
    // The pause has grown to at least 24 seconds by now, so being connected within one second
    // shows that reconnect() does not wait it out.
    potp().reconnect();
    app.play(1);
    EXPECT_TRUE(potp().isConnected());
    EXPECT_EQ(notices(), 0);
}

TEST_F(SocketTest, AServerThatHangsUpIsSoonAskedSeldom) {
    begin();
    int opened = 0;
    potp().registerDelegate("test",
                            [&](MessageType kind, const Value&) { opened += kind == MessageType::socket_open; });
    // Counts the connections opened within a stretch of game time, hanging up on each one if
    // asked. At most 16 in the first minute and 12 in the next five means the pauses grow although
    // every attempt succeeds.
    const auto openedIn = [&](double seconds, bool hangsUp) {
        opened = 0;
        for (const double end = app.clock().monotonic() + seconds; app.clock().monotonic() < end; app.frame())
            if (hangsUp && potp().isConnected()) cut();
        return opened;
    };
    EXPECT_LE(openedIn(60, true), 16);
    EXPECT_LE(openedIn(300, true), 12);

    // Once it holds, the player may put the game away without losing it.
    EXPECT_EQ(openedIn(60, false), 1);
    app.setBackground(true);
    app.setBackground(false);
    EXPECT_EQ(openedIn(1, false), 0);
    // The login is what makes the difference: after it, one loss is followed by a new connection
    // within three seconds, in spite of the long pauses before.
    logIn(7);
    cut();
    EXPECT_EQ(openedIn(3, false), 1) << "a connection with a player is opened again at once";
}

TEST_F(SocketTest, ALineThatComesAndGoesIsOpenedAgainAtOnceAndEachOutageIsTold) {
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    begin();
    // Waits for the connection itself, however long the pause has become, and only then logs in.
    // It also checks that no notice is left or newly shown.
    const auto playFor = [&](double seconds) {
        while (!server.hasPlayer()) app.frame();
        logIn(7);
        app.play(seconds);
        EXPECT_EQ(notices(), 0);
    };
    host.setReachable(false);
    app.play(60);
    EXPECT_EQ(notices(), 1);
    host.setReachable(true);
    playFor(8);
    cut();
    comeBack();

    // Twenty short breaks must neither bring up the dialog nor use it up: an outage of 25 seconds
    // shows exactly one notice with them and without them.
    for (const int shortBreaks : {0, 20}) {
        for (int i = 0; i < shortBreaks; ++i) {
            playFor(3);
            cut();
        }
        playFor(3);
        host.setReachable(false);
        app.play(25);
        EXPECT_EQ(notices(), 1) << "after " << shortBreaks << " short breaks";
        host.setReachable(true);
    }
}

TEST_F(SocketTest, TheNoticeWaitsForASceneAndGoesWithTheFirstMessageUnlessThePlayerWasKickedOff) {
    ConnectLost& notice = ConnectLost::getInstance();
    ASSERT_FALSE(scene());
    notice.show();
    app.play(2);
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    app.play(1);
    EXPECT_EQ(notices(), 1);

    // While the player is marked as kicked off, an incoming message leaves the dialog open. The
    // same message closes it once the flag is cleared.
    User::getInstance().isKickOff = true;
    notice.onStateChange(MessageType::socket_message);
    app.play(1);
    EXPECT_EQ(notices(), 1);
    User::getInstance().isKickOff = false;
    notice.onStateChange(MessageType::socket_message);
    app.play(1);
    EXPECT_EQ(notices(), 0);
}

TEST_F(SocketTest, ANoticeThatStillWaitsForASceneIsDroppedOnceTheConnectionIsBack) {
    ASSERT_FALSE(scene());
    ConnectLost::getInstance().show();
    ConnectLost::getInstance().onStateChange(MessageType::socket_open);
    enterScene(std::make_unique<GameScene>("LobbyScene"));
    app.play(1);
    EXPECT_EQ(notices(), 0);
}

TEST_F(SocketTest, AwayFromTheGameItRestsAndComesBackAtOnce) {
    begin();
    app.setBackground(true);
    frames();
    EXPECT_EQ(login.toBackground, 1);
    cut();
    // A minute is far more than the early pauses, so staying offline shows that attempts rest in
    // the background.
    app.play(60);
    EXPECT_FALSE(potp().isConnected());
    app.setBackground(false);
    frames();
    EXPECT_TRUE(potp().isConnected());
    app.setBackground(true);
    app.setBackground(false);
    frames();
    // TestLogin sends KEEP_ALIVE when the game returns to the front. The list holds one for two
    // returns, the first of which finds the line down.
    EXPECT_THAT(server.takeCommands(), ElementsAre("keepalive", "tick", "tick"));
}

TEST_F(SocketTest, AHandlerMaySignOffFailOrBeGone) {
    // Announced first, because `faults` fails the test on any error line it was not told of, and
    // the throwing handler writes one.
    faults.expect("oops");
    begin();
    int heard = 0;
    potp().registerCmd("once", [&] {
        ++heard;
        potp().unregisterCmd("once");
    });
    potp().registerCmd("broken", [] { throw std::runtime_error("oops"); });
    auto owner = std::make_unique<Tracked>();
    // Registered with an owner that is destroyed before the message arrives, so the handler must
    // not run. Of the four messages only the first "once" is counted.
    potp().registerCmd(
        "owned", [&] { ++heard; }, owner.get());
    owner.reset();
    for (const char* cmd : {"once", "once", "broken", "owned"}) server.send(cmd, {});
    frames();
    EXPECT_EQ(heard, 1);
    EXPECT_TRUE(log.has("broken: oops"));

    // Each delegate removes the other, so whichever is called first silences the second, and
    // `heard` goes from 1 to 2. `other` is copied into the lambda because the list is gone when it
    // runs.
    for (const auto& [one, other] : {std::pair{"a", "b"}, {"b", "a"}})
        potp().registerDelegate(one, [&heard, other = other](MessageType, const Value&) {
            ++heard;
            potp().unregisterDelegate(other);
        });
    cut();
    EXPECT_EQ(heard, 2) << "whoever signed off hears no more, not even of this";
}

}
}
