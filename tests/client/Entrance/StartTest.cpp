/*
 * Tests how the client starts: the steps that are spread over frames, the choice of a server and
 * the first connection. The steps here do nothing but note themselves in a shared list and move
 * the manual clock, so run can count how many fit in each frame. The server choice is checked
 * against a table of configurations, and the last test starts a whole game against a server in the
 * same process.
 */
#include "engine/base/Log.h"
#include "engine/scene/Label.h"
#include "engine/storage/Settings.h"
#include "rig/Journey.h"
#include "src/Common/Config.h"
#include "src/Common/RavoState.h"
#include "src/Entrance/Entrance.h"
#include "src/Entrance/Game.h"
#include "src/Entrance/ServerChoice.h"
#include "tests/client/Network/TestServer.h"

namespace ravo {
namespace {

using testing::ElementsAre;

/// What the steps of these tests do: each takes its time on the clock.
std::vector<std::string> taken;

// The duration is a template argument because a step takes a plain function, which can't carry a
// number with it. An App must exist, as its clock is the one that is moved.
template <int milliseconds>
void work() {
    taken.push_back(std::to_string(milliseconds));
    app().manualClock()->advance(milliseconds / 1000.0);
}
void fail() { throw std::runtime_error("no"); }

struct StartTest : testing::Test {
    App app{{.draws = false}};
    log::Capture log;
    // The list is global and would otherwise still hold the steps of the test before.
    StartTest() { taken.clear(); }

