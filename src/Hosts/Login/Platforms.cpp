// The player's accounts elsewhere: to log in with, to bind, or to go over to.

#include "src/Common/Native.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace ravo {

void LoginControl::onPlatformLogin(ACCOUNT_PLATFORM platform) {
    if (_isLogined) {
        downloader().cleanWaitingResAll();
        return connectPlatform(platform);
    }
    showLoginProgressView();
    login(Value::map({{"thirdparty_plat", platformName(platform)},
                      {"thirdparty_other_info", this->platform(platform).getConnectGameData()}}));
}

void LoginControl::onPlatformLoginFailed(ACCOUNT_PLATFORM) {
    // Nobody would log in otherwise: the first login of that build waits for the platform.
    if (isFacebook() && !_isLogined) login();
}

void LoginControl::leavePlatform(ACCOUNT_PLATFORM platform) {
    this->platform(platform).backgroundLogout();
    saveCredentialToCache("");
    reLogin();
}

/// What is sent meanwhile waits: it may belong to another account in a moment.
void LoginControl::connectPlatform(ACCOUNT_PLATFORM platform) {
    constexpr double kPatience = 20;
    app().scheduler().cancel(_connecting);
    // As an event: the loading screen waits for the answer too.
    _connecting = app().scheduler().once(this, kPatience, [platform] {
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED, platformName(platform));
    });
    this->platform(platform).connectGame();
    if (_connecting) potp().setSendFlag(false);
}

void LoginControl::onPlatformConnect(ACCOUNT_PLATFORM platform) {
    app().scheduler().cancel(std::exchange(_connecting, 0));
    _connected = platform;
    reLogin();
}

/// The player stays with his account, which is not the platform's, and what waited goes out.
void LoginControl::onPlatformConnectFailed(ACCOUNT_PLATFORM platform) {
    if (!_connecting) return;
    app().scheduler().cancel(std::exchange(_connecting, 0));
    this->platform(platform).backgroundLogout();
    if (_isLogining) potp().openSendGate();
}

void LoginControl::checkPlatformId(ACCOUNT_PLATFORM loggedIn, const Value& reply) {
    const auto check = [&](ACCOUNT_PLATFORM other, const char* field) {
        PlatformAccount& account = platform(other);
        if (account.isLoggedIn() && account.getPlayerId() != reply[field].asText()) account.backgroundLogout();
    };
    if (loggedIn != ACCOUNT_PLATFORM::FACEBOOK) return check(ACCOUNT_PLATFORM::FACEBOOK, "facebook_id");
    if (isHuawei()) check(ACCOUNT_PLATFORM::HUAWEI, "hms_id");
    if (isIOS()) check(ACCOUNT_PLATFORM::APPLE, "apple_id");
    if (isGoogle()) check(ACCOUNT_PLATFORM::GOOGLE, "android_id");
}

/// Google signs its players in by itself: that alone says little.
bool LoginControl::isPlatformLoggedIn() const {
    const auto loggedIn = [&](ACCOUNT_PLATFORM each) { return _platforms[static_cast<size_t>(each)]->isLoggedIn(); };
    return loggedIn(ACCOUNT_PLATFORM::FACEBOOK) || loggedIn(ACCOUNT_PLATFORM::HUAWEI) ||
           loggedIn(ACCOUNT_PLATFORM::APPLE) ||
           (loggedIn(ACCOUNT_PLATFORM::GOOGLE) && User::getInstance().getExp() > 0);
}

}
