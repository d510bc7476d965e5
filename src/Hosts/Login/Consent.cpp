// Whether the player has agreed to the terms and the privacy policy. Some of the older players are asked in a dialog; a
// new player agrees with his first tap on the loading screen.

#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "engine/storage/Settings.h"
#include "src/Absent/WebViewDialog.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Login/View/PrivacyPolicyDialog.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

const Package kPackage{DOWNLOAD_TYPE::SYSTEM, "privacy_policy"};

/// A debug build can make everybody one of those who are asked.
bool isForced() { return state().appDebugMode && app().settings().integer("privacy_policy_debug") == 1; }

}

void LoginControl::setPolicyStatus(const Value& reply, bool isLogin) {
    const int64_t user = User::getInstance().user_id;
    if (std::exchange(_policyUser, user) != user) _policyStatus.reset();  // that was another player's answer
    if (isLogin && isForced())
        _policyStatus = NotAsked;
    else if (reply.has("policy_status"))
        _policyStatus = reply["policy_status"].asInt(NotAsked);
    else
        return;
    if (!isLogin || !canShowPolicyDialog()) return;
    downloader().forceEntranceDownload(kPackage);
    const std::string suffix = LanguageController::getInstance().getActivityLanguageResSuffix();
    if (!suffix.empty()) downloader().forceEntranceDownload({kPackage.type, kPackage.key + suffix});
}

bool LoginControl::isPolicyOldUser() const {
    const User& user = User::getInstance();
    return isForced() || (user.user_id && !user.isNewUser && user.user_id % 10 <= 1);
}

/// Its package may have failed to come with the others: then one more try, and else a plain question.
void LoginControl::showPrivacyPolicy() {
    if (_policyDialog || std::exchange(_fetchingPolicy, true)) return;
    const auto show = [this](bool hasPackage) {
        _fetchingPolicy = false;
        if (_policyDialog || !canShowPolicyDialog()) return;
        if (hasPackage)
            _policyDialog = openDialog(makeCreatorNode<PrivacyPolicyDialog>());
        else
            _policyDialog =
                CommonPopController::getInstance().showCommonSmallPop1({.title = {"LOGIN.policy_title"},
                                                                        .content = {"LOGIN.policy"},
                                                                        .btnLabel = {"LOGIN.agree"},
                                                                        .btnFunc = [this] { agreePolicyOldUser(); },
                                                                        .noClose = true});
    };
    if (downloader().needDownload(kPackage))
        downloader().download(kPackage, show);
    else
        show(true);
}

// ---- Agreeing ----

void LoginControl::agreePolicy() {
    if (User::getInstance().isNewUser) agree();
}

void LoginControl::agreePolicyOldUser() {
    if (isPolicyOldUser()) agree();
}

void LoginControl::agree() {
    const int64_t user = User::getInstance().user_id;
    if (!user || hasAgreePrivacyPolicy()) return;
    sendUpdatePolicyInfo(Agreed);
    onPrivacyPolicy(true, user);
    onTermOfService(true, user);
}

void LoginControl::sendUpdatePolicyInfo(int status) {
    potp().send("update_policy_info", Value::map({{"policy_status", status}}), true);
    _policyStatus = status;
}

void LoginControl::onUpdatePolicyInfo(const Value& reply) {
    if (!reply.has("policy_status")) return;
    setPolicyStatus(reply);
    EventCenter::getInstance().pushEvent(EVENTNAMES::PRIVACY_POLICY::STATUS_CHANGE);
}

// ---- The record that a service outside keeps ----

void LoginControl::onPrivacyPolicy(bool agreed, int64_t userId) { postConsent("privacy", agreed, userId); }
void LoginControl::onTermOfService(bool agreed, int64_t userId) { postConsent("terms", agreed, userId); }

void LoginControl::postConsent(std::string_view document, bool agreed, int64_t userId) {
    if (state().consentServer.empty()) return;
    const Config& config = Config::getInstance();
    const std::pair<const char*, std::string> fields[] = {
        {"vid", config.text("consent_version_" + std::string(document))},
        {"et", agreed ? "agreed" : "disagreed"},
        {"cid", "lumitra-privacypolicy"},
        {"gid", config.text("consent_group")},
        {"sid", config.text("consent_site")},
        {"sig", "qd_" + std::to_string(userId)},
        {"cus", json::write(Value::map({{"ip", getIPAddress()}, {"device", getDeviceModel()}}))}};
    std::string body;
    for (const auto& [name, value] : fields)
        body += (body.empty() ? "" : "&") + std::string(name) + "=" + Http::percentEncode(value);
    app().http().send({.url = state().consentServer + "/consent",
                       .method = "POST",
                       .body = body,
                       .headers = {{"Content-Type", "application/x-www-form-urlencoded"}}});
}

// ---- The pages themselves ----

void LoginControl::openTermsOfServiceUrl() { openLegalPage("terms"); }
void LoginControl::openPrivacyPolicyUrl() { openLegalPage("privacy"); }
void LoginControl::openResponsibleGamingUrl() { openLegalPage("responsible-gaming"); }
void LoginControl::openExclusionsUrl() { openLegalPage("exclusions", false); }

/// Some builds must not lead out of the app.
void LoginControl::openLegalPage(std::string_view page, bool mayStayInside) {
    const std::string url = Config::getInstance().text(page, state().consentServer + "/" + std::string(page));
    if (mayStayInside && isUrlForbidden())
        WebViewDialog::getInstance().show(url);
    else
        app().device().openLink(url);
}

}
