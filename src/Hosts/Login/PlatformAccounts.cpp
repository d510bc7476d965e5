/*
 * Turns the events of the platform accounts into logins of the game. A sign-in logs the player in
 * or, if he is in already, starts a binding. While a binding runs, _connecting holds its timer and
 * serves as the mark that an answer is awaited. Success puts the platform in _connected and logs
 * in again; onLogin then uses it to sign out of accounts that do not match the reply.
 */
#include "src/Hosts/Login/PlatformAccounts.h"

#include "src/Common/Native.h"
#include "src/Event/EventCenter.h"
#include "src/Hosts/Login/Credential.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Model/User.h"
#include "src/Network/Socket.h"

namespace ravo {

PlatformAccounts::PlatformAccounts(LoginControl& login) : _login(login) {
    // Built in place inside the map: each account registers its own address for the server's
    // reply, so it must not move.
    for (const ACCOUNT_PLATFORM each : kAccountPlatforms) _accounts.try_emplace(each, each);
    const auto listen = [this](std::string_view event, void (PlatformAccounts::*call)(ACCOUNT_PLATFORM)) {
        EventCenter::getInstance().registerEvent(
            event, "LoginControl",
            [this, call](const Value& name) {
                // The event carries the platform's name; one that is not in the table is ignored.
                if (const auto platform = accountPlatformNamed(name.text())) (this->*call)(*platform);
            },
            this);
    };
    listen(EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_SUCCESS, &PlatformAccounts::onPlatformLogin);
    listen(EVENTNAMES::ACCOUNT_PLATFORM::LOGIN_FAILED, &PlatformAccounts::onPlatformLoginFailed);
    listen(EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_SUCCESS, &PlatformAccounts::onPlatformConnect);
    listen(EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED, &PlatformAccounts::onPlatformConnectFailed);
}

void PlatformAccounts::onPlatformLogin(ACCOUNT_PLATFORM platform) {
    if (_login.isLogined()) {
        downloader().cleanWaitingResAll();
        return connectPlatform(platform);
    }
    _login.loading().showLoginProgressView();
    _login.login(Value::map({{"thirdparty_plat", platformName(platform)},
                             {"thirdparty_other_info", this->platform(platform).getConnectGameData()}}));
}

void PlatformAccounts::onPlatformLoginFailed(ACCOUNT_PLATFORM) {
    // Nobody would log in otherwise: the first login of that build waits for the platform.
    if (isFacebook() && !_login.isLogined()) _login.login();
}

void PlatformAccounts::leavePlatform(ACCOUNT_PLATFORM platform) {
    // Sign-out and the change of the credential come before the new login, since loginPayload
    // reads the cached credential.
    this->platform(platform).backgroundLogout();
    saveCredentialToCache("");
    _login.reLogin();
}

/// What is sent meanwhile waits: it may belong to another account in a moment.
void PlatformAccounts::connectPlatform(ACCOUNT_PLATFORM platform) {
    constexpr double kPatience = 20;
    // Otherwise the timer of an earlier try could fail this one before its 20 seconds are over.
    app().scheduler().cancel(_connecting);
    // As an event: the loading screen waits for the answer too.
    _connecting = app().scheduler().once(this, kPatience, [platform] {
        EventCenter::getInstance().pushEvent(EVENTNAMES::ACCOUNT_PLATFORM::CONNECT_FAILED, platformName(platform));
    });
    // The timer must be running by now: connectGame may fail at once, and the failure handler does
    // nothing while _connecting is 0. Sending is held back only afterwards, so that the request
    // itself gets out, and only if that failure has not already cleared _connecting.
    this->platform(platform).connectGame();
    if (_connecting) potp().setSendFlag(false);
}

void PlatformAccounts::onPlatformConnect(ACCOUNT_PLATFORM platform) {
    // Clearing the id also makes a failure that comes later return early, so it can't sign the
    // player out.
    app().scheduler().cancel(std::exchange(_connecting, 0));
    _connected = platform;
    _login.reLogin();
}

/// The player stays with his account, which is not the platform's, and what waited goes out.
void PlatformAccounts::onPlatformConnectFailed(ACCOUNT_PLATFORM platform) {
    // Passes over a failure when no binding is awaited, such as a second one after the timeout.
    if (!_connecting) return;
    app().scheduler().cancel(std::exchange(_connecting, 0));
    this->platform(platform).backgroundLogout();
    if (_login.isLogining()) potp().openSendGate();
}

void PlatformAccounts::onLogin(const Value& reply) {
    _isGuest = true;
    // One filled id is enough to make the player no guest.
    for (const char* id : {"facebook_id", "apple_id", "hms_id", "android_id"})
        if (!reply[id].asText().empty()) _isGuest = false;
    // Emptied as it is read, so the check follows only the first login after a binding.
    if (const auto platform = std::exchange(_connected, {})) checkPlatformId(*platform, reply);
}

void PlatformAccounts::checkPlatformId(ACCOUNT_PLATFORM loggedIn, const Value& reply) {
    const auto check = [&](ACCOUNT_PLATFORM other, const char* field) {
        PlatformAccount& account = platform(other);
        if (account.isLoggedIn() && account.getPlayerId() != reply[field].asText()) account.backgroundLogout();
    };
    // After a login by another platform only Facebook is compared; after Facebook, the platforms
    // of this build are. If the reply has facebook_id "7" and the device is signed in as "9",
    // Facebook is signed out.
    if (loggedIn != ACCOUNT_PLATFORM::FACEBOOK) return check(ACCOUNT_PLATFORM::FACEBOOK, "facebook_id");
    if (isHuawei()) check(ACCOUNT_PLATFORM::HUAWEI, "hms_id");
    if (isIOS()) check(ACCOUNT_PLATFORM::APPLE, "apple_id");
    if (isGoogle()) check(ACCOUNT_PLATFORM::GOOGLE, "android_id");
}

/// Google signs its players in by itself: that alone says little.
bool PlatformAccounts::isPlatformLoggedIn() const {
    const auto loggedIn = [&](ACCOUNT_PLATFORM each) { return platform(each).isLoggedIn(); };
    // Google alone counts only once the player has experience: with 0 the answer is false.
    return loggedIn(ACCOUNT_PLATFORM::FACEBOOK) || loggedIn(ACCOUNT_PLATFORM::HUAWEI) ||
           loggedIn(ACCOUNT_PLATFORM::APPLE) ||
           (loggedIn(ACCOUNT_PLATFORM::GOOGLE) && User::getInstance().getExp() > 0);
}

}
