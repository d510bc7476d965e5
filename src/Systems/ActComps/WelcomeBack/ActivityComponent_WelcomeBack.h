#pragma once
// What greets a player who returns.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_WelcomeBack : public ActivityComponent, public Single<ActivityComponent_WelcomeBack> {
public:
    int getComebackUserType() const;  ///< 0: he is not returning
    std::vector<std::string> getComebackAcList() const;
    bool isWelcomeBackUpgradePurchase() const;
    void showWelcomeBackUpgradeDialog(const Value& config, const Value& data,
                                      Once<> callback);  ///< config: {suffix, is_front, is_tail, is_login}
};

}
