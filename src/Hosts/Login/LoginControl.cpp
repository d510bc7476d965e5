/*
 * Runs the login over the socket, from the open connection to the answer. onOpen() announces the
 * client and chooseLogin() picks a reconnect, a plain login, a platform login or the usual order,
 * while mayTry() spaces the attempts. onLogin() then checks for a delay and a ban before it runs
 * the accepted steps; onReconnect() either resumes where the player was or starts a full login.
 * Timing lives in _lastTry, _putOff and _nextTry, so that at most one retry is pending. Two
 * refusals have their own recovery, in Refusals.
 */
#include "src/Hosts/Login/LoginControl.h"

#include "engine/base/Guard.h"
#include "engine/platform/Device.h"
#include "src/Absent/AmazingStampController.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/MansionQuestController.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Absent/TournCashController.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/SettingControl.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/FeatureController.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginReply.h"
#include "src/Hosts/Login/Payloads.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Theme/ThemeControl.h"
#include "src/Include/VersionConfig.h"
#include "src/Model/User.h"
#include "src/Network/LoginRequest.h"
#include "src/Network/Socket.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

namespace {

/// Between two attempts, however often the connection opens.
constexpr double kPause = 5;
// Bounds the wait that the server can impose, in seconds.
constexpr double kLongestPutOff = 3600;

/// Answers the two refusals of the server that the player cannot play on after.
struct Refusals : Single<Refusals> {
    Value lastLogin;  ///< what `login` was last called with
    Handle<CommonPopDialog> notice;

    void hear(const Value& refusal) {
        const std::string_view why = refusal["msg"].text();
        // The credential matters to the login alone; the same words about another command are
        // passed over.
        if (why == "wrong credential" && refusal["cmd"].text() == LOGIN) logInWithoutCredential();
        if (why == "not saved") tellNotSaved();
    }

    void logInWithoutCredential() {
        // This ends the circle: once the credential is gone, a second refusal finds nothing to
        // drop and no further login goes out. It holds even if the store refuses the change, since
        // the empty one is then kept in memory.
        if (loadCredentialFromCache().empty()) return;
        saveCredentialToCache("");
        // A copy, because login() assigns its argument to lastLogin and would otherwise be handed
        // the very field it overwrites.
        LoginControl::getInstance().login(Value(lastLogin));
    }

    /// The screen may show coins that the server has not booked: only a new login puts that right.
    void tellNotSaved() {
        // Several requests may be refused in a row; one notice is enough for them.
        if (notice) return;
        potp().setLoginStatus(false);
        potp().clearUnfinishedMsg();
        loginHook().showLoginScene();
        notice = CommonPopController::getInstance().showCommonSmallPop1({.title = {"COMMON_POP.title_oops"},
                                                                         .content = {"COMMON_POP.content_not_saved"},
                                                                         .btnFunc = [this] { tryAgain(); },
                                                                         .noClose = true});
    }

    void tryAgain() {
        // Cleared first, so that a later refusal can open a notice again.
        notice = nullptr;
        loginHook().reLogin();
    }
};

void chooseQuality() {
    SettingControl& settings = SettingControl::getInstance();
    if (needLowQualityDirectly())
        settings.setLowQuality();
    else
        settings.startMemoryCheck();
}

}

LoginControl::LoginControl() {
    signIn();
    // The delegate hears every kind of socket message, but the login starts from an open
    // connection alone.
    potp().registerDelegate(
        "login",
        [this](MessageType kind, const Value&) {
            if (kind == MessageType::socket_open) onOpen();
        },
        this);
    potp().registerCmd(
        PRE_LOGIN,
        [](const Value& reply) {
            if (reply.has("session_id")) state().SessionId = reply["session_id"].asText();
            sendAction("pre_login_success", Value::map({{"is_launch", 1}}));
        },
        this);
    potp().registerCmd(
        LOGIN, [this](const Value& reply) { onLogin(reply); }, this);
    potp().registerCmd(
        RECONNECT, [this](const Value& reply) { onReconnect(reply); }, this);
    potp().registerCmd(
        GET_THIRDPARTY_ID, [this](const Value& reply) { _order.onAccountHistory(reply); }, this);
    // These answers need no action; the empty handlers merely take them.
    for (const std::string_view ignored : {TICK, std::string_view("new_client_record")})
        potp().registerCmd(
            ignored, [] {}, this);

    EventCenter::getInstance().registerEvent(
        EVENTNAMES::SYSTEM::REQUEST_REFUSED, "LoginControl",
        [](const Value& refusal) { Refusals::getInstance().hear(refusal); }, this);
    EventCenter::getInstance().registerEvent(
        EVENTNAMES::EVT_FACEBOOK_FIRST_LOGIN_COIN, "login_controller", [this] { _loading.checkEnterGame(); }, this);
}

