#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"

#include "src/Model/User.h"
#include "src/Systems/ActivityCenter/ActivityComponents.h"

namespace ravo {

ActivityComponent& components::WelcomeBack() { return activity<ActivityComponent_WelcomeBack>(); }

int ActivityComponent_WelcomeBack::getComebackUserType() const {
    return static_cast<int>(User::getInstance().getLoginLoadType().asInt());
}

std::vector<std::string> ActivityComponent_WelcomeBack::getComebackAcList() const {
    return {"welcome_home",
            "welcome_home_v2",
            "week_back",
            "welcome_back_bundle",
            "welcome_back_upgrade",
            "welcome_back_special_mp",
            "welcome_back_new_functions",
            "welcome_back_moneybank"};
}

bool ActivityComponent_WelcomeBack::isWelcomeBackUpgradePurchase() const { return false; }

void ActivityComponent_WelcomeBack::showWelcomeBackUpgradeDialog(const Value&, const Value&, Once<> callback) {
    callback();
}

}
