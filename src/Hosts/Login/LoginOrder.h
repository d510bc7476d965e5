#pragma once
// As whom the first login of a run is made.

#include "engine/base/Value.h"

#include <optional>

namespace ravo {

class LoginControl;

enum class LOGIN_ORDER {
    LOGIN_DIRECT,  ///< with what the device holds
    LOGIN_LAST,    ///< as the account that was used here last
};

class LoginOrder {
public:
    explicit LoginOrder(LoginControl& login);

    void checkLoginOrderAfterRequire();
    void checkLoginOrderAfterSocket();
    void onAccountHistory(const Value& history);
    void resetLoginOrder();
    bool checkIsNewDevice() const;  ///< nobody has come into the game on it
    void setNotNewDevice();

private:
    void loginByHistory();

    LoginControl& _login;
    std::optional<LOGIN_ORDER> _order;
    Value _lastAccount;  ///< of those that were used on this device
    bool _isNewDevice = true;
};

}