LoginControl::~LoginControl() = default;

// ---- On an open connection ----

void LoginControl::onOpen() {
    state().appStartProgress = AppStartProgress::Socket_Open;
    potp().send(PRE_LOGIN, preLoginPayload());
    stampTime("socket_open");
    // PRE_LOGIN has gone out by now, but a player who was kicked off gets no login or reconnect on
    // a new connection.
    if (User::getInstance().isKickOff) return sendAction("kickoff_stopLogin");
    // A new connection ends the server's delay. The ordinary pause since _lastTry still applies.
    _putOff = 0;
    chooseLogin();
}

// The order of the cases counts: a reconnect comes before a plain login, and the platforms are
// considered only for someone not yet logged in during this run. A timer comes back here too, so
// the case is picked by the state at that moment.
void LoginControl::chooseLogin() {
    if (!potp().isConnected()) return;  // the next open connection begins again
    if (potp().hasLoginBefore()) {
        if (!mayTry(kPause)) return;
        sendLoginRequest(RECONNECT, reconnectPayload());
        sendAction("reconnect_send");
        _isReconnecting = true;
    } else if (_isLogined) {
        // A pause of 0 means that nothing but a delay from the server holds this attempt up.
        if (mayTry(0)) login();
    } else if (isFacebook()) {
        if (!mayTry(0)) return;
        _accounts.loginPlatform(ACCOUNT_PLATFORM::FACEBOOK);
        _loading.preparePackages();
    } else if (mayTry(kPause)) {
        _order.checkLoginOrderAfterSocket();
        _loading.preparePackages();
    }
}

/// False when the last attempt was a moment ago, or the server wants to be left in peace: it then comes back by itself.
bool LoginControl::mayTry(double pause) {
    // The longer of the two waits wins: a caller's 0 with a delay of 30 still waits 30.
    pause = std::max(pause, _putOff);
    const double now = app().clock().monotonic();
    // Whatever was planned is dropped first: either this attempt goes ahead or a new timer takes
    // its place.
    app().scheduler().cancel(std::exchange(_nextTry, 0));
    if (_lastTry && now - *_lastTry < pause) {
        // The wait counts from now, not from the last attempt. With a pause of 5, a last try at
        // 100 and a call at 103, the timer fires at 109; the extra second keeps it clear of the
        // limit.
        _nextTry = app().scheduler().once(this, pause + 1, [this] { chooseLogin(); });
        return false;
    }
    // Attempts without a pause leave no mark, so they don't hold up a later one.
    if (pause > 0) _lastTry = now;
    return true;
}

bool LoginControl::isPutOff(const Value& reply, std::string_view current) {
    if (!reply.has("next_login_ts")) return false;
    // Kept between a second and an hour: 0 becomes 1, and 7200 becomes 3600.
    _putOff = std::clamp(reply["next_login_ts"].asNumber(), 1.0, kLongestPutOff);
    // The wait begins with this answer, not with the request. That makes the chooseLogin() below
    // find the attempt too recent, so it sends nothing and sets the timer: a delay of 30 brings it
    // back after 31 seconds.
    _lastTry = app().clock().monotonic();
    sendAction(current, Value::map({{"msg", reply["next_login_ts"]}}));
    chooseLogin();
    return true;
}

