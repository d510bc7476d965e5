// The answer to "login". The order of the steps is fixed: the lobby is asked for first, so that the server works while
// the client does; what the last account left is dropped before the player model is filled; the rest reads the model.

#include "engine/base/Guard.h"
#include "engine/storage/Settings.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/ImproveController.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/NetworkMonitor.h"
#include "src/Common/PageIds.h"
#include "src/Common/ServerClock.h"
#include "src/Common/SettingControl.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/FeatureController.h"
#include "src/Hosts/Gift/GiftControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Payloads.h"
#include "src/Hosts/Login/PushReward.h"
#include "src/Hosts/Login/Records.h"
#include "src/Include/VersionConfig.h"
#include "src/Model/Attribution.h"
#include "src/Model/ReplyFields.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace ravo {

struct LoginControl::Step {
    const char* name;
    void (*run)(LoginControl& login, const Value& reply);
};

std::span<const LoginControl::Step> LoginControl::acceptedSteps() {
    static constexpr Step kSteps[] = {
        {"mark",
         [](LoginControl& login, const Value&) {
             login._isLogined = login._isLogining = true;
             login._isReconnecting = false;
             login._entrance = {};
             login.setPercent(INIT_PERCENT);
             stampTime("recv_login");
         }},
        {"credential",
         [](LoginControl&, const Value& reply) {
             if (const std::string credential = reply["credential"].asText(); !credential.empty())
                 saveCredentialToCache(credential);
         }},
        {"enter lobby",
         [](LoginControl&, const Value&) { LobbyControl::getInstance().sendEnterLobby(LobbyFrom::Login); }},
        {"profile",
         [](LoginControl&, const Value& reply) {
             if (reply.has("facebook_id")) Facebook::getInstance().setDesciptionData();
         }},
        {"reset", [](LoginControl& login, const Value&) { login.resetControl(); }},
        {"player", [](LoginControl&, const Value& reply) { User::getInstance().oncmd(LOGIN, reply); }},
        {"accounts elsewhere",
         [](LoginControl& login, const Value& reply) {
             if (const auto platform = std::exchange(login._connected, {})) login.checkPlatformId(*platform, reply);
         }},
        {"record", [](LoginControl& login, const Value& reply) { login.recordLogin(reply); }},
        {"consent", [](LoginControl& login, const Value& reply) { login.setPolicyStatus(reply, true); }},
        {"packages",
         [](LoginControl& login, const Value&) {
             if (login.inLoadingViewTestGroup()) login.downloadEntrance();
         }},
        {"after login",
         [](LoginControl& login, const Value& reply) {
             app().scheduler().cancel(login._afterLogin);
             login._afterLogin = app().scheduler().once(
                 &login, 5, [&login, report = reply["fb_token"].asInt() == 1] { login.afterLogin(report); });
         }},
        {"purchases", [](LoginControl&, const Value& reply) { PurchaseControl::getInstance().onLogin(reply); }},
        {"new player",
         [](LoginControl&, const Value&) {
             if (User::getInstance().isNewUser) activityLobby().setNewUserDisplayActivity();
         }},
        {"lobby entry", [](LoginControl& login, const Value& reply) { login.queueLobbyEntry(reply); }},
        {"time zone", [](LoginControl&, const Value&) { registerTimeZone(); }},
        {"update", [](LoginControl& login, const Value& reply) { login.takeUpdateTable(reply); }},
        {"marketing", [](LoginControl& login, const Value& reply) { login.tellMarketing(reply); }},
        {"loading image",
         [](LoginControl& login, const Value& reply) { login.setLoadingImage(reply["loadingimage"]); }},
        {"notifications",
         [](LoginControl& login, const Value&) {
             const bool isFirst = login.checkIsNewDevice();
             app().scheduler().once(&login, 2, [&login, isFirst] { login.reportNotificationStatus(isFirst); });
         }},
        {"files",
         [](LoginControl& login, const Value&) {
             login.removeExpiredFiles();
             const int64_t user = User::getInstance().user_id;
             login.uploadAbnormalFilesToServer(user, Config::getInstance().all()["upload_files"][std::to_string(user)]);
         }},
        {"network",
         [](LoginControl&, const Value&) {
             if (Value status = NetworkMonitor::getInstance().getNetStatus())
                 libDebug::reportClientAction(REPORT_CLIENT_ACTION::NET_STATUS,
                                              std::move(status.set("msg", "report_net_status")));
         }},
    };
    return kSteps;
}

