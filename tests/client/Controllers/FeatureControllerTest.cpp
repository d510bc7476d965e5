// A small feature from end to end: a jar that paid spins fill with coins.

#include "src/Hosts/FeatureController.h"

#include "server/Feature.h"
#include "server/GameServer.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "tests/client/CommandWalk.h"
#include "tests/client/Controllers/Download/ServedPackages.h"

namespace ravo {

namespace {

// Pays out the jar's coins and two marbles. It serves both collect_jar and open_jar, which differ
// in how the client shows the prize.
Value collectJar(server::Request& request) {
    Value& jar = request.record("jar");
    const Value prize = request.grant(Value::map({{"coins", jar["coins"]}, {"marble", 2}}));
    // The jar is emptied after the grant has read it; before it, the prize would be 0.
    jar.set("coins", 0);
    // By now the grant has already added marbles to the record. The refusal undoes that, so an
    // empty jar gives nothing at all.
    if (prize["win"].asInt() == 0) return request.refuse("the jar is empty");
    return Value::map({{"jar_prize", prize}});
}

// The server's half of the feature. It must be loaded before a client logs in, because the reply
// to the login already carries the jar.
void loadJarServer(server::Commands& commands) {
    server::Feature jar(commands, "jar");
    jar.add("collect_jar", collectJar);
    jar.add("open_jar", collectJar);
    jar.add("peek_jar", [](server::Request& request) { return request.record("jar"); });
    jar.join({"login", "keepalive"},
             [](server::Request& request, Value& reply) { reply.set("jar", request.record("jar")); });
    jar.onPaidSpin([](server::Request& request, const server::Spin& spin, Value& result) {
        Value& record = request.record("jar");
        // set() hands back the record, so the spin's result carries the jar in the form that the
        // client's onStatus() reads.
        result.set("jar", record.set("coins", record["coins"].asInt() + spin.bet));
    });
    // Lets grant() pay marbles: the entry {"marble", 2} in a prize arrives here as the amount 2.
    jar.addPrizeKind("marble", [](server::Request& request, const Value& amount, Value&) {
        Value& record = request.record("jar");
        record.set("marbles", record["marbles"].asInt() + amount.asInt());
    });
}

// The client's half. coins mirrors the server's record and is overwritten by each status, while
// marbles counts what rewards have credited here, so a reward handled twice shows up as 4 in place
// of 2.
class JarController : public FeatureController, public Single<JarController> {
public:
    JarController() : FeatureController({DOWNLOAD_TYPE::SYSTEM, "jar"}) {
        route("batch_spin", &JarController::onStatus);
        route("keepalive", &JarController::onStatus);
        route("collect_jar", &JarController::onCollect);
        route("open_jar", &JarController::onOpen);
        // Without this the client would have no way to credit the marbles in a prize. The callback
        // keeps a pointer to this object.
        addRewardKinds(
            {{.name = "marble", .credit = [this](const Value& amount, const Value&) { marbles += amount.asInt(); }}});
    }
    // marbles is left alone, so the tests set it to 0 themselves before they count.
    void reset() override { coins = 0; }
    int getUnlockLevel() const override { return 3; }
    using FeatureController::addLobbyEntry;

