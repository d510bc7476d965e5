#pragma once
// How analytics records name pages (PID) and buttons (BID). A feature adds its own here.

#include <string_view>

namespace ravo {

namespace PID {
inline constexpr std::string_view login_view = "login_view", login_success = "login_success",
                                  lobby_enter_lobby = "lobby_enter_lobby", enter_theme = "enter_theme";
}

namespace BID {
inline constexpr std::string_view login_success_FB = "login_success_FB", login_success_Huawei = "login_success_Huawei",
                                  login_success_Apple = "login_success_Apple", login_google = "login_google",
                                  login_success_G = "login_success_G", login_success_newuser = "login_success_newuser",
                                  first_spin = "first_spin";
}

}
