#pragma once
// What the loading screen asks the player at its end, and what its buttons do.

#include <cstdint>
#include <optional>
#include <string_view>

namespace ravo {

class LoginControl;

class LoginChoice {
public:
    explicit LoginChoice(LoginControl& login) : _login(login) {}

    enum class Choice { None, LetsPlay, Platform };
    bool isLoadingOverShowLetsPlay();  ///< the player is asked before he comes in
    bool needShowLoginChoice() { return isLoadingOverShowLetsPlay(); }
    bool isTPPLogedin();
    Choice getBtnViewType() const { return _choice; }     ///< what he is asked
    void resetLastLogin(std::optional<int64_t> ts = {});  ///< when he was asked last; left out: now

    void onShowUserLoginButton();
    void onFacebookClick();
    void onHuaiweiClick();
    void onAppleClick();
    void onGoogleClick();
    void onGuestClick();
    void onNewUserClick();
    void rejectFacebookLogin();

private:
    void clickLoginButton(std::string_view button);

    LoginControl& _login;
    Choice _choice = Choice::None;
};

}
