/*
 * Plays the jackpot code against a fake server, with time moved on by hand: asking for pools,
 * picking a bet's tier, reset amounts, the running meters and the notices about winners. The first
 * fixture logs a player in and sends server messages; the meter and notice fixtures build on it,
 * one with a label to run on, the other with a header tip that writes down what it is given. Tests
 * share the control's singletons and the server's list of received commands, which is emptied by
 * reading it, so a count covers the time since the last reading.
 */
#include "src/Controllers/Jackpot/JackpotControl.h"

#include "engine/scene/Label.h"
#include "engine/storage/Settings.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/GameScene.h"
#include "src/Common/RavoState.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/Jackpot/JackpotMeter.h"
#include "src/Controllers/Lobby/HeaderFooterControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Event/EventCenter.h"
#include "src/Model/Themes.h"
#include "tests/client/Hosts/Theme/SlotRig.h"

#include <fmt/format.h>

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The scene, the connection and the login come in that order, and then the user's commands are
// routed to User::oncmd. The references are to singletons, so what a test sets there is seen by
// the code under test.
struct JackpotControlTest : NetworkFixture {
    TestLogin login;
    JackpotControl& jackpots = JackpotControl::getInstance();
    LobbyThemeControl& themes = LobbyThemeControl::getInstance();

    JackpotControlTest() {
        enterScene(std::make_unique<GameScene>("LobbyScene"));
        connect();
        logIn(7);
        for (const std::string_view command : User::potpCommands)
            potp().registerCmd(command,
                               [](std::string_view cmd, const Value& data) { User::getInstance().oncmd(cmd, data); });
        // Drops what the login itself sent, so that a test counts from nothing.
        server.takeCommands();
    }
    /// How often that was sent in the next seconds.
    long sent(std::string_view command, double seconds) {
        app.play(seconds);
        // Taking the commands clears them as well, which lets two calls in a row count separate
        // stretches of time.
        return std::ranges::count(server.takeCommands(), command);
    }
    void report(const char* pools) {
        server.send(JACKPOT_DATA, json::parse(pools));
        frames();
    }
    // Tests give just the news they care about; the time is added here to whatever they pass.
    void keepAlive(const char* news) {
        Value reply = json::parse(news);
        server.send(KEEP_ALIVE, reply.set("time", 1.8e12));
        frames();
    }
};

TEST_F(JackpotControlTest, TheHeartbeatBeatsWhileThePlayerIsLoggedIn) {
    EXPECT_EQ(sent(KEEP_ALIVE, 9.8), 0);
    // The beat comes about every ten seconds. This stretch runs from 9.8 to 19.8, so it holds the
    // beat at 10 and ends before the one at 20.
    EXPECT_EQ(sent(KEEP_ALIVE, 10), 1);
    login.logining = false;
    EXPECT_EQ(sent(KEEP_ALIVE, 20), 0);
    login.logining = true;
    EXPECT_EQ(sent(KEEP_ALIVE, 10), 1);
}

TEST_F(JackpotControlTest, AsksForThePoolsHalfAMinuteAfterEachReport) {
    // Without a first report nothing starts the half minute, so a whole minute stays silent.
    EXPECT_EQ(sent(JACKPOT_DATA, 60), 0);
    report("{}");
    app.play(20);
    report("{}");
    // The second report came 20 seconds after the first, so this ends 49 seconds after the first
    // one. Silence shows that a report starts the wait again instead of adding a second one.
    EXPECT_EQ(sent(JACKPOT_DATA, 29), 0);
    themes.currentThemeId = 102;
    // 29 and 1.5 seconds make 30.5, just past the half minute. The request names the slot that is
    // current when it is sent, not the one at the time of the report.
    app.play(1.5);
    ASSERT_FALSE(server.got.empty());
    EXPECT_EQ(server.got.back()[1], Value::map({{"theme_id", 102}}));
    jackpots.stopJackpotRequest();
    server.takeCommands();
    EXPECT_EQ(sent(JACKPOT_DATA, 60), 0);

    // The news of a refresh asks at once, even though the regular requests were stopped above.
    keepAlive(R"({"refresh_jackpot": 1})");
    EXPECT_EQ(sent(JACKPOT_DATA, 0.1), 1) << "one was won";
    // With -1 as the current theme the same news asks for nothing.
    themes.currentThemeId = -1;
    keepAlive(R"({"refresh_jackpot": 1})");
    EXPECT_EQ(sent(JACKPOT_DATA, 0.1), 0);
}