    double coins = 0;
    int64_t marbles = 0;

private:
    void onStatus(const Value& data) { coins = data["jar"]["coins"].asNumber(); }
    void onCollect(const Value& data) {
        // The tap has added the coins before the reply comes, so the reward must not add them
        // again. open_jar adds nothing early and goes without the flag.
        collectCommonReward(data["jar_prize"], {.coinsAdded = true, .mute_dialog = true});
    }
    void onOpen(const Value& data) { collectCommonReward(data["jar_prize"]); }
};

JarController& jarController() { return JarController::getInstance(); }

struct FeatureControllerTest : CommandWalk {
    using Outcome = Answer::Outcome;
    // The commands come first, then the login with 500 coins in the jar. The last call builds the
    // controller, whose routes must exist before the first reply to a jar command.
    FeatureControllerTest() {
        loadJarServer(gameServer().commands());
        logIn({"on jar", "set jar.coins 500"});
        jarController();
    }
    // Collects outcomes in order of arrival. When an owner is given, the call ends with it and
    // nothing is noted after the owner is gone.
    AnswerCall noteOutcome(Owner owner = {}) {
        return {owner, [this](const Answer& answer) { outcomes.push_back(answer.outcome); }};
    }
    // Counts from the balance of 20'000 with which these cases begin.
    double gained() const { return User::getInstance().coins - 20'000; }
    std::vector<Outcome> outcomes;
};

}

// Each command is sent over a line with faults, and each run must credit exactly two marbles on
// the client.
TEST_F(FeatureControllerTest, EachCommandCountsOnceOnABadLine) {
    const std::vector<std::string> full{"set jar.coins 500"};
    const auto hasTwoMarbles = [] { EXPECT_EQ(jarController().marbles, 2); };
    const auto collect = [this] {
        jarController().marbles = 0;
        collectAtTap({.command = "collect_jar", .coins = 300, .button = shown("footer"), .prizeField = "jar_prize"});
    };
    const auto open = [] {
        jarController().marbles = 0;
        sendRequest("open_jar", Value::map({{"index", 1}}), {.resend = true, .modal = true});
    };
    walkCommands({{"collect_jar", full, collect, {}, true, hasTwoMarbles},
                  {"open_jar", full, open, {"index"}, true, hasTwoMarbles},
                  {"peek_jar", full, [] { sendRequest("peek_jar", Value::map(), {}); }, {}, false}});
    // The same count on the server: 16 marbles are eight grants of two. A request that was sent
    // again and granted twice would make it more.
    EXPECT_EQ(account()["jar"]["marbles"].asInt(), 16);
}

// The caller's outcome and the routed reply are separate. With a reply 3 seconds late and a
// timeout of 2 the caller hears TimedOut, yet the route still credits the two marbles when the
// reply arrives. After a cut line the request is repeated and must still count once.
TEST_F(FeatureControllerTest, TheCallerHearsOneOutcomeAndTheRouteALateReply) {
    const std::tuple<std::string, Outcome, int> cases[] = {{"behave", Outcome::Replied, 2},
                                                           {"late 3 collect_jar", Outcome::TimedOut, 2},
                                                           {"cut after collect_jar", Outcome::Replied, 2},
                                                           {"set jar.coins 0", Outcome::Refused, 0}};
    for (const auto& [fault, outcome, marbles] : cases) {
        SCOPED_TRACE(fault);
        jarController().marbles = 0;
        order("set jar.coins 500");
        order(fault);
        // The modal request may lay a cover over the game. The count taken here must be reached
        // again at the end, whichever way the request went.
        const size_t covers = app().overlay().children().size();
        sendRequest("collect_jar", Value::map(), {.resend = true, .modal = true, .timeout = 2}, noteOutcome());
        EXPECT_TRUE(requests().isWaiting("collect_jar"));
        // Longer than both the timeout and the late reply, so that nothing of this case reaches
        // into the next.
        play(6);
        // Takes the outcomes out and empties the list for the next case. A list of exactly one
        // also rules out a second call.
        EXPECT_EQ(std::exchange(outcomes, {}), std::vector{outcome});
        EXPECT_EQ(jarController().marbles, marbles);
        EXPECT_EQ(app().overlay().children().size(), covers);
        EXPECT_EQ(potp().getUnsendMsgIds(), "");
    }
    // Three of the four cases grant two marbles each.
    EXPECT_EQ(account()["jar"]["marbles"].asInt(), 6) << "a refusal leaves nothing in the record";
}

// The coins are added at the tap, before the server has answered. It claims 700 but the jar holds
// 500, so the reply has to take 200 back even though the button is gone by then.
TEST_F(FeatureControllerTest, ATapOutlivesItsDialogAndARefusalTakesItsCoinsBack) {
    Node* button = shown("footer")->addChild(Node::create());
    collectAtTap({.command = "collect_jar", .coins = 700, .button = button, .prizeField = "jar_prize"},
                 noteOutcome(button));
    EXPECT_TRUE(requests().isWaiting("collect_jar")) << "a keep-alive may come while the coins fly";
    EXPECT_EQ(gained(), 700);
    button->removeFromParent();
    play(4);
    EXPECT_EQ(gained(), 500);
    // The button owned the callback, so its removal silences the caller but not the correction of
    // the balance.
    EXPECT_TRUE(outcomes.empty());

    // The jar is empty now, so these 500 coins are refused and must go again.
    collectAtTap({.command = "collect_jar", .coins = 500, .prizeField = "jar_prize"}, noteOutcome());
    play(1);
    EXPECT_EQ(outcomes, std::vector{Outcome::Refused});
    step("expect ledger");
}

// While the first request is open, a second tap with the same prize joins it. The coins are added
// once, and both callers hear the one outcome, be it a reply or a refusal.
TEST_F(FeatureControllerTest, ASecondTapForTheSamePrizeHearsTheFirstOnesOutcome) {
    const std::tuple<std::vector<std::string>, Outcome> cases[] = {{{"delay 2"}, Outcome::Replied},
                                                                   {{"cut after collect_jar"}, Outcome::Replied},
                                                                   {{"delay 2", "set jar.coins 0"}, Outcome::Refused}};
    for (const auto& [faults, outcome] : cases) {
        SCOPED_TRACE(faults.back());
        order("set jar.coins 500");
        for (const std::string& fault : faults) order(fault);
        // The balance carries over between cases, so each is measured from its own start: 0, then
        // 500, then 1000.
        const double before = gained();
        for (int taps = 1; taps <= 2; ++taps) {
            collectAtTap({.command = "collect_jar", .coins = 500, .button = shown("footer"), .prizeField = "jar_prize"},
                         noteOutcome());
            // Holds after the second tap as well, which must not add another 500.
            EXPECT_EQ(gained() - before, 500);
            play(0.5);
        }
        play(8);
        EXPECT_EQ(std::exchange(outcomes, {}), std::vector(2, outcome));
        order("delay 0");
        step("expect ledger");
    }
}

// The second tap is made from within the callback of the first and has the same command and field.
// It must count as a new prize and not join the request that is just being answered.
TEST_F(FeatureControllerTest, WhatAReplyCollectsIsTheNextPrize) {
    const TapCollect next{.command = "collect_jar", .coins = 200, .prizeField = "jar_prize"};
    TapCollect first = next;
    first.coins = 500;
    first.answered = [this, next](const Answer&) {
        // The first request emptied the jar, so it needs coins again before the next tap.
        order("set jar.coins 200");
        collectAtTap(next, noteOutcome());
    };
    collectAtTap(first, noteOutcome());
    play(2);
    EXPECT_EQ(outcomes, (std::vector{Outcome::Replied, Outcome::Replied}));
    // The 500 of the first prize and the 200 of the second.
    EXPECT_EQ(gained(), 700);
    step("expect ledger");
}

// The lobby's reply brings a balance that may have been taken before the prize was granted. Set as
// it is, it would drop the 500 coins of the tap; with the tap's coins added blindly, it could
// count them twice.
TEST_F(FeatureControllerTest, ABalanceNeitherDropsALaterTapNorDoublesAnEarlierPrize) {
    // With a lost line the older question is answered again after the tap's request.
    const std::vector<std::string> lines[] = {{"behave"}, {"late 1 enter_lobby"}, {"delay 1", "cut after collect_jar"}};
    for (const auto& line : lines) {
        SCOPED_TRACE(line.back());
        order("set jar.coins 500");
        for (const std::string& fault : line) order(fault);
        LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Theme, 0);
        collectAtTap({.command = "collect_jar", .coins = 500, .prizeField = "jar_prize"});
        // The case with two orders includes a cut line and needs time to connect and ask again.
        play(line.size() > 1 ? 7 : 2);
        step("expect coins match");
    }
    order("delay 0");
    order("set jar.coins 500");
    // The other way round: the prize is granted first, so the lobby's balance already contains it
    // when the reward is collected. Adding it once more would double it.
    sendRequest("open_jar", Value::map(), {});
    LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Theme, 0);
    play(2);
    step("back");
    play(3);
    // Four prizes of 500, three from the loop and this one.
    EXPECT_EQ(gained(), 2000);
}