void LoginControl::login(const Value& extra) {
    if (state().appDebugMode && Config::getInstance().versionCode() < 200) return;
    // A login called directly takes the place of the planned attempt, which would otherwise send a
    // second one.
    app().scheduler().cancel(std::exchange(_nextTry, 0));
    app().device().mayNotify();  // the first question only sets the system thinking: it has an answer after the login
    // Nothing is queued for later: onOpen() chooses a login again once there is a connection.
    if (!potp().isConnected()) return sendAction("login_send_falied", Value::map({{"msg", "socket disconnect"}}));

    // Kept before the request goes out, so that a refused credential can be answered with the same
    // extra data.
    Refusals::getInstance().lastLogin = extra;
    const Value payload = loginPayload(extra);
    // Without a reward id in the payload, the second entry of the notification's error data goes
    // into the record.
    const Value rewardId = payload.has("send_msg_rewardid")
                               ? payload["send_msg_rewardid"]
                               : DeepLinkControl::getInstance().getNotificationErrorData()[1];
    set_loginDebugInfo("login_send");
    // The record says whether there was a credential, as 1 or 0, and never holds the credential
    // itself.
    sendAction(
        "login_send",
        inLaunch(Value::map({{"dl", payload.has("gift_id") ? payload["gift_id"] : payload["deep_link"]},
                             {"thirdparty_plat", extra.has("thirdparty_plat") ? extra["thirdparty_plat"] : "guest"},
                             {"thirdparty_other_info", extra["thirdparty_other_info"]},
                             {"key", payload.has("credential") ? 1 : 0},
                             {"info", payload.has("notification") ? "1" : "0"},
                             {"msg", rewardId.asText()}})));
    stampTime("send_login");
    sendLoginRequest(LOGIN, payload);

    if (!state().appDebugMode && !isMac()) chooseQuality();
    state().appStartProgress = AppStartProgress::Login_Send;
    // What the lobby needs at once gets ready while the server thinks.
    AmazingStampController::getInstance().preload();
    MansionQuestController::getInstance().preload();
}

// Starts over for the same or another player. The login state, the old requests and the send flag
// are dealt with before login(), so that nothing left from the old screens goes out under the new
// login.
void LoginControl::reLogin() {
    potp().setLoginStatus(false);
    _loading.showLoginScene();
    potp().clearUnfinishedMsg();  // the screens that asked have gone
    potp().setSendFlag(false);    // what they still send may be another player's in a moment
    login();
}

// There is room for one such call: a later one replaces one that is still waiting.
void LoginControl::setAfterLogin(double seconds, std::function<void()> call) {
    app().scheduler().cancel(_afterLogin);
    _afterLogin = app().scheduler().once(this, seconds, std::move(call));
}

void LoginControl::removeReConnectView() { popups().setPopupState(true); }

// ---- The answers ----

void LoginControl::onLogin(const Value& reply) {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"current", "login_received"}, {"is_launch", 1}}));
    state().appStartProgress = AppStartProgress::Login_Success;
    // A delay is no verdict on the player, so it comes before the ban check and leaves the login
    // flags untouched.
    if (isPutOff(reply, "delay_login")) return;
    // Taken ahead of the ban check, so a refused player's test groups are stored too.
    if (reply.has("new_abtest")) ThemePubControl::getInstance().setABTestData(reply["new_abtest"]);
    if (_bans.isRefused(reply)) return;
    // Set after both checks and before the steps, which therefore already see a player who is
    // logged in.
    _isLogined = _isLogining = true;
    _isReconnecting = false;
    // The steps run in the order of their list, each guarded under its own name.
    for (const LoginStep& step : acceptedLoginSteps()) guard(step.name, [&] { step.run(*this, reply); });
}