TEST_F(JackpotControlTest, ABetPlaysForTheNextTier) {
    // A tier is a pair of bet and amount. The odd entries must be passed over without spoiling the
    // rest: a theme that is no number, one that is no map, and tiers with a zero bet, without a
    // number or without a list.
    report(R"({"102": {"grand": [[1, 10], [5, 50], [10, 100]], "mini": []}, "x": {"grand": [[1, 1]]}, "103": 7,
               "104": {"grand": [[0, 5], ["x"], 3, [2, -5]]}})");
    // The tier is the lowest one that is not below the bet: 3 goes up to 5, and 5 stays at 5. A
    // bet above them all, such as 20, gets the highest, and so does a call without a bet. An empty
    // list gives 1.
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "grand", 3), 5);
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "grand", 5), 5);
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "grand", 20), 10);
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "grand"), 10);
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "mini", 3), 1);
    // Of the four entries just the one for bet 2 counts as a tier; its negative amount does not
    // rule it out.
    EXPECT_EQ(jackpots.getJackpotMultiplier(104, "grand"), 2);
    // A report replaces the one before, so the grand tiers of 102 are gone and the answer falls
    // back to 1. An amount of 0 still makes a tier.
    report(R"({"102": {"mini": [[4, 0]]}})");
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "mini"), 4);
    EXPECT_EQ(jackpots.getJackpotMultiplier(102, "grand", 3), 1) << "no longer listed";
}

TEST_F(JackpotControlTest, AmountsAndTheirGrowthFollowTheTables) {
    // The reset value is the bet times the level's multiplier times the slot's base bet.
    EXPECT_EQ(jackpots.getResetValue(102, "grand", 2), 2 * 10000 * themeRow(102).basebet);
    EXPECT_EQ(jackpots.getJackpotMulti(602, "mini"), 5) << "the high-limit room";
    EXPECT_EQ(jackpots.getBaseResetValue(999, "grand"), 25'000'000) << "the daily bonus wheel's are coins";
    EXPECT_EQ(jackpots.getBaseResetValue(102, "zeus"), 0);
    EXPECT_EQ(jackpots.getBaseResetValue(499, "grand"), 0);

    constexpr double kSlowest = 0.00000112121312312321312312312311;
    struct {
        int themeId;
        const char* level;
        bool inTheme;
        // Before the division by 16 that the check below applies to each row.
        double aSecond;
        int playerLevel = 20;
    } const cases[] = {
        {102, "mini", false, 0.0051213212321},  {102, "minor", true, 0.000523212321211},  // just 20
        {102, "grand", false, kSlowest},        {102, "zeus", true, kSlowest},
        {999, "major", false, 0.0000512132123}, {999, "major", false, 0.000043212321211, 21},
        {999, "mini", false, kSlowest},         {999, "grand", false, kSlowest, 5001},
    };
    for (const auto& each : cases) {
        User::getInstance().level = each.playerLevel;
        EXPECT_DOUBLE_EQ(jackpots.getIncreaseRate(each.themeId, each.level, each.inTheme), each.aSecond / 16)
            << each.themeId << each.level << each.playerLevel;
    }
}

TEST_F(JackpotControlTest, OneSlotChangesItsJackpotsWhileItIsPlayed) {
    struct Changing : TestTheme {
        using TestTheme::TestTheme;
        void onInitConfig() override { themeid = 383; }
        // An empty answer leaves the table's value in force, as the mini jackpot shows below.
        std::optional<double> getJackpotResetData(std::string_view level) override {
            return level == "grand" ? std::optional(40.0) : std::nullopt;
        }
    };
    EXPECT_EQ(jackpots.getJackpotMulti(383, "grand"), 0);
    Notes said;
    // The slot has to stay alive for the checks below, since its own 40 replaces the 0 of the
    // table while it is played. Another slot, 102, keeps its 10000.
    const ThemeControl slot(*scene()->layer().addChild(std::make_unique<Changing>(said)), *scene());
    EXPECT_EQ(jackpots.getJackpotMulti(383, "grand"), 40);
    EXPECT_EQ(jackpots.getJackpotMulti(383, "mini"), 0);
    EXPECT_EQ(jackpots.getJackpotMulti(102, "grand"), 10000);
}

// ---- Meters ----

