/*
 * Plays whole journeys against the running game and checks that mistakes come back as named
 * faults. In the first tests a script is written to a temporary folder and played by a
 * Playthrough, whose play() returns an empty text on success or else what went wrong. A custom
 * step lets a test make one mistake in the middle of such a script. The later tests use the
 * LiveGame fixture instead, where orders go to the server, time passes only through play(), and
 * the client's state is compared with the server's record.
 */
#include "engine/scene/Scene.h"
#include "rig/Playthrough.h"
#include "server/Feature.h"
#include "src/Common/Music.h"
#include "src/Common/ServerClock.h"
#include "src/Controllers/SystemController.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"
#include "tests/client/LiveGame.h"
#include "tests/engine/storage/TempFolder.h"

#include <gmock/gmock.h>

#include <fstream>

namespace ravo {

namespace {

/// Plays a journey of these lines after the login. Its step "slip" calls `slip`.
std::string playAfterLogin(const std::string& lines, const std::function<void()>& slip = {}) {
    // The temporary stream closes at the end of the next statement, so the script is complete on
    // disk before play() reads it. The folder outlives the playthrough because it is declared
    // first.
    const TempFolder folder;
    std::ofstream(folder / "test.journey") << "login\n" << lines;
    Playthrough playthrough({.app = {.draws = false}});
    // The step captures `slip` by reference, which holds because play() finishes before this
    // function returns. It plays 0.2 seconds after the mistake so that late effects, such as a
    // reply, still fall within the step. The empty result means that the step itself reports no
    // fault.
    addJourneyStep("slip", [&](const StepWords&) {
        slip();
        app().play(0.2);
        return "";
    });
    return playthrough.play(folder / "test.journey");
}

// The route comes before the request, so the handler is in place when the reply arrives.
void routeAndAsk(const char* command, ReplyHandler handler) {
    systems().addRoutes({{command, std::move(handler)}});
    potp().send(command, Value::map());
}

}

TEST(PlaythroughTest, AMistakeFailsTheJourneyByItsName) {
    // Each pair holds a part of the expected verdict and the mistake that must cause it. A new
    // account has 20000 coins, so the single coin added without the server gives "20001 coins".
    const std::pair<const char*, std::function<void()>> mistakes[] = {
        {"popup no_such_popup", [] { popups().popupDialogDirectly("no_such_popup"); }},
        {"popup exit: is registered twice", [] { popups().addAbsentPopups({"exit"}); }},
        {"LOBBY.no_such_text", [] { LanguageController::getInstance().getLanguageString("LOBBY.no_such_text"); }},
        {"no_such_sound", [] { playMusic("no_such_sound"); }},
        {"no_such_command", [] { potp().send("no_such_command"); }},
        {"route tick: is hidden", [] { routeAndAsk("tick", [](const Value&) {}); }},
        {"broken handler",
         [] { routeAndAsk("collect_rate_coins", [](const Value&) { throw std::runtime_error("broken handler"); }); }},
        {"20001 coins", [] { User::getInstance().addCoins(1); }},
        {"the header shows 7 coins", [] { User::getInstance().header->setCoins(7); }},
        {"3 chips", [] { User::getInstance().chips = 3; }},
    };
    for (const auto& [name, slip] : mistakes) EXPECT_THAT(playAfterLogin("slip", slip), testing::HasSubstr(name));
}

TEST(PlaythroughTest, AnAnnouncedFaultPassesAndMustCome) {
    EXPECT_EQ(playAfterLogin("expect fault \"no_such_sound\"\nslip", [] { playMusic("no_such_sound"); }), "");
    // This script has no "slip" line, so the empty default function is never called.
    EXPECT_THAT(playAfterLogin("expect fault \"no_such_sound\""), testing::HasSubstr("did not come"));
}

TEST(PlaythroughTest, APictureThatIsNotDrawnFailsForWhatDrawingReports) {
    struct BrokenNode : Node {
        void draw(Renderer&, const Affine&, Color) override { throw std::runtime_error("broken node"); }
    };
    const TempFolder folder;
    // Default options leave drawing on, unlike in playAfterLogin, since this test needs a picture
    // on disk.
    Playthrough playthrough({}, folder.path());
    Journey& journey = playthrough.journey();
    journey.drawOnlyFirstPicture();
    EXPECT_EQ(journey.steps({"login", "picture first", "picture second"}), "");
    EXPECT_TRUE(std::filesystem::exists(folder / "first.png"));
    EXPECT_FALSE(std::filesystem::exists(folder / "second.png"));
    // The node's draw() throws, so the third step can report "broken node" only if the scene is
    // still drawn after the first picture.
    app().scene()->addChild(std::make_unique<BrokenNode>());
    EXPECT_THAT(journey.step("picture third"), testing::HasSubstr("broken node"));
}

using LiveGameTest = LiveGame;

TEST_F(LiveGameTest, AnAbsentPopupCallsBackAtOnce) {
    logIn();
    popups().addAbsentPopups({"of_another_game"});
    bool calledBack = false;
    // No play() follows, so the callback has to run inside this very call.
    popups().popupDialogDirectly("of_another_game", {}, [&] { calledBack = true; });
    EXPECT_TRUE(calledBack);
}

TEST_F(LiveGameTest, OrdersReachTheFirstPlayerAndThoseWhoAreThere) {
    logIn({"level 20", "coins 500", R"(set pet.toy {"name": "red ball"})"});
    EXPECT_EQ(User::getInstance().level, 20);
    EXPECT_EQ(textOf("Header_Node.root.coins.label"), "500");
    EXPECT_EQ(account()["pet"]["toy"]["name"].text(), "red ball");

    // The account exists by now, so this logIn() sends the order and then logs in again, which
    // brings the chips to the client.
    logIn({"chips 9"});
    EXPECT_EQ(User::getInstance().chips, 9);
    const double before = getServerTime();
    // No login follows this order: the clock must move for a player who is already there. Times
    // are in milliseconds, hence the division by 1000.
    order("clock 3600");
    EXPECT_NEAR((getServerTime() - before) / 1000, 3600, 1);
}

TEST_F(LiveGameTest, AServerFeatureIsSilentUntilItIsSwitchedOn) {
    // The feature is registered before logIn(), because the order "pet food 4" needs its "food"
    // order to exist; arguments[0] is then 4.
    server::Feature pet(gameServer().commands(), "pet");
    pet.add("feed_pet", [](server::Request& request) { return Value::map({{"food", request.player()["food"]}}); });
    pet.join("keepalive", [](server::Request&, Value& reply) { reply.set("pet", 1); });
    pet.addOrder("food", [](server::GameServer&, server::Account& player, const Value& arguments) {
        player.set("food", arguments[0]);
    });
    logIn({"pet food 4"});
    Value fed, heartbeat;
    systems().addRoutes({{"feed_pet", [&](const Value& reply) { fed = reply; }},
                         {"keepalive", [&](const Value& reply) { heartbeat = reply; }}});

    // In the first round the feature is off: `fed` stays empty and reads as 0, though the food is
    // already stored. After "on pet" the same request answers 4.
    for (const bool isOn : {false, true}) {
        if (isOn) order("on pet");
        potp().send("feed_pet", Value::map());
        // Eleven seconds leave room for a keepalive, whose reply carries "pet" only in the second
        // round.
        play(11);
        EXPECT_EQ(fed["food"].asInt(), isOn ? 4 : 0);
        EXPECT_EQ(heartbeat.has("pet"), isOn);
    }
    // Both requests reached the server, so the silence of the first round was the server's and not
    // the client's.
    EXPECT_EQ(sent("feed_pet").size(), 2u);
    EXPECT_FALSE(gameServer().command("on no_such_feature"));
}

}
