// Accounts elsewhere, the credential, consent and the update that the server wishes for.

#include "engine/platform/Device.h"
#include "engine/platform/ScriptedServices.h"
#include "engine/scene/Input.h"
#include "engine/storage/Settings.h"
#include "rig/Journey.h"
#include "src/Common/Config.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Network/Requests.h"
#include "tests/client/Hosts/Login/LoginFixture.h"
#include "tests/client/Network/HttpFixture.h"

namespace ravo {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;

// Adds a scripted platform sign-in to the login fixture, so a test decides how the platform
// answers and, apart from that, how the server does. Setting script to return Done gets past the
// platform at once and leaves the server's check_android_login as the open step.
struct AccountsTest : LoginFixture {
    // A cast to a reference throws std::bad_cast if the app was built with another sign-in
    // service, so a wrong set-up fails before the test begins.
    ScriptedSignIn& signIn = dynamic_cast<ScriptedSignIn&>(*app.device().services().signIn);
    AccountsTest() { signIn.accounts[SignIn::Provider::Google] = {"g1", "Ann", "secret"}; }
    void tap(const char* button) {
        const Node* node = findShown(button);
        // In a helper, ASSERT_TRUE returns from the helper alone. The test is marked as failed but
        // carries on after the missing button.
        ASSERT_TRUE(node) << button;
        const Vec2 at = node->worldPoint(node->size().center());
        app.input().touchBegan(at);
        app.input().touchEnded(at);
        app.frame();
    }
};

TEST_F(AccountsTest, ABindThatComesToNothingLeavesThePlayerPlaying) {
    // The platform says yes, but no reply to check_android_login is set, so each bind stays open
    // until the case ends it.
    signIn.script = [](SignIn::Provider) { return Outcome::Done; };
    logIn();
    const struct {
        const char* what;
        std::function<void()> end;
        double seconds;
    } cases[] = {
        {"no answer", [] {}, 25},
        {"a refusal", [this] { server.send("check_android_login", Value::map()); }, 0.2},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.what);
        login().accounts().loginPlatform(ACCOUNT_PLATFORM::GOOGLE);
        EXPECT_THAT(after(0.2), ElementsAre("check_android_login"));
        // A request made during the bind is held back, since the answer could switch the account
        // it was meant for. It goes out once the bind has ended, after up to 25 seconds of silence
        // or within 0.2 of an empty answer.
        potp().send("collect_store", Value::map(), true);
        EXPECT_THAT(after(0.2), IsEmpty()) << "it may belong to another account in a moment";
        each.end();
        EXPECT_THAT(after(each.seconds), Contains("collect_store"));
        EXPECT_TRUE(isInLobby());
        EXPECT_FALSE(login().accounts().platform(ACCOUNT_PLATFORM::GOOGLE).isLoggedIn()) << "he may try again";
    }
}

TEST_F(AccountsTest, ABindWithoutAnAnswerLeavesTheLoadingScreensChoice) {
    signIn.script = [](SignIn::Provider) { return Outcome::Done; };
    app.settings().setInteger("UserGuide_login_v1", 1);  // he was asked long ago
    open(6);
    tap("btn_google");
    EXPECT_THAT(after(1), ElementsAre("check_android_login"));
    // The guest button is taken away while the bind is open, so that two logins cannot run at
    // once. When no answer has come within 25 seconds it has to be back, or the player would be
    // stuck on the loading screen.
    EXPECT_FALSE(findShown("btn_guest"));
    app.play(25);
    tap("btn_guest");
    app.play(3);
    EXPECT_TRUE(isInLobby());
}

TEST_F(AccountsTest, ABoundAccountIsTheOneThatPlaysOn) {
    signIn.script = [](SignIn::Provider) { return Outcome::Done; };
    signIn.accounts[SignIn::Provider::Facebook] = {"f1", "Ann", "secret"};
    // Signs in to Facebook before the login, so that there is a platform account to be left behind
    // when the bind switches players.
    signIn.signIn(SignIn::Provider::Facebook, [](Outcome, const SignIn::Account&) {});
    logIn();
    replies["check_android_login"] = Value::map({{"credential", "of the other account"}});
    // Changed after the first login, so only the login that follows the bind brings user 8. Its
    // android_id is the id of the scripted Google account.
    replies["login"].set("user_id", 8).set("android_id", "g1");
    login().accounts().loginPlatform(ACCOUNT_PLATFORM::GOOGLE);
    app.play(6);
    EXPECT_EQ(sent("login")["credential"].text(), "of the other account");
    EXPECT_EQ(User::getInstance().user_id, 8);
    EXPECT_FALSE(login().accounts().isGuest());
    EXPECT_TRUE(signIn.account(SignIn::Provider::Google));
    EXPECT_FALSE(signIn.account(SignIn::Provider::Facebook)) << "that one belongs to the account he has left";
    EXPECT_TRUE(isInLobby());
    // The third field of the scripted accounts must not reach the log, not even at the most
    // talkative level asked for here.
    EXPECT_FALSE(log.has("secret", log::Level::Debug));
}

