#include "engine/base/Guard.h"
#include "engine/platform/Device.h"
#include "engine/storage/Settings.h"
#include "src/Absent/SideGames.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Vip/VipDetailControl.h"
#include "src/UI/PopupController.h"
#include "tests/client/Hosts/Login/LoginFixture.h"
#include "tests/client/Model/Mangler.h"

namespace ravo {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using ConversationTest = LoginFixture;

TEST_F(ConversationTest, EachConnectionBeginsAsThePlayerNeedsIt) {
    EXPECT_THAT(open(), ElementsAre("get_thirdparty_id", "login", "enter_lobby"));
    // Lost before the lobby: the server knows nothing of him any more.
    EXPECT_THAT(open(), ElementsAre("login", "enter_lobby"));
    app.play(6);
    ASSERT_TRUE(isInLobby());
    replies["reconnect"] = Value::map();
    EXPECT_THAT(open(), ElementsAre("reconnect"));
    EXPECT_TRUE(isInLobby());
    // Once kicked off he stays out, until he asks himself.
    server.send(KEEP_ALIVE, Value::map({{"time", 1.8e12}, {"multi_device_login", 1}}));
    app.play(0.1);
    EXPECT_THAT(open(20), IsEmpty());
    login().reLogin();
    EXPECT_THAT(after(0.1), ElementsAre("login", "enter_lobby"));
}

TEST_F(ConversationTest, NoPopupOfTheOldGameOpensOverANewLogin) {
    int opened = 0, wentOn = 0;
    popups().mergePopupConfig({{"old", {[&](const Value&) -> Own<Dialog> { return ++opened, nullptr; }, {}}}});
    open();
    app.play(6);
    ASSERT_TRUE(isInLobby());
    popups().setPopupState(false);
    popups().addDialogToPopupTail("old", {}, [&] { ++wentOn; });
    replies.clear();  // the login's answer is lost
    login().reLogin();
    EXPECT_EQ(wentOn, 1) << "whoever waits for it goes on";
    popups().addDialogToPopupTail("old");
    app.play(5);
    EXPECT_EQ(opened, 0);
}

TEST_F(ConversationTest, ALineThatFlickersIsNoReasonToHurry) {
    replies.clear();
    EXPECT_THAT(open(2), ElementsAre("get_thirdparty_id"));
    EXPECT_THAT(open(5.5), IsEmpty());
    app.manualClock()->setWallClock(1'700'000'000);  // the player turns the clock
    EXPECT_THAT(after(1), ElementsAre("get_thirdparty_id"));
}

TEST_F(ConversationTest, AServerThatWantsPeaceGetsIt) {
    const struct {
        const char* what;
        std::function<void()> begin;
        const char* command;
    } cases[] = {{"the first login", [] {}, "login"},
                 {"a login after an accepted one", [this] { open(); }, "login"},
                 {"a reconnect", [] { potp().onLoginSuccess(); }, "reconnect"}};
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        potp().setLoginStatus(false);
        replies["login"] = accepted;
        each.begin();
        app.play(6);  // what came before is long ago
        server.takeCommands();
        putOff(each.command, 8);
        potp().connect();
        app.play(0.2);
        server.takeCommands();
        EXPECT_THAT(after(7.9), IsEmpty());
        EXPECT_THAT(after(1.5), testing::Contains(each.command));
        // A line that breaks meanwhile: nothing is sent, nor said to be.
        host.setReachable(false);
        app.play(0.2);
        const std::string before = get_loginDebugInfo();
        EXPECT_THAT(after(12), IsEmpty());
        EXPECT_EQ(get_loginDebugInfo(), before);
        host.setReachable(true);
        replies[each.command] = std::string_view(each.command) == "login" ? accepted : Value::map();
        EXPECT_THAT(after(20), testing::Contains(each.command));
    }
}

TEST_F(ConversationTest, ARefusedLoginIsTriedAgain) {
    for (const std::string command : {"login", "reconnect"}) {
        SCOPED_TRACE(command);
        const Value answer = std::exchange(replies[command], {});
        replies.erase(command);
        potp().connect();
        app.play(0.1);
        server.send("error", Value::map({{"cmd", command}, {"msg", "busy"}}), stampOf(command));
        server.takeCommands();
        EXPECT_THAT(after(29), IsEmpty());
        replies[command] = answer ? answer : Value::map();
        EXPECT_THAT(after(2), testing::Contains(command));
        EXPECT_THAT(after(60), testing::Not(testing::Contains(command)));
        EXPECT_TRUE(isInLobby());
    }
}

TEST_F(ConversationTest, ANewDayThrowsAwayWhatWaited) {
    logIn();
    potp().send("collect_store", Value::map(), true);
    after(0.1);
    replies["reconnect"] = Value::map({{"cross_day", 1}});
    EXPECT_THAT(open(1), ElementsAre("reconnect", "login", "enter_lobby"));
    EXPECT_TRUE(isLoginScene());
    EXPECT_EQ(potp().getUnsendMsgIds(), "");
    replies["reconnect"] = Value::map();
    app.play(6);
    ASSERT_TRUE(isInLobby());
    potp().send("collect_store", Value::map(), true);
    app.play(0.1);
    server.takeCommands();
    EXPECT_THAT(open(), ElementsAre("reconnect", "collect_store+"));
}

TEST_F(ConversationTest, TheHistoryOfTheDeviceSaysAsWhomHeLogsIn) {
    const struct {
        Platform platform;
        const char* history;
        const char* extra;  ///< thirdparty_plat and thirdparty_other_info
    } cases[] = {
        {Platform::Android, "[]", "[null, null]"},
        {Platform::Android, R"([{"user_type": 0, "fb": "1"}])", "[null, null]"},
        {Platform::Android, R"([{"user_type": 0}, {"user_type": 1, "fb": "1"}])", "[null, null]"},
        {Platform::Android, R"([{"user_type": 1, "google": 0, "apple": "", "fb": "123"}])",
         R"(["fb", {"facebook_id": "123"}])"},
        {Platform::Android, R"([{"user_type": 1, "google": "g", "fb": "123"}])", R"(["google", {"playerId": "g"}])"},
        {Platform::Ios, R"([{"user_type": 1, "google": "g", "apple": "a"}])", R"(["apple", {"playerId": "a"}])"},
        {Platform::Huawei, R"([{"user_type": 1, "google": "g", "hms": "h"}])", R"(["hms", {"playerId": "h"}])"},
        {Platform::Huawei, R"([{"user_type": 1, "google": "g"}])", "[null, null]"},
        {Platform::Android, R"({"user_type": 1, "google": "g"})", "[null, null]"},
    };
    replies.erase("login");
    for (const auto& each : cases) {
        SCOPED_TRACE(each.history);
        app.device().setPlatform(each.platform);
        login().order().resetLoginOrder();
        replies["get_thirdparty_id"] = json::parse(each.history);
        app.play(6);
        potp().connect();
        app.play(0.1);
        const Value payload = sent("login");
        EXPECT_EQ(Value::list({payload["thirdparty_plat"], payload["thirdparty_other_info"]}), json::parse(each.extra));
        // The answer that never came is not waited for, and the history is known.
        server.takeCommands();
        app.play(6);
        EXPECT_THAT(open(), ElementsAre("login"));
    }
}

TEST_F(ConversationTest, AnswersThatComeAgainChangeNothing) {
    logIn();
    const GameScene* lobby = scene();
    for (const char* command : {"get_thirdparty_id", "enter_lobby"}) server.send(command, replies[command]);
    EXPECT_THAT(after(10), IsEmpty());
    EXPECT_EQ(scene(), lobby);
    EXPECT_EQ(login().loading().percent(), LoginLoading::INIT_PERCENT);
}

TEST_F(ConversationTest, TheLobbyOpensForWhomTheServerKnows) {
    open(0.2);
    host.setReachable(false);
    app.play(5);
    EXPECT_TRUE(isLoginScene());
    host.setReachable(true);
    app.play(30);
    EXPECT_TRUE(isInLobby());
}

TEST_F(ConversationTest, WhoIsBannedStaysOut) {
    const struct {
        const char* reply;  ///< beside server_time 1800000000
        int type;
        double left;
        bool enters;
    } cases[] = {
        {R"({"banned_type": 2, "banned_ts": 1800000100})", 2, 100, false},
        {R"({"banned_type": 2, "banned_ts": 1799999999})", 2, -1, true},
        {R"({"banned_type": 2})", 2, -1, true},
        {R"({"banned_type": 1, "banned_ts": 5})", 1, 5 - 1.8e9, false},
        {R"({"banned_type": 3, "banned_ts": 1800000100})", 3, 100, true},
        {R"({"ban_black_status": {"ban_login_ts": 1800000000}})", 0, -1, true},
        {R"({"ban_black_status": {"ban_login_ts": 1800000001}})", 3, 1, false},
        {R"({"banned_type": 2, "banned_ts": 7, "ban_black_status": {"ban_login_ts": 1800000050}})", 3, 50, false},
        {"{}", 0, -1, true},
    };
    open();
    for (const auto& each : cases) {
        SCOPED_TRACE(each.reply);
        login().bans().setBannedData({}, {});
        replies["login"] = json::parse(each.reply);
        for (const auto& [key, field] : accepted.fields()) replies["login"].set(key, field);
        server.takeCommands();
        login().reLogin();
        const auto commands = after(0.1);
        EXPECT_EQ(std::ranges::count(commands, "enter_lobby"), each.enters);
        EXPECT_EQ(login().bans().getBannedType(), each.type);
        EXPECT_EQ(login().bans().getBannedTsLeftTime(), each.left);
    }
}

/// What the old account left goes before the new one's data come, in the order on which the controllers rely.
TEST_F(ConversationTest, AnAcceptedLoginKeepsItsOrder) {
    const std::string_view resets =
        "ADSControl DeepLinkControl DialogControl DownloadController NewRateUsControl PromotionControl PurchaseControl "
        "RecordControl StoreControl VipDetailControl ActivityCenterControl DailyBonusController DashboardNewController "
        "GiftControl LobbyThemeControl PopupController AmazingStampController UserGuideControl "
        "WelcomeBackWeekController LuckySmashController BuildYourDreamController SuperSaverController "
        "ActivityBController CashClubController User WeekendTournamentController WTShortGameController BadgeController "
        "User MansionQuestController MansionTournamentController AroundTheWorldController TournCashController "
        "VideRudiController EmeraldsBankController AdMarqueeController ZorlexVaultControl SettingControl "
        "NotificationController AdvertiseSetController LanguageController LoungeControl DedaVeController "
        "Lucky7Controller MiniGameCenterController MissionPassNewController SolitaireController "
        "HauntTheHouseController FortunePiggyController";
    std::string order;
    for (const std::string_view name : login().resetOrder())
        order += (order.empty() ? "" : " ") + std::string(name.substr(0, name.find('.')));
    EXPECT_EQ(order, resets);

    static std::vector<std::string> calls;
    calls.clear();
    static constexpr auto note = [](const char* name) {
        calls.push_back(fmt::format("{} {}", name, User::getInstance().user_id));
    };
    struct First : ADSControl {
        void reset() override { note("ADSControl.reset"); }
    };
    struct Last : FortunePiggyController {
        void reset() override { note("FortunePiggyController.reset"); }
    };
    struct Vip : VipDetailControl {
        void setVipNewValue(const Value&) override { note("VipDetailControl.setVipNewValue"); }
    };
    struct Purchases : PurchaseControl {
        void onLogin(const Value&) override { note("PurchaseControl.onLogin"); }
    };
    app.replace<First>();
    app.replace<Last>();
    app.replace<Vip>();
    app.replace<Purchases>();
    EXPECT_THAT(open(), ElementsAre("get_thirdparty_id", "login", "enter_lobby"));
    EXPECT_THAT(calls, ElementsAre("ADSControl.reset 0", "FortunePiggyController.reset 0",
                                   "VipDetailControl.setVipNewValue 7", "PurchaseControl.onLogin 7"));
}

TEST_F(ConversationTest, NoAnswerBreaksTheLogin) {
    const Value whole = json::parse(
        R"({"user_id": 20, "coins": 1000, "credential": "c", "server_time": 1800000000, "facebook_id": "f",
            "new_abtest": {"abtest_ooc_pop": 1}, "policy_status": -1, "fb_token": 1, "next_login_ts": 5,
            "banned_type": 2, "banned_ts": 1800000100, "ban_black_status": {"ban_login_ts": 1800000100},
            "ANDROID_IOS_update": {"version_android": 500, "force_android": 1}, "login_reward": {"coins": 5},
            "adjust": [1], "fb_purchase_tag": 1, "new_user": 1})");
    open();
    std::vector<std::string> faults;
    setFaultSink(
        [&](std::string_view where, std::string_view what) { faults.push_back(fmt::format("{}: {}", where, what)); });
    Mangler mangle;
    for (int i = 0; i < 1000; ++i) {
        Value reply = mangle(whole);
        for (const char* usual : {"next_login_ts", "banned_type", "ban_black_status"})
            if (i % 4) reply.erase(usual);
        server.send(i % 50 ? "login" : "reconnect", reply);
        app.frame();
        ASSERT_THAT(faults, IsEmpty()) << json::write(reply);
        ASSERT_TRUE(std::isfinite(login().bans().getBannedTsLeftTime()));
    }
    replies["login"] = accepted;
    login().reLogin();
    app.play(6);
    EXPECT_TRUE(isInLobby());
    EXPECT_EQ(User::getInstance().coins, 1000);
    setFaultSink({});
}

}
}
