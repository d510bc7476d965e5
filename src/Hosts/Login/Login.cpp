#include "src/Hosts/Login/Login.h"

#include "src/Controllers/SystemController.h"
#include "src/Hosts/Login/LoginControl.h"

namespace ravo {

void loadLogin() {
    LoginControl::getInstance();
    systems().addRoutes({{"update_policy_info", reply(&LoginControl::onUpdatePolicyInfo)}});
}

}
