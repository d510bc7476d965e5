#pragma once
// The player's accounts elsewhere: to log in with, to bind, or to go over to.

#include "engine/App.h"
#include "src/Hosts/Login/PlatformAccount.h"

#include <map>
#include <optional>

namespace ravo {

class LoginControl;

class PlatformAccounts : public Tracked {
public:
    explicit PlatformAccounts(LoginControl& login);

    PlatformAccount& platform(ACCOUNT_PLATFORM platform) { return _accounts.at(platform); }
    const PlatformAccount& platform(ACCOUNT_PLATFORM platform) const { return _accounts.at(platform); }
    void loginPlatform(ACCOUNT_PLATFORM platform) { this->platform(platform).login(); }
    void leavePlatform(ACCOUNT_PLATFORM platform);    ///< signs out; the player goes on as this device's guest
    void connectPlatform(ACCOUNT_PLATFORM platform);  ///< binds the game account to that one, or goes over to its own
    bool isPlatformLoggedIn() const;
    bool isGuest() const { return _isGuest; }  ///< no account elsewhere belongs to this one

    void onLogin(const Value& reply);
    /// Signs out, unseen, of the other accounts that are not those of the login reply.
    void checkPlatformId(ACCOUNT_PLATFORM platform, const Value& reply);

private:
    void onPlatformLogin(ACCOUNT_PLATFORM platform);
    void onPlatformLoginFailed(ACCOUNT_PLATFORM platform);
    void onPlatformConnect(ACCOUNT_PLATFORM platform);
    void onPlatformConnectFailed(ACCOUNT_PLATFORM platform);

    LoginControl& _login;
    std::map<ACCOUNT_PLATFORM, PlatformAccount> _accounts;
    std::optional<ACCOUNT_PLATFORM> _connected;  ///< the next login is with its game account
    Scheduler::Id _connecting = 0;
    bool _isGuest = true;
};

}