void LoginControl::onReconnect(const Value& reply) {
    if (isPutOff(reply, "delay_reconnect")) return;
    removeReConnectView();
    // The mere presence of either field asks for a full login, whatever its value.
    const bool wantsLogin = reply.has("cross_day") || reply.has("multi_user");
    // Read before reLogin() can put the login scene up.
    const int themeId = inTheme() ? LobbyThemeControl::getInstance().currentThemeId : 0;
    const DeviceFacts device = deviceFacts();
    Value record = Value::map({{"current", "reconnect_success"},
                               {"step", Splunk_Type::ACTION},
                               {"cross_day", reply.has("cross_day") ? reply["cross_day"] : -1},
                               {"multi_user", reply.has("multi_user") ? reply["multi_user"] : -1},
                               {"hotV", CODE_VERSION},
                               {"appV", Config::getInstance().versionCode()},
                               {"pid", PID::login_success},
                               {"sys", device.sysModel},
                               {"sysV", device.sysVersion}});
    // Left out when a full login follows, as the player won't stay in the theme. resume() takes
    // this field as the sign that he is in one.
    if (themeId > 0 && !wantsLogin) record.set("tid", themeId);
    _isReconnecting = false;
    if (wantsLogin) {
        reLogin();
        // The record goes out alone here; on the other path resume() sends it in one batch with
        // its own.
        send_codeInfo(Splunk_Type::ACTION, record);
    } else {
        Value records = Value::list({record});
        resume(std::move(records));
    }
    ADSControl::getInstance().updateAdData(reply, "update");
}

/// The player is where he was: his requests go out again, and the records say so.
void LoginControl::resume(Value records) {
    // Nothing was loaded on a reconnect, so all the measures are sent as 0 to give the record its
    // usual fields.
    Value loadEnd = Value::map({{"step", Splunk_Type::ACTION}, {"current", "load_end"}});
    for (const char* field :
         {"total", "require_time", "connect_time", "download_c_time", "download_c_byte", "download_default_time",
          "download_default_byte", "total_time", "lobby_time", "download_time", "login_time"})
        loadEnd.set(field, 0);
    records.push(std::move(loadEnd));
    records.push(Value::map({{"step", Splunk_Type::RECORD},
                             {"current", "enter_lobby"},
                             {"msg", "auto_enter_lobby"},
                             {"pid", PID::lobby_enter_lobby}}));
    // The first record is the one from onReconnect(), the only one that can carry a theme.
    if (records[0].has("tid"))
        records.push(Value::map({{"step", Splunk_Type::ACTION},
                                 {"current", "enter_theme"},
                                 {"msg", "auto_enter_theme"},
                                 {"pid", PID::enter_theme},
                                 {"tid", records[0]["tid"]}}));
    setIsLogining(true);
    resumeTheme();
    send_muti_logs(records);
}

// Picks what a returning player needs by where he is. A tournament theme is left for the lobby and
// a social theme asks for its room again; both end there. Everywhere else the unfinished requests
// are sent once more and purchases restored.
void LoginControl::resumeTheme() {
    if (inTheme() && TournCashController::getInstance().isInTournCashTheme()) {
        TournCashController::getInstance().enterLobby();
        return;
    }
    Theme* slot = inTheme() && themeCtl() ? themeCtl()->getCurTheme() : nullptr;
    if (slot && slot->isInSocialTheme()) {
        slot->setRequestRoomInfoEnable(true);
        return;
    }
    // The connection may have broken before the lobby's data came, so that is asked for ahead of
    // the old requests.
    if (!LobbyThemeControl::getInstance().hasLobbyThemeData()) {
        sendAction("resend_enterlobby");
        LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Reconnect);
    }
    potp().reSendUnfinishedMsg();
    PurchaseControl::getInstance().restorePurchase();
}

// ---- What the last account has left ----

void LoginControl::resetControl() {
    // The rows run in list order, the one that resetOrder() reports, and the features follow after
    // them.
    for (const ResetRow& row : _resetList) guard(row.name, row.call);
    FeatureController::resetAll();
}

std::vector<std::string_view> LoginControl::resetOrder() const {
    std::vector<std::string_view> names;
    for (const ResetRow& row : _resetList) names.push_back(row.name);
    return names;
}

void LoginControl::cleanAllDataInstance() { GiftControl::getInstance().removeInstance(); }

// ---- The end ----

void LoginControl::exitGame() {
    // Reminders and Facebook events come before quit(), since nothing after it can be counted on
    // to run.
    _background.addNotications();
    Facebook::getInstance().eventFlush();
    app().quit();
}

}