// Of the two spins one is free, so the jar grows by a single bet: 500 + bet. The keep-alive
// repeats the jar's state, which must replace the client's number and not add to it.
TEST_F(FeatureControllerTest, TheServerSideHearsPaidSpinsOnly) {
    potp().send(ENTER_THEME, Value::map({{"theme_id", 102}}));
    const int64_t bet = gameServer().tables().bets(102, 1).normal;
    order("slot free");
    for (int i = 0; i < 2; ++i) potp().send(BATCH_SPIN, Value::map({{"bet", bet}}));
    potp().send(KEEP_ALIVE, Value::map());
    play(1);
    EXPECT_EQ(jarController().coins, 500 + bet);
    // The reset reaches the feature's own reset(), which clears the coins.
    LoginControl::getInstance().resetControl();
    EXPECT_EQ(jarController().coins, 0);
}

// Below level 3 the entry shows its lock and no timer, although 90 seconds are left.
TEST_F(FeatureControllerTest, TheFooterEntryFollowsLevelCountAndTime) {
    int opened = 0;
    double left = 90;
    jarController().addLobbyEntry({.id = 77,
                                   .key = "gift",
                                   .open = [&] { ++opened; },
                                   .count = [] { return 2; },
                                   .timeLeft = [&] { return left; },
                                   .shows = [] { return true; }});
    LobbyFooterControl::getInstance().refreshFooter();
    play(0.1);
    EXPECT_TRUE(shown("gift.root.lock"));
    EXPECT_FALSE(shown("gift.root.timer"));
    // The level equals getUnlockLevel(), which is enough. The entry is then refreshed by hand.
    User::getInstance().setLevel(3);
    jarController().refreshLobbyEntry();
    play(1);
    EXPECT_FALSE(shown("gift.root.lock"));
    EXPECT_TRUE(shown("gift.root.badge"));
    // left is a plain variable and does not run down, so the timer still stands at 90 seconds.
    EXPECT_EQ(textOf("gift.root.timer"), "00:01:30");
    tap("gift.root.btn");
    EXPECT_EQ(opened, 1);
    // No refresh is called here: the entry asks timeLeft again by itself and hides the timer at 0.
    left = 0;
    play(2);
    EXPECT_FALSE(shown("gift.root.timer"));
}

// A feature may need several packages. Callers that ask while the download is running join it, and
// each is called once, after the last package is in place.
TEST(FeatureDownloadTest, EveryCallerHearsWhenAllPackagesAreThere) {
    struct TwoPackages : FeatureController {
        std::vector<Package> getResource() const override {
            return {{DOWNLOAD_TYPE::SYSTEM, "shop"}, {DOWNLOAD_TYPE::SYSTEM, "hall"}};
        }
    };
    ServedPackages served;
    served.publish("shop", "1");
    served.publish("hall", "1");
    ASSERT_EQ(served.res.pack(), "");
    served.start();
    TwoPackages feature;
    // Nothing can be created while a package is missing; the caller gets null.
    EXPECT_FALSE(feature.createObject<Node>());
    int done = 0;
    // A call that comes too early adds 100 in place of 1, so the sum 2 proves both the number of
    // calls and their time.
    for (int i = 0; i < 2; ++i) feature.downloadResource([&] { done += feature.hasDownloaded() ? 1 : 100; });
    EXPECT_TRUE(served.framesUntil([&] { return !feature.isDownloading(); }));
    EXPECT_EQ(done, 2);
    EXPECT_TRUE(app().files().exists(feature.getCreatorUIPath("first") + ".json"));
}

}
