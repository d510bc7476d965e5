/*
 * Decides whether the loading screen stops to ask the player something, and handles its login
 * buttons. isLoadingOverShowLetsPlay() makes the choice afresh and keeps it for getBtnViewType(),
 * so the view has to ask in that order. The buttons share one path that stops the download
 * schedule, records the tap and gives a new player's consent.
 */
#include "src/Hosts/Login/LoginChoice.h"

#include "engine/storage/Settings.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Common/PageIds.h"
#include "src/Common/ServerClock.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Model/Attribution.h"
#include "src/Model/User.h"

#include <cmath>

namespace ravo {

bool LoginChoice::isLoadingOverShowLetsPlay() {
    constexpr int64_t kDay = 86400;
    _choice = Choice::None;
    // Waiting free coins come before everything else, even for a player who is no guest.
    if (UserGuideControl::getInstance().getFreeCoins() > 0) {
        _choice = Choice::LetsPlay;
        return true;
    }
    if (_login.loading().wasInGame() || !_login.accounts().isGuest() || User::getInstance().isWelcomeBackFirstLogin())
        return false;
    const int64_t last = app().settings().integer("UserGuide_login_v1");
    if (last == 0) {
        // 0 means nothing was ever stored. The 1 put in its place lies so far back that the next
        // check finds more than a day gone and offers the platforms.
        resetLastLogin(1);  // not on the first launch
        return false;
    }
    // Both sides are in seconds. Exactly 86400 is not yet enough; 86401 is.
    if (std::floor(getServerTime() / 1000) - static_cast<double>(last) > kDay) _choice = Choice::Platform;
    return _choice != Choice::None;
}

// This asks anew and so also overwrites the kept choice.
bool LoginChoice::isTPPLogedin() { return !isLoadingOverShowLetsPlay() && _login.accounts().isPlatformLoggedIn(); }

void LoginChoice::resetLastLogin(std::optional<int64_t> ts) {
    app().settings().setInteger("UserGuide_login_v1", ts.value_or(static_cast<int64_t>(getServerTime() / 1000)));
}

void LoginChoice::onShowUserLoginButton() { sendAction("login_view", Value::map({{"is_launch", 1}})); }

void LoginChoice::clickLoginButton(std::string_view button) {
    _login.loading().stopDownloadSchedule();
    send_codeInfo(
        Splunk_Type::RECORD,
        Value::map({{"current", "click_login_btn"}, {"pid", PID::login_view}, {"bid", button}, {"is_launch", 1}}));
    // Only the two buttons that lead in without a platform count as a guest login.
    if (button == BID::login_success_G || button == BID::login_success_newuser)
        Attribution::getInstance().guestLogin(User::getInstance());
    // Has an effect for new users alone; the older ones agree in their dialog.
    _login.consent().agreePolicy();
}

void LoginChoice::onFacebookClick() { clickLoginButton(BID::login_success_FB); }
void LoginChoice::onHuaiweiClick() { clickLoginButton(BID::login_success_Huawei); }
void LoginChoice::onAppleClick() { clickLoginButton(BID::login_success_Apple); }
void LoginChoice::onGoogleClick() { clickLoginButton(BID::login_google); }
void LoginChoice::onGuestClick() { clickLoginButton(BID::login_success_G); }
void LoginChoice::onNewUserClick() { clickLoginButton(BID::login_success_newuser); }

// Turning the platform down is no login click: nothing is recorded and no consent given, the game
// is simply entered if it is ready.
void LoginChoice::rejectFacebookLogin() {
    _login.loading().stopDownloadSchedule();
    _login.loading().checkEnterGame();
}

}
