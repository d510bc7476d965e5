#pragma once
// The player's account on an outside platform. He may sign in with it, bind the game account to it, or go over to the
// game account that is bound to it. What came of it is told with EVENTNAMES::ACCOUNT_PLATFORM; the event carries the
// platform's name.

#include "engine/base/Handle.h"
#include "engine/base/Value.h"

#include <optional>
#include <string>
#include <string_view>

namespace ravo {

enum class ACCOUNT_PLATFORM { GOOGLE, APPLE, FACEBOOK, HUAWEI };

inline constexpr ACCOUNT_PLATFORM kAccountPlatforms[] = {ACCOUNT_PLATFORM::GOOGLE, ACCOUNT_PLATFORM::APPLE,
                                                         ACCOUNT_PLATFORM::FACEBOOK, ACCOUNT_PLATFORM::HUAWEI};

std::string_view platformName(ACCOUNT_PLATFORM platform);  ///< as the server knows it: "google"
std::optional<ACCOUNT_PLATFORM> accountPlatformNamed(std::string_view name);
/// {thirdparty_plat, thirdparty_other_info}: the fields of a login with an account of that id.
Value platformLogin(ACCOUNT_PLATFORM platform, const std::string& id);

class PlatformAccount : public Tracked {
public:
    explicit PlatformAccount(ACCOUNT_PLATFORM platform);

    void login();        ///< LOGIN_SUCCESS or LOGIN_FAILED
    void connectGame();  ///< CONNECT_SUCCESS, the new account's credential is stored then; or CONNECT_FAILED
    Value getConnectGameData() const;  ///< who he is there, with what proves it
    bool isLoggedIn() const;
    std::string getPlayerId() const;  ///< empty: nobody is signed in
    void backgroundLogout();

private:
    void tell(std::string_view event) const;
    const ACCOUNT_PLATFORM _platform;
};

}