    /// How many steps each frame took, until the start ends; and how it ended.
    std::vector<size_t> run(std::span<const StartStep> steps, StartSteps::Pace pace = {}) {
        std::vector<size_t> frames;
        // A start that succeeds reports an empty text, so "still running" needs a text of its own.
        ended = "not yet";
        StartSteps start(steps, pace, StartSteps::Done([this](const std::string& failed) { ended = failed; }));
        while (ended == "not yet") {
            const size_t before = taken.size();
            app.frame();
            // A step that throws adds nothing to the list and so isn't counted.
            frames.push_back(taken.size() - before);
        }
        return frames;
    }
    std::string ended;
};

TEST_F(StartTest, NoFrameTakesMoreThanItsBudgetAndOneStep) {
    // The frame goes on after 8 ms (a, b) and 9 ms (d) but stops after 12 ms (a, b, c) and 11 ms
    // (d, e). The long step gets a frame alone; at 50 ms it also exceeds the 33 ms of slowFrame,
    // which is why an empty frame follows it in the last run.
    const StartStep steps[] = {{"a", work<4>}, {"b", work<4>}, {"c", work<4>}, {"long", work<50>},
                               {"d", work<9>}, {"e", work<2>}, {"f", work<1>}};
    EXPECT_THAT(run(steps), ElementsAre(3, 1, 2, 1, 0));  // it ends in the frame after the last step
    EXPECT_THAT(run(steps, {.atOnce = true}), ElementsAre(7, 0));
    // A weak device gets a frame to itself after a slow one.
    EXPECT_THAT(run(steps, {.slowFrame = 0.033}), ElementsAre(3, 1, 0, 2, 1, 0));
    EXPECT_EQ(ended, "");
}

TEST_F(StartTest, AFailingStepEndsTheStartOnlyWhenItIsEssential) {
    // The true marks an essential step. "broken" is logged and passed over, "needed" ends the
    // start with its name, and "c" is never reached.
    const StartStep steps[] = {
        {"a", work<1>}, {"broken", fail}, {"b", work<2>}, {"needed", fail, true}, {"c", work<3>}};
    run(steps);
    EXPECT_THAT(taken, ElementsAre("1", "2"));
    EXPECT_EQ(ended, "needed");
    EXPECT_TRUE(log.has("broken: no"));

    // The same steps through the real entrance: the game isn't entered, and the failure message is
    // the only text on the screen.
    Entrance::getInstance().loadEntranceCode(steps);
    app.play(1);
    EXPECT_FALSE(Entrance::getInstance().onGameEntered());
    EXPECT_THAT(shownTexts(), ElementsAre(testing::HasSubstr("could not start")));
}

TEST_F(StartTest, ABuildTakesItsOwnSteps) {
    // The steps for ios and debug are left out in this build. With 400 the second function runs
    // and with 399 the first, so the build meets the lower number but not the higher.
    const StartStep steps[] = {{"ios", work<1>, false, StartStep::ios},
                               {"debug", work<2>, false, StartStep::debug},
                               {"old", work<3>, false, StartStep::normal, 400, work<4>},
                               {"new", work<5>, false, StartStep::normal, 399, work<6>}};
    run(steps);
    EXPECT_THAT(taken, ElementsAre("4", "5"));
}

TEST_F(StartTest, TheServerFollowsTheConfiguration) {
    // PRODUCT_SERVER 7 leads to port 1237, while 70 is out of range and falls back to 1233. In the
    // same way packageServerIndex 3 is taken and 4 ignored. debugPackageType counts only in debug
    // mode, as its two cases with the value 2 show.
    const struct {
        const char* config;
        bool debug;
        ServerAddress server;
    } cases[] = {
        {"{}", false, {"main", 1233}},
        {R"({"PRODUCT_SERVER": 7})", false, {"main", 1237}},
        {R"({"PRODUCT_SERVER": 70})", false, {"main", 1233}},
        {R"({"packageServerIndex": 3})", false, {"package", 1232}},
        {R"({"packageServerIndex": 4})", false, {"main", 1233}},
        {R"({"packageServerIndex": 1, "lockIP": true})", false, {"special", 1237}},
        {R"({"debugPackageType": 2})", false, {"main", 1233}},
        {R"({"debugPackageType": 2})", true, {"six", 1237}},
        {R"({"debugPackageType": 5, "debugServerType": 3})", true, {"nine", 1237}},
        {R"({"debugPackageType": 5, "debugServerType": 4, "packageServerIndex": 2})", true, {"package", 1239}},
        {R"({"debugPackageType": 4})", true, {"beta", 1230}},
        {R"({"isCrossDayPackage": true})", true, {"wished", 99}},
        {R"({"isBetaPackage": true})", true, {"beta", 1230}},
        {R"({"lockIP": true, "server": "[::1]:7000"})", false, {"::1", 7000}},
        {R"({"server": "host:70000"})", false, {"main", 1233}},
    };
    for (const auto& each : cases) {
        app.settings().remove("debug_server_port");
        app.settings().setText("protocol_server", "wished#99");
        state().appDebugMode = each.debug;
        // Config outlives a case, so the keys of the earlier ones are emptied first; else they
        // would decide the next.
        for (const char* key : {"PRODUCT_SERVER", "packageServerIndex", "lockIP", "debugPackageType", "debugServerType",
                                "isCrossDayPackage", "isBetaPackage", "server"})
            Config::getInstance().set(key, {});
        const Value config = json::parse(
            R"({"product_server": "main", "package_server": "package", "special_test_server": "special",
                "test_server_6": "six", "test_server_9": "nine", "beta_server": "beta"})");
        // The common hosts are set first and the case's own keys after them, so a case can
        // override what all share.
        for (const Value& part : {config, json::parse(each.config)})
            for (const auto& [key, value] : part.fields()) Config::getInstance().set(key, value);
        const ServerAddress chosen = chooseServer();
        EXPECT_EQ(chosen, each.server) << each.config << ": " << chosen.host << " " << chosen.port;
    }
}

TEST(GameTest, ConnectsToTheBuiltInServerAlsoAfterARestart) {
    // Declared before the game, which keeps a pointer to it, and so destroyed after it.
    TestServer server;
    Game game({.app = {.draws = false}, .builtIn = &server});
    // Both ends have to agree: the client holds its connection open and the server knows of a
    // player.
    const auto connects = [&] {
        game.app().play(1);
        return potp().isConnected() && server.hasPlayer();
    };
    EXPECT_TRUE(connects());
    EXPECT_EQ(state().appStartProgress, AppStartProgress::Socket_Open);
    game.app().play(10);
    // A restart builds the game anew, but its clock must not fall back behind the time already
    // reached.
    const double before = game.app().clock().now();
    game.restart();
    EXPECT_GE(game.app().clock().now(), before);
    EXPECT_TRUE(connects());
    game.setOnline(false);
    EXPECT_FALSE(connects());
    // A server text that gives no usable address is refused while the game is constructed, not at
    // the first connection.
    EXPECT_THROW(Game({.server = "nowhere"}), std::invalid_argument);
}

}
}