struct JackpotMeterTest : JackpotControlTest {
    Label* label = scene()->layer().addChild(Label::system("-"));
    // The part of the amount that a bet of 1 contributes. It grows in step with the bet, so tests
    // write 10 * one for a bet of 10 and add the pool.
    const double one = jackpots.getResetValue(102, "grand", 1);
    JackpotMeter& meter() { return *label->component<JackpotMeter>(); }
    // The meter goes on growing while frames pass, so an exact comparison would fail.
    void expectShown(double amount) { EXPECT_NEAR(meter().getShowValue(), amount, 30); }
};

TEST_F(JackpotMeterTest, RunsOnceThereIsAPool) {
    EXPECT_FALSE(jackpots.configJackpotUI(102, "grand", {}, label));
    // Changing the bet or the slot before there is a pool must neither fail nor write to the
    // label.
    meter().updateMul(2), meter().resetJPByThemeId(101);
    app.play(1);
    EXPECT_EQ(label->text(), "-");

    report(R"({"102": {"grand": [[1, 1000], [10, 10000]]}})");
    EXPECT_TRUE(jackpots.configJackpotUI(102, "grand", {}, label));
    // No bet was given, so the highest tier counts: ten times the base amount and its pool of
    // 10000.
    expectShown(10 * one + 10000);
    const std::string before = label->text();
    app.play(2);
    EXPECT_NE(label->text(), before);

    report(R"({"102": {"grand": [[1, 1000], [10, 70000]]}})");
    app.play(15);
    // A larger pool is caught up with over about 30 seconds. After 15 of them the meter is halfway
    // between 10000 and 70000, at 40000.
    EXPECT_NEAR(meter().getShowValue(), 10 * one + 40000, 500);
    report(R"({"102": {"grand": [[1, 1000], [10, 50]]}})");
    // A smaller pool means that somebody won, and the meter drops to it at once instead of running
    // backwards.
    app.play(0.2);
    expectShown(10 * one + 50);
}

TEST_F(JackpotMeterTest, FollowsTheBet) {
    report(R"({"102": {"grand": [[1, 1000], [5, 5000], [10, 10000]]}, "103": {"grand": [[2, 200]]}})");
    jackpots.configJackpotUI(102, "grand", 3, label, false, true);
    // The base amount follows the bet itself, 3, while the pool is that of the next tier, 5.
    expectShown(3 * one + 5000);
    meter().updateMul(2);
    // The bet of 3 doubled is 6, which moves on to the tier of 10.
    expectShown(6 * one + 10000);
    meter().updateBet(4);
    // A new bet ends the multiplier: with it 4 would count as 8 and get the pool of 10000.
    expectShown(4 * one + 5000);

    meter().lockJackpotMeter(true);
    const double locked = meter().getShowValue();
    app.play(5);
    EXPECT_EQ(meter().getShowValue(), locked);
    meter().lockJackpotMeter(false);
    app.play(5);
    EXPECT_GT(meter().getShowValue(), locked);

    meter().resetJPByThemeId(103);
    // The bet of 4 lies above the sole tier of 103, so base amount and pool are both those of 2.
    expectShown(jackpots.getResetValue(103, "grand", 2) + 200);
}

/// The highest tier is named by the highest bet, and a new level raises that.
TEST_F(JackpotMeterTest, FollowsItsTierUnderAnotherName) {
    report(R"({"102": {"grand": [[20, 900], [40, 5000]]}})");
    jackpots.configJackpotUI(102, "grand", 40, label, false, true);
    for (const int grown : {9000, 0}) {  // it grows, then somebody wins it
        // A bet of 40 has no tier of its own any more and moves on to 50. The 77000 is there to
        // show up if the highest tier were taken instead. The doubled braces are plain ones for
        // the formatter.
        report(fmt::format(R"({{"102": {{"grand": [[20, 900], [50, {}], [100, 77000]]}}}})", grown).c_str());
        app.play(30);
        EXPECT_NEAR(meter().getShowValue(), 40 * one + grown, 1000);
    }
}

TEST_F(JackpotMeterTest, KeepsToItsBetBesideAnotherOfItsTier) {
    report(R"({"102": {"grand": [[5, 5000]]}})");
    jackpots.configJackpotUI(102, "grand", 5, label);
    // Bets of 3 and 5 share the tier of 5. The second meter must not pull the first one down to a
    // base amount of 3.
    jackpots.configJackpotUI(102, "grand", 3, scene()->layer().addChild(Label::system("-")));
    app.play(0.2);
    expectShown(5 * one + 5000);
}

// ---- Who has won ----