TEST_F(AccountsTest, ASpinWhileAnAccountIsBoundIsNotPlayedAfterTheNewLogin) {
    signIn.script = [](SignIn::Provider) { return Outcome::Done; };
    logIn();
    login().accounts().loginPlatform(ACCOUNT_PLATFORM::GOOGLE);
    after(0.2);
    std::vector<Answer::Outcome> outcomes;
    // The spin is sent with resend on, and still must not survive the switch: the bet would be
    // played by whoever is logged in afterwards. Its callback has to be told exactly once, with
    // ConnectionLost, so that the slot does not wait for ever.
    sendRequest(BATCH_SPIN, Value::map({{"bet", 100}}), {.resend = true},
                [&](const Answer& answer) { outcomes.push_back(answer.outcome); });
    server.send("check_android_login", Value::map({{"credential", "of the same account"}}));
    // ElementsAre allows nothing besides these two, so a spin repeated within the 20 seconds would
    // fail here.
    EXPECT_THAT(after(20), ElementsAre("login", "enter_lobby"));
    EXPECT_THAT(outcomes, ElementsAre(Answer::Outcome::ConnectionLost));
}

TEST_F(AccountsTest, OnlyARestrictedPlayersTapClosesTheGame) {
    logIn();
    // Without the restriction the same call does nothing. The flag comes with a login, so it takes
    // a second one before the call records the event and quits.
    login().bans().checkIsRestrictUser();
    EXPECT_FALSE(app.quitting());
    replies["login"].set("is_restrict", 1);
    login().reLogin();
    app.play(6);
    login().bans().checkIsRestrictUser();
    EXPECT_TRUE(record("user_restrict"));
    EXPECT_TRUE(app.quitting());
}

TEST_F(AccountsTest, AFailedPlatformLoginIsNoEndOfTheStart) {
    app.device().setPlatform(Platform::Facebook);
    signIn.script = [](SignIn::Provider) { return Outcome::Failed; };
    // The failed sign-in must not block the login or leave its mark on it: the request goes out
    // without thirdparty_plat.
    EXPECT_THAT(open(1), ElementsAre("login", "enter_lobby"));
    EXPECT_FALSE(sent("login").has("thirdparty_plat"));
}

TEST_F(AccountsTest, TheCredentialMovesIntoTheProtectedStore) {
    const char* const key = "ohyp_udndt_rphxzobrzad_wor";
    app.settings().setText(key, "old");
    // The first load returns the old value and takes it out of the plain settings. The second
    // finds nothing there, so the same answer proves that the value was kept in the other store.
    EXPECT_EQ(loadCredentialFromCache(), "old");
    EXPECT_FALSE(app.settings().has(key));
    EXPECT_EQ(loadCredentialFromCache(), "old");
    saveCredentialToCache("new");
    EXPECT_EQ(loadCredentialFromCache(), "new");
    EXPECT_FALSE(app.settings().has(key));
}

TEST_F(AccountsTest, TheLobbyWaitsForConsent) {
    replies["login"].set("user_id", 20).set("policy_status", -1);
    replies["update_policy_info"] = Value::map({{"policy_status", 1}});
    open(6);
    // Ends the test if the lobby has opened already, since agreeing would then prove nothing.
    // After the consent the lobby must follow without another login request.
    ASSERT_TRUE(isLoginScene());
    EXPECT_THAT(shownTexts(), Contains("I AGREE"));
    login().consent().agreePolicyOldUser();
    EXPECT_THAT(after(2), ElementsAre("update_policy_info"));
    EXPECT_TRUE(isInLobby());
}

TEST_F(AccountsTest, OnlySomeAreAskedAndEachForHimself) {
    const struct {
        const char* reply;
        bool agreed, asked;
    } cases[] = {
        {R"({"user_id": 20})", true, false},
        {R"({"user_id": 20, "policy_status": 0})", false, true},
        {R"({"user_id": 20})", false, true},  // what is known of him stays
        {R"({"user_id": 31})", true, false},  // and is not another's
        {R"({"user_id": 31, "policy_status": -1})", false, true},
        {R"({"user_id": 31, "policy_status": -1, "new_user": 1})", false, false},
        {R"({"user_id": 22, "policy_status": -1})", false, false},
        {R"({"user_id": 20, "policy_status": 1})", true, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.reply);
        const Value reply = json::parse(each.reply);
        User::getInstance().oncmd("login", reply);
        login().consent().setPolicyStatus(reply, true);
        EXPECT_EQ(login().consent().hasAgreePrivacyPolicy(), each.agreed);
        EXPECT_EQ(login().consent().canShowPolicyDialog(), each.asked);
    }
    // The last row left user 20 agreed. Refusing has to count at once, before a frame has run or
    // the server has answered.
    login().consent().sendUpdatePolicyInfo(Consent::Disagreed);
    EXPECT_FALSE(login().consent().hasAgreePrivacyPolicy());
}

