// As whom the first login of a run is made, and what the loading screen asks the player.

#include "engine/storage/Settings.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/Native.h"
#include "src/Common/PageIds.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Login/View/LoginView.h"
#include "src/Model/Attribution.h"
#include "src/Model/User.h"
#include "src/Network/LoginRequest.h"
#include "src/Network/Socket.h"

#include <cmath>

namespace ravo {

// ---- The order ----

void LoginControl::resetLoginOrder() {
    _order.reset();
    _isNewDevice = checkIsNewDevice();
}

bool LoginControl::checkIsNewDevice() const { return app().settings().integer("Login_is_new_user") == 0; }
void LoginControl::setNotNewDevice() { app().settings().setInteger("Login_is_new_user", 1); }

void LoginControl::checkLoginOrderAfterRequire() {
    if (isPlatformLoggedIn() || !_isNewDevice) _order = LOGIN_ORDER::LOGIN_DIRECT;
}

void LoginControl::checkLoginOrderAfterSocket() {
    if (!_order)
        sendLoginRequest(GET_THIRDPARTY_ID, Value::map({{"uuid", state().UUID}}));
    else if (*_order == LOGIN_ORDER::LOGIN_DIRECT)
        login();
    else
        loginByHistory();
}

/// The accounts that were used on this device, the last one first. A new install goes on with that one.
void LoginControl::onAccountHistory(const Value& history) {
    if (_order || _isLogined) return;  // the server repeats itself: he must not log in twice
    const bool plain = history.empty() || (history.size() == 1 && history[0]["user_type"].asInt() == 0);
    _order = plain ? LOGIN_ORDER::LOGIN_DIRECT : LOGIN_ORDER::LOGIN_LAST;
    _lastAccount = history[0];
    loginByHistory();
}

void LoginControl::loginByHistory() {
    login(_order == LOGIN_ORDER::LOGIN_LAST ? loginDataOf(_lastAccount) : Value());
    if (!inLoadingViewTestGroup()) downloadSystemRes();
}

/// With the account elsewhere that belongs to this build; Facebook is on all of them.
Value LoginControl::loginDataOf(const Value& lastAccount) {
    if (lastAccount["user_type"].asInt() != 1) return {};
    const auto id = [&](ACCOUNT_PLATFORM platform) {
        const Value& sent = lastAccount[platformName(platform)];
        return sent.isText() || sent.asNumber() ? sent.asText() : std::string();
    };
    const struct {
        bool offered;
        ACCOUNT_PLATFORM platform;
    } order[] = {{isGoogle(), ACCOUNT_PLATFORM::GOOGLE},
                 {isIOS(), ACCOUNT_PLATFORM::APPLE},
                 {isHuawei(), ACCOUNT_PLATFORM::HUAWEI},
                 {true, ACCOUNT_PLATFORM::FACEBOOK}};
    for (const auto& [offered, platform] : order)
        if (offered && !id(platform).empty()) return platformLogin(platform, id(platform));
    return {};
}

bool LoginControl::inLoadingViewTestGroup() const {
    return app().settings().integer("login_launch_test_v2") == 1 && view();
}

// ---- The choice on the loading screen ----

bool LoginControl::isLoadingOverShowLetsPlay() {
    constexpr int64_t kDay = 86400;
    _choice = Choice::None;
    if (UserGuideControl::getInstance().getFreeCoins() > 0) {
        _choice = Choice::LetsPlay;
        return true;
    }
    if (_wasInGame || !_isGuest || User::getInstance().isWelcomeBackFirstLogin()) return false;
    const int64_t last = app().settings().integer("UserGuide_login_v1");
    if (last == 0) {
        resetLastLogin(1);  // not on the first launch
        return false;
    }
    if (std::floor(getServerTime() / 1000) - static_cast<double>(last) > kDay) _choice = Choice::Platform;
    return _choice != Choice::None;
}

void LoginControl::resetLastLogin(std::optional<int64_t> ts) {
    app().settings().setInteger("UserGuide_login_v1", ts.value_or(static_cast<int64_t>(getServerTime() / 1000)));
}

void LoginControl::showLoginBtnView() {
    if (view()) view()->showBtnView();
}

void LoginControl::onShowUserLoginButton() { sendAction("login_view", Value::map({{"is_launch", 1}})); }

void LoginControl::clickLoginButton(std::string_view button) {
    stopDownloadSchedule();
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map({{"current", "click_login_btn"}, {"pid", PID::login_view}, {"bid", button}, {"is_launch", 1}}));
    if (button == BID::login_success_G || button == BID::login_success_newuser)
        Attribution::getInstance().guestLogin(User::getInstance());
    agreePolicy();
}

void LoginControl::onFacebookClick() { clickLoginButton(BID::login_success_FB); }
void LoginControl::onHuaiweiClick() { clickLoginButton(BID::login_success_Huawei); }
void LoginControl::onAppleClick() { clickLoginButton(BID::login_success_Apple); }
void LoginControl::onGoogleClick() { clickLoginButton(BID::login_google); }
void LoginControl::onGuestClick() { clickLoginButton(BID::login_success_G); }
void LoginControl::onNewUserClick() { clickLoginButton(BID::login_success_newuser); }

void LoginControl::rejectFacebookLogin() {
    stopDownloadSchedule();
    checkEnterGame();
}

}
