/*
 * Fetches the login control at load and routes the policy update reply to it.
 */
#include "src/Controllers/Login/Login.h"

#include "src/Controllers/Login/LoginControl.h"
#include "src/Systems/SystemController.h"

namespace ravo {

void loadLogin() {
    LoginControl::getInstance();
    systems().addRoutes({{"update_policy_info", reply(&LoginControl::onUpdatePolicyInfo)}});
}

}