TEST_F(AccountsTest, TheServerSaysWhichInstallsAreTooOld) {
    const struct {
        Platform platform;
        const char* table;  ///< this is build 400
        // play and slots are true where an update is needed, not where the player may go on; slots
        // is the answer of needUpdate(true).
        bool play, slots, forced;
    } cases[] = {
        {Platform::Android, R"({"version_android": 400, "theme_android": 401})", false, true, false},
        {Platform::Android, R"({"version_android": 401, "force_ios": 1})", true, false, false},
        {Platform::Ios, R"({"version_android": 401, "force_ios": 1})", false, false, true},
        {Platform::WinRt, R"({"version_huawei": 500, "version_amazon": 1})", true, false, false},
        {Platform::Amazon, R"({"version_huawei": 500, "version_amazon": 1})", false, false, false},
        {Platform::Android, R"("soon")", false, false, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.table);
        app.device().setPlatform(each.platform);
        login().updateCheck().takeUpdateTable(Value::map({{"ANDROID_IOS_update", json::parse(each.table)}}));
        EXPECT_EQ(login().needUpdate(), each.play);
        EXPECT_EQ(login().needUpdate(true), each.slots);
        EXPECT_EQ(login().updateCheck().isForceUpdate(), each.forced);
    }
    // An empty reply falls back to a built-in table with version_android 135, which build 400 is
    // well above.
    login().updateCheck().takeUpdateTable({});
    EXPECT_FALSE(login().needUpdate());
    EXPECT_EQ(login().updateCheck().updateTable()["version_android"].asInt(), 135);
}

TEST_F(AccountsTest, AnInstallThatIsTooOldIsLedToTheStore) {
    Config::getInstance().set("store_link", "https://example.com/store");
    app.device().setPlatform(Platform::Android);
    replies["login"].set("ANDROID_IOS_update", json::parse(R"({"version_android": 401})"));
    logIn();
    after(2);
    // This table brings no title or content, so the dialog shows its own words; the second one
    // below replaces both.
    EXPECT_THAT(shownTexts(), IsSupersetOf({"NEW VERSION!", "Please update Lumitra to start playing\n\nNew Features"}));
    EXPECT_TRUE(login().updateCheck().getUpdateGameDialog());
    tap("btn");
    after(2);
    EXPECT_THAT(app.device().openedLinks(), ElementsAre("https://example.com/store"));
    EXPECT_FALSE(login().updateCheck().getUpdateGameDialog());

    login().updateCheck().takeUpdateTable(json::parse(
        R"({"ANDROID_IOS_update": {"version_android": 401, "force_android": 1, "title": "Hurry", "content": "Pets"}})"));
    LobbyThemeControl::getInstance().handleEnterLobby();
    after(2);
    EXPECT_THAT(shownTexts(), Contains("Hurry\n\nPets"));
    tap("btn");
    // An optional update was closed by the tap on its button. The forced one opens the store a
    // second time but has to outlast both the button and the back key.
    app.input().keyReleased(Key::Back);
    after(2);
    EXPECT_EQ(app.device().openedLinks().size(), 2u);
    EXPECT_TRUE(login().updateCheck().getUpdateGameDialog()) << "a forced update leaves no way past it";
}

struct ConsentPostTest : HttpFixture {};

TEST_F(ConsentPostTest, ValuesStayInTheirFields) {
    // The handler and the test's frame loop both touch body, so each takes the lock before it
    // reads or writes.
    std::mutex lock;
    std::string body;
    server.handle("POST", "/consent", [&](const HttpServer::Request& request) {
        const std::lock_guard holding(lock);
        body = request.body;
        return HttpServer::Answer{};
    });
    state().consentServer = server.url("");
    // A value made to break the form: written out as it is, its & would start a second et field
    // that says disagreed. Encoded, & becomes %26, = becomes %3D and the space %20, so it stays
    // inside sid.
    Config::getInstance().set("consent_site", "a&et=disagreed b");
    LoginControl::getInstance().consent().onTermOfService(true, 7);
    ASSERT_TRUE(framesUntil([&] {
        const std::lock_guard holding(lock);
        return !body.empty();
    }));
    // Compared as a part of the body, because cus goes on after its opening brace, %7B, with
    // content that is not fixed here.
    EXPECT_THAT(body, testing::HasSubstr(
                          "&et=agreed&cid=lumitra-privacypolicy&gid=&sid=a%26et%3Ddisagreed%20b&sig=qd_7&cus=%7B"));
}

}
}
