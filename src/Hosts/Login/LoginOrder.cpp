/*
 * Decides as whom the first login is made and sends it once the socket is open. An empty _order
 * means undecided: the server is then asked for the accounts used on this device, and
 * onAccountHistory settles the order from the answer and logs in. The choice is kept, so a socket
 * that opens again before the reset repeats it without asking.
 */
#include "src/Hosts/Login/LoginOrder.h"

#include "engine/storage/Settings.h"
#include "src/Common/Native.h"
#include "src/Common/RavoState.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Network/LoginRequest.h"
#include "src/Network/Protocols.h"

namespace ravo {

namespace {

/// With the account elsewhere that belongs to this build; Facebook is on all of them.
Value loginDataOf(const Value& lastAccount) {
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
    // The first offered platform with an id wins: on iOS an Apple id goes before a Facebook one,
    // and Facebook is taken when the Apple entry is empty.
    for (const auto& [offered, platform] : order)
        if (offered && !id(platform).empty()) return platformLogin(platform, id(platform));
    return {};
}

}

LoginOrder::LoginOrder(LoginControl& login) : _login(login) { resetLoginOrder(); }

void LoginOrder::resetLoginOrder() {
    _order.reset();
    _isNewDevice = checkIsNewDevice();
}

bool LoginOrder::checkIsNewDevice() const { return app().settings().integer("Login_is_new_user") == 0; }
void LoginOrder::setNotNewDevice() { app().settings().setInteger("Login_is_new_user", 1); }

void LoginOrder::checkLoginOrderAfterRequire() {
    if (_login.accounts().isPlatformLoggedIn() || !_isNewDevice) _order = LOGIN_ORDER::LOGIN_DIRECT;
}

void LoginOrder::checkLoginOrderAfterSocket() {
    if (!_order)
        sendLoginRequest(GET_THIRDPARTY_ID, Value::map({{"uuid", state().UUID}}));
    else if (*_order == LOGIN_ORDER::LOGIN_DIRECT)
        _login.login();
    else
        loginByHistory();
}

/// The accounts that were used on this device, the last one first. A new install goes on with that one.
void LoginOrder::onAccountHistory(const Value& history) {
    if (_order || _login.isLogined()) return;  // the server repeats itself: he must not log in twice
    // Two entries of which the first has user_type 0 still give LOGIN_LAST, but loginDataOf then
    // returns nothing and the login goes out with the device's own fields.
    const bool plain = history.empty() || (history.size() == 1 && history[0]["user_type"].asInt() == 0);
    _order = plain ? LOGIN_ORDER::LOGIN_DIRECT : LOGIN_ORDER::LOGIN_LAST;
    _lastAccount = history[0];
    loginByHistory();
}

void LoginOrder::loginByHistory() {
    _login.login(_order == LOGIN_ORDER::LOGIN_LAST ? loginDataOf(_lastAccount) : Value());
    // The test group fetches nothing ahead; its packages start with the accepted login.
    if (!_login.loading().inLoadingViewTestGroup()) _login.loading().downloadSystemRes();
}

}