void LoginControl::onLogin(const Value& reply) {
    send_codeInfo(Splunk_Type::RECORD, Value::map({{"current", "login_received"}, {"is_launch", 1}}));
    state().appStartProgress = AppStartProgress::Login_Success;
    if (isPutOff(reply, "delay_login")) return;
    if (reply.has("new_abtest")) {
        LobbyThemeControl::getInstance().setADTestData(reply["new_abtest"]);
        ThemePubControl::getInstance().setABTestData(reply["new_abtest"]);
    }
    if (isRefused(reply)) return;
    for (const Step& step : acceptedSteps()) guard(step.name, [&] { step.run(*this, reply); });
}

/// A banned player stays where he is, and is told why.
bool LoginControl::isRefused(const Value& reply) {
    const Value& frozenUntil = reply["ban_black_status"]["ban_login_ts"];
    if ((reply.has("banned_type") || frozenUntil) && reply.has("server_time")) {
        User& user = User::getInstance();
        user.serverTime = amount(reply["server_time"]);
        user.serverTime2 = user.serverTime * 1000;
        user.preLocalTime = app().clock().now() * 1000;
    }
    if (reply.has("banned_type")) {
        setBannedData(reply["banned_type"], reply["banned_ts"]);
        if (isLongBannedUser() || isShortBannedUser()) {
            showSuspend();
            return true;
        }
    }
    if (!frozenUntil || frozenUntil.asNumber() <= getServerTime() / 1000) return false;
    setBannedData(FrozenLogin, frozenUntil);
    showSuspend();
    return true;
}

void LoginControl::recordLogin(const Value& reply) {
    const int tracking = Adjust::getInstance().getAdvertisingTrackingStatus();
    ImproveController::getInstance().setAdTrackStatus(tracking);
    if (isFacebook() && isCompatible(294)) Facebook::getInstance().getPayload();

    _isGuest = true;
    for (const char* id : {"facebook_id", "apple_id", "hms_id", "android_id"})
        if (!reply[id].asText().empty()) _isGuest = false;

    Value extra;
    if (isWinRT()) {
        extra = "0";
        const std::string bits = getSystemBitVersion();
        if (Config::getInstance().versionCode() > 355 && !bits.empty()) extra = bits;
    }
    const DeviceFacts device = deviceFacts();
    set_loginDebugInfo("login_success");
    send_codeInfo(Splunk_Type::RECORD,
                  inLaunch(Value::map({{"current", "login_success"},
                                       {"hotV", CODE_VERSION},
                                       {"appV", Config::getInstance().versionCode()},
                                       {"adid", advertisingId()},
                                       {"fb", reply["facebook_id"]},
                                       {"apple", reply["apple_id"]},
                                       {"hms_id", reply["hms_id"]},
                                       {"android_id", reply["android_id"]},
                                       {"pid", PID::login_success},
                                       {"sys", device.sysModel},
                                       {"sysV", device.sysVersion},
                                       {"tmem", device.sysMemory},
                                       {"amem", device.availMemory},
                                       {"idfa", tracking},
                                       {"msg", std::to_string(ADSControl::getInstance().getUserCode())},
                                       {"event", ADSControl::getInstance().isPrivacyOptionsRequired() ? "1" : "0"},
                                       {"info", extra},
                                       {"total2", downloader().getEntranceDownloadList().size()}})));
}