struct JackpotNoticeTest : JackpotControlTest {
    std::vector<std::string> told;
    // Hands over what was told and clears it, so a notice is not counted again by the next call.
    std::vector<std::string> after(double seconds) {
        app.play(seconds);
        return std::exchange(told, {});
    }
    void won(const char* name, bool self = false, int themeId = 102) {
        keepAlive(json::write(Value::map({{"new_broadcast_jackpot", Value::map({{"tid", themeId},
                                                                                {"credits", 500},
                                                                                {"nick_name", name},
                                                                                {"is_self", self ? 1 : 0}})}}))
                      .c_str());
    }
    // Stands for the end of the show that follows a win in a slot.
    void endBigWin() { EventCenter::getInstance().pushEvent(EVENTNAMES::THEME::STOP_BIG_WIN); }

    void enter(std::string_view scene) {
        Node& layer = enterScene(std::make_unique<GameScene>(scene))->layer();
        User::getInstance().setHeader(layer.addChild(std::make_unique<TestHeader>()));
        frames();
    }
    JackpotNoticeTest() {
        enter("LobbyScene");
        state().isLaunching = false;
        HeaderFooterControl::getInstance().addHeaderTip("jp_notif", [this](const Value& show) {
            // The amount arrives from the server as credits and reaches the tip as wincoins.
            // Returning no node keeps anything from being shown, and the call itself is the
            // record.
            told.push_back(show["nick_name"].asText() + show["wincoins"].asText());
            return nullptr;
        });
    }
};

TEST_F(JackpotNoticeTest, AnotherPlayersWinIsToldAtOnceOrNever) {
    won("Lou");
    EXPECT_THAT(after(0.1), ElementsAre("Lou500"));

    won("nowhere", false, 499);
    SettingControl::getInstance().setSettingStatus("jackpot_notice", false);
    won("unwanted");
    SettingControl::getInstance().setSettingStatus("jackpot_notice", true);
    struct Beginner : UserGuideControl {
        bool isNewUser() const override { return true; }
    };
    app.replace<Beginner>();
    won("too much for a beginner");
    app.replace<UserGuideControl>();
    state().isLaunching = true;
    won("before the lobby");
    state().isLaunching = false;
    {
        Notes said;
        const ThemeControl slot(*scene()->layer().addChild(std::make_unique<TestTheme>(said)), *scene());
        won("on the way into a slot");
    }
    // A winner without a name is not told either, even when the message also asks for new pools.
    themes.currentThemeId = 102;
    keepAlive(R"({"refresh_jackpot": 1, "new_broadcast_jackpot": {"tid": 102}})");
    // Twenty seconds without a notice prove that the wins above were dropped and not merely put
    // off. The next ordinary win still comes through.
    EXPECT_THAT(after(20), IsEmpty());
    won("Max");
    EXPECT_THAT(after(0.1), ElementsAre("Max500"));
}

TEST_F(JackpotNoticeTest, AViewMayAnnounceWinners) {
    const auto announce = [this] {
        server.send(JACKPOT_WIN_INFO, Value::map({{"idx", 3}, {"winner", "Lou"}}));
        return after(0.1);
    };
    EXPECT_THAT(announce(), IsEmpty());
    // Until a view sets this, the same message goes unheard. The announcement setting silences it
    // again further down.
    jackpots.receiveWinner = [this](const Value& idx, const Value& winner) {
        told.push_back(winner.asText() + idx.asText());
    };
    EXPECT_THAT(announce(), ElementsAre("Lou3"));
    app.settings().setInteger("announcement", 0);
    EXPECT_THAT(announce(), IsEmpty());
}

TEST_F(JackpotNoticeTest, TheOwnWinIsToldAfterItsShow) {
    won("first", true);
    EXPECT_THAT(after(60), IsEmpty());
    endBigWin();
    // The notice follows the end of the show by about 15 seconds: nothing by 14.8, told by 15.2.
    EXPECT_THAT(after(14.8), IsEmpty());
    EXPECT_THAT(after(0.4), ElementsAre("first500"));

    // That show counts for one more, and a newer win takes the place of one that was not told yet.
    EXPECT_TRUE(jackpots.isAfterBigWin());
    // This win uses up the show that is over already. Five seconds later the third takes its place
    // before it is told, and has to wait for a show of its own.
    won("second", true);
    EXPECT_FALSE(jackpots.isAfterBigWin());
    app.play(5);
    won("third", true);
    EXPECT_THAT(after(60), IsEmpty());
    endBigWin();
    EXPECT_THAT(after(16), ElementsAre("third500"));
    // The third was told once, so another show has nothing left to tell.
    endBigWin();
    EXPECT_THAT(after(16), IsEmpty());
}

}
}
