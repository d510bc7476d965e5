/*
 * Keeps the player's answer to the policy, asks him when it is due, and passes an agreement on to
 * the game server and to an outside record. The status arrives with the login or with a later
 * update and belongs to one user id. An unknown status counts as agreed, so nobody is asked until
 * the server has said something. Both ways of agreeing, the first tap and the dialog, meet in
 * agree(), which sends everything once.
 */
#include "src/Hosts/Login/Consent.h"

#include "engine/App.h"
#include "engine/net/Http.h"
#include "engine/platform/Device.h"
#include "engine/storage/Settings.h"
#include "src/Absent/WebViewDialog.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Controllers/Download/Downloader.h"
#include "src/Event/EventCenter.h"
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

/// Into the record that a service outside keeps.
void postConsent(std::string_view document, bool agreed, int64_t userId) {
    // Without a configured server nothing is recorded outside; the game server still gets its own
    // message from agree().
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
    // The pairs are joined into a form body such as "vid=3&et=agreed&cid=...". Values are
    // percent-encoded, so an "&" or "=" inside the JSON of "cus" can't split a field; the names
    // are plain literals and need no encoding.
    std::string body;
    for (const auto& [name, value] : fields)
        body += (body.empty() ? "" : "&") + std::string(name) + "=" + Http::percentEncode(value);
    app().http().send({.url = state().consentServer + "/consent",
                       .method = "POST",
                       .body = body,
                       .headers = {{"Content-Type", "application/x-www-form-urlencoded"}}});
}

/// Some builds must not lead out of the app.
void openLegalPage(std::string_view page, bool mayStayInside = true) {
    const std::string url = Config::getInstance().text(page, state().consentServer + "/" + std::string(page));
    // The exclusions page passes false for mayStayInside and so goes to the device's browser even
    // where links are forbidden.
    if (mayStayInside && isUrlForbidden())
        WebViewDialog::getInstance().show(url);
    else
        app().device().openLink(url);
}

}

// Takes the status from a reply. A reply without the field leaves the status as it is, except that
// a change of user has already cleared it. With isLogin, the dialog's package is also fetched
// ahead for a player who will be asked.
void Consent::setPolicyStatus(const Value& reply, bool isLogin) {
    const int64_t user = User::getInstance().user_id;
    if (std::exchange(_user, user) != user) _status.reset();  // that was another player's answer
    if (isLogin) _isFetching = false;                         // nobody hears any more how that download ends
    // A forced debug build overrides what the server says, but at login only, so that an agreement
    // confirmed later still counts.
    if (isLogin && isForced())
        _status = NotAsked;
    else if (reply.has("policy_status"))
        _status = reply["policy_status"].asInt(NotAsked);
    else
        return;
    if (!isLogin || !canShowPolicyDialog()) return;
    downloader().forceEntranceDownload(kPackage);
    // The language may have a package of its own, named by its suffix: "_xx" gives
    // "privacy_policy_xx". It is fetched beside the common one.
    const std::string suffix = LanguageController::getInstance().getActivityLanguageResSuffix();
    if (!suffix.empty()) downloader().forceEntranceDownload({kPackage.type, kPackage.key + suffix});
}

bool Consent::isPolicyOldUser() const {
    const User& user = User::getInstance();
    // Ids ending in 0 or 1 are chosen, a fifth of them: 120 and 121 are asked, 122 is not. Id 0
    // means that no user is known yet.
    return isForced() || (user.user_id && !user.isNewUser && user.user_id % 10 <= 1);
}

/// Its package may have failed to come with the others: then one more try, and else a plain question.
void Consent::showPrivacyPolicy() {
    // The order matters: with a dialog open the exchange is not reached, so _isFetching isn't left
    // set with no download to clear it.
    if (_dialog || std::exchange(_isFetching, true)) return;
    const auto show = [this](bool hasPackage) {
        // Cleared before the checks below, so that a call that ends there doesn't block the next
        // one.
        _isFetching = false;
        // A download takes time: the player may have agreed or changed meanwhile, so the question
        // is put to the test again.
        if (_dialog || !canShowPolicyDialog()) return;
        if (hasPackage)
            _dialog = openDialog(makeCreatorNode<PrivacyPolicyDialog>());
        else
            _dialog =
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

void Consent::agreePolicy() {
    if (User::getInstance().isNewUser) agree();
}

void Consent::agreePolicyOldUser() {
    if (isPolicyOldUser()) agree();
}

void Consent::agree() {
    const int64_t user = User::getInstance().user_id;
    // An unknown status stops here too, since it counts as agreed: nothing is sent for a player
    // about whom the server said nothing.
    if (!user || hasAgreePrivacyPolicy()) return;
    sendUpdatePolicyInfo(Agreed);
    onPrivacyPolicy(true, user);
    onTermOfService(true, user);
}

void Consent::sendUpdatePolicyInfo(int status) {
    potp().send("update_policy_info", Value::map({{"policy_status", status}}), true);
    // Set without waiting for the server's answer, so that a second tap finds the agreement and
    // sends nothing more.
    _status = status;
}

void Consent::onUpdatePolicyInfo(const Value& reply) {
    if (!reply.has("policy_status")) return;
    // Goes in as no login: it changes the status but starts no package download and leaves a
    // running one alone.
    setPolicyStatus(reply);
    EventCenter::getInstance().pushEvent(EVENTNAMES::PRIVACY_POLICY::STATUS_CHANGE);
}

void Consent::onPrivacyPolicy(bool agreed, int64_t userId) { postConsent("privacy", agreed, userId); }
void Consent::onTermOfService(bool agreed, int64_t userId) { postConsent("terms", agreed, userId); }

// ---- The pages themselves ----

void Consent::openTermsOfServiceUrl() { openLegalPage("terms"); }
void Consent::openPrivacyPolicyUrl() { openLegalPage("privacy"); }
void Consent::openResponsibleGamingUrl() { openLegalPage("responsible-gaming"); }
void Consent::openExclusionsUrl() { openLegalPage("exclusions", false); }

}
