/*
 * Lays down, in a fixed order, what is done with the reply to an accepted login;
 * acceptedLoginSteps hands out the table, and the helpers above it do the longer steps. The order
 * carries meaning: the reset makes controllers drop what they hold of an account, and the player
 * step then passes the reply to User, which later steps read. Some of the work runs later from
 * timers. Such calls outlive the step that was lent the reply, so they take along the values they
 * need.
 */
#include "src/Hosts/Login/LoginReply.h"

#include "engine/storage/Settings.h"
#include "src/Absent/Adjust.h"
#include "src/Absent/Facebook.h"
#include "src/Absent/ImproveController.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/Native.h"
#include "src/Common/NetworkMonitor.h"
#include "src/Common/PageIds.h"
#include "src/Common/SettingControl.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/DeepLink/DeepLinkControl.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Controllers/Purchase/PurchaseControl.h"
#include "src/Controllers/Record/RecordControl.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"
#include "src/Hosts/Ads/ADSControl.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Payloads.h"
#include "src/Hosts/Login/PushReward.h"
#include "src/Hosts/Login/Records.h"
#include "src/Include/VersionConfig.h"
#include "src/Model/Attribution.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace ravo {

namespace {

void recordLogin(const Value& reply) {
    const int tracking = Adjust::getInstance().getAdvertisingTrackingStatus();
    ImproveController::getInstance().setAdTrackStatus(tracking);
    if (isFacebook() && isCompatible(294)) Facebook::getInstance().getPayload();

    Value extra;
    // Stays empty outside WinRT. There it is "0" unless the version is above 355 and the bits are
    // known: version 355 sends "0", version 356 sends the bits.
    if (isWinRT()) {
        extra = "0";
        const std::string bits = getSystemBitVersion();
        if (Config::getInstance().versionCode() > 355 && !bits.empty()) extra = bits;
    }
    const DeviceFacts device = deviceFacts();
    set_loginDebugInfo("login_success");
    // Some keys hold other things than they say: "idfa" carries the tracking status, "msg" the
    // user code of the ads, and "total2" the number of entrance packages, where load_end puts
    // bytes under the same key.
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

void queueNotification() {
    LobbyThemeControl::getInstance().addEnterHandleData("waiting_push_gifts");
    const Value pair = DeepLinkControl::getInstance().getNotificationData();
    if (pair.empty()) return;
    // The first element decides the kind, and the whole pair goes along as data. What is neither
    // Recall nor Email ends as "broadcast_gift".
    const PushReward kind = pushReward(pair[0]);
    LobbyThemeControl::getInstance().addEnterHandleData(kind == PushReward::Recall  ? "regression_notification"
                                                        : kind == PushReward::Email ? "collect_user_email"
                                                                                    : "broadcast_gift",
                                                        pair);
}

void queueLobbyEntry(const Value& reply) {
    queueNotification();
    if (Value reward = reply["login_reward"])
        User::getInstance().onIab_verify(std::move(reward.set("isLoginReward", 1)));
    LobbyThemeControl& lobby = LobbyThemeControl::getInstance();
    for (const char* key : {"push_message", "players_birthday", "user_guide", "deeplink_gift", "fb_login_free_coins"})
        lobby.addEnterHandleData(key);
    lobby.addEnterHandleData("ad_login_pop", Value::map({{"adSource", toValue(ADSource::Login)}}));
    lobby.addEnterHandleData("welcome_back");
    lobby.setHandleBDialog();
}

// ---- Who else wants to know ----

void tellMarketing(const Value& reply) {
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
void afterLogin(LoginControl& login, bool reportToken) {
    // Whether Facebook is logged in is asked when the timer fires, so a player who has left it in
    // those seconds starts no requests; reportToken was settled by the reply.
    if (login.accounts().platform(ACCOUNT_PLATFORM::FACEBOOK).isLoggedIn()) {
        Facebook::getInstance().getMe();
        Facebook::getInstance().requestFriends();
        if (reportToken) Facebook::getInstance().reportToken();
    }
    Settings& settings = app().settings();
    const std::string token = isIOS() ? settings.text("fcm_token") : getFCMToken();
    // iOS sends a token only when it differs from the saved one; the other platforms send theirs
    // after each login. An empty token ends it here for both.
    if (token.empty() || (isIOS() && token == settings.text("saved_fcm_token"))) return;
    const bool went = potp().send("set_user_broadcast_info", Value::map({{"fcm_token", token}})) != 0;
    // Saved only when send() returned non-zero, so a token that didn't go out is tried again after
    // the next login.
    if (isIOS() && went) settings.setText("saved_fcm_token", token);
}

void reportNotificationStatus(bool isFirstLaunch) {
    Settings& settings = app().settings();
    const int64_t current = SettingControl::getInstance().isOpenNotifStatus() ? 1 : 0;
    // -1 stands for never stored. A first run with notifications open therefore finds last at -1
    // and current at 1, stores the 1 and reports both.
    const int64_t last = settings.integer("k_last_notif_status", -1);
    if (current != last) settings.setInteger("k_last_notif_status", current);
    Value record = Value::map({{"openNotification", current}, {"last_notification_status", last}});
    // Only a first launch on iOS with notifications open is marked as newly enabled; it reports -1
    // as the last status whatever had been stored.
    if (isIOS() && isFirstLaunch && current)
        record.set("current", "enable_notification").set("from", "Apple").set("last_notification_status", -1);
    send_codeInfo(Splunk_Type::ACTION, std::move(record));
}

}

// Gives the steps in the order they are meant to run, over a static table, so the span stays valid
// for the whole run. A new step goes behind those whose results it needs: behind "reset" if it
// fills a controller that is emptied there, behind "player" if it reads User.
std::span<const LoginStep> acceptedLoginSteps() {
    static constexpr LoginStep kSteps[] = {
        {"loading", [](LoginControl& login, const Value&) { login.loading().onLogin(); }},
        {"credential",
         [](LoginControl&, const Value& reply) {
             // An empty credential in the reply leaves the cached one in place.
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
        {"accounts elsewhere", [](LoginControl& login, const Value& reply) { login.accounts().onLogin(reply); }},
        {"record", [](LoginControl&, const Value& reply) { recordLogin(reply); }},
        {"consent", [](LoginControl& login, const Value& reply) { login.consent().setPolicyStatus(reply, true); }},
        {"packages",
         [](LoginControl& login, const Value&) {
             // The others start these downloads in onEnterLobby; for the test group that reply
             // only adds its part of the percent.
             if (login.loading().inLoadingViewTestGroup()) login.loading().downloadEntrance();
         }},
        {"after login",
         [](LoginControl& login, const Value& reply) {
             // report is worked out now because the reply is only lent to this step, and the
             // closure must not keep a reference to it. A second login within the 5 seconds
             // replaces the call.
             login.setAfterLogin(5, [&login, report = reply["fb_token"].asInt() == 1] { afterLogin(login, report); });
         }},
        {"purchases", [](LoginControl&, const Value& reply) { PurchaseControl::getInstance().onLogin(reply); }},
        {"new player",
         [](LoginControl&, const Value&) {
             if (User::getInstance().isNewUser) activityLobby().setNewUserDisplayActivity();
         }},
        {"lobby entry", [](LoginControl&, const Value& reply) { queueLobbyEntry(reply); }},
        {"time zone", [](LoginControl&, const Value&) { registerTimeZone(); }},
        {"update", [](LoginControl& login, const Value& reply) { login.updateCheck().takeUpdateTable(reply); }},
        {"marketing", [](LoginControl&, const Value& reply) { tellMarketing(reply); }},
        {"loading image",
         [](LoginControl& login, const Value& reply) { login.loading().setLoadingImage(reply["loadingimage"]); }},
        {"notifications",
         [](LoginControl& login, const Value&) {
             // Asked now and carried into the timer: the lobby may open within the 2 seconds, and
             // checkEnterGame then marks the device as not new.
             const bool isFirst = login.order().checkIsNewDevice();
             app().scheduler().once(&login, 2, [isFirst] { reportNotificationStatus(isFirst); });
         }},
        {"files",
         [](LoginControl& login, const Value&) {
             login.localData().removeExpiredFiles();
             // The player step has run by now; the id, turned into text, also picks this player's
             // entry in upload_files.
             const int64_t user = User::getInstance().user_id;
             login.localData().uploadAbnormalFilesToServer(
                 user, Config::getInstance().all()["upload_files"][std::to_string(user)]);
         }},
        {"network",
         [](LoginControl&, const Value&) {
             // A status that tests false is not reported.
             if (Value status = NetworkMonitor::getInstance().getNetStatus())
                 libDebug::reportClientAction(REPORT_CLIENT_ACTION::NET_STATUS,
                                              std::move(status.set("msg", "report_net_status")));
         }},
    };
    return kSteps;
}

}