// ---- What the player is shown in the lobby ----

void LoginControl::queueLobbyEntry(const Value& reply) {
    queueNotification();
    if (Value reward = reply["login_reward"])
        User::getInstance().onIab_verify(std::move(reward.set("isLoginReward", 1)));
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    for (const char* key : {"players_birthday", "user_guide", "deeplink_gift", "fb_login_free_coins"})
        lobby.addEnterHandleData(key);
    lobby.addEnterHandleData("ad_login_pop", Value::map({{"adSource", toValue(ADSource::Login)}}));
    lobby.addEnterHandleData("welcome_back");
    lobby.setHandleBDialog();
}

void LoginControl::queueNotification() {
    const Value pair = DeepLinkControl::getInstance().getNotificationData();
    if (pair.empty()) return;
    const PushReward kind = pushReward(pair[0]);
    LobbyThemeControl::getInstance().addEnterHandleData(kind == PushReward::Recall  ? "regression_notification"
                                                        : kind == PushReward::Email ? "collect_user_email"
                                                                                    : "broadcast_gift",
                                                        pair);
}

// ---- Who else wants to know ----

void LoginControl::tellMarketing(const Value& reply) {
    ADSControl::getInstance().updateUserType();
    ADSControl::getInstance().setADGameMasterInfo(reply);
    // In the current scene's group.
    timers().addCallFunc("deferred deep link", 90, [] { DeepLinkControl::getInstance().getDefferedDeeplinkParam(); });
    if (reply.has("adjust")) RecordControl::getInstance().record_LOGIN(reply["adjust"]);
    Attribution::getInstance().anyLogin();
    if (reply.has("fb_purchase_tag")) RecordControl::getInstance().record_FACEBOOK(reply["fb_purchase_tag"]);
    if (reply.has("multi_firebase")) RecordControl::getInstance().record_FIREBASE_MULTI(reply["multi_firebase"]);
}

/// Five seconds later, when the lobby has its own requests behind it.
void LoginControl::afterLogin(bool reportToken) {
    if (platform(ACCOUNT_PLATFORM::FACEBOOK).isLoggedIn()) {
        Facebook::getInstance().getMe();
        Facebook::getInstance().requestFriends();
        if (reportToken) Facebook::getInstance().reportToken();
    }
    Settings& settings = app().settings();
    const std::string token = isIOS() ? settings.text("fcm_token") : getFCMToken();
    if (token.empty() || (isIOS() && token == settings.text("saved_fcm_token"))) return;
    const bool went = potp().send("set_user_broadcast_info", Value::map({{"fcm_token", token}})) != 0;
    if (isIOS() && went) settings.setText("saved_fcm_token", token);
}

void LoginControl::reportNotificationStatus(bool isFirstLaunch) {
    Settings& settings = app().settings();
    const int64_t current = SettingControl::getInstance().isOpenNotifStatus() ? 1 : 0;
    const int64_t last = settings.integer("k_last_notif_status", -1);
    if (current != last) settings.setInteger("k_last_notif_status", current);
    Value record = Value::map({{"openNotification", current}, {"last_notification_status", last}});
    if (isIOS() && isFirstLaunch && current)
        record.set("current", "enable_notification").set("from", "Apple").set("last_notification_status", -1);
    send_codeInfo(Splunk_Type::ACTION, std::move(record));
}

// ---- What the last account has left ----

void LoginControl::resetControl() {
    for (const ResetRow& row : _resetList) guard(row.name, row.call);
    FeatureController::resetAll();
}

std::vector<std::string_view> LoginControl::resetOrder() const {
    std::vector<std::string_view> names;
    for (const ResetRow& row : _resetList) names.push_back(row.name);
    return names;
}

void LoginControl::cleanAllDataInstance() {
    GiftControl::getInstance().removeInstance();
    LobbyFooterControl::getInstance().removeData();
}

}
