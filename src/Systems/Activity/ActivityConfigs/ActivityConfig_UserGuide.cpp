/*
 * Ties the new player offers to the user guide component, whose parts hold the state and are asked
 * on each check.
 */
#include "src/Systems/ActComps/UserGuide/ActivityComponent_UserGuide.h"
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

namespace {

ActivityComponent_UserGuide& newPlayer() { return activity<ActivityComponent_UserGuide>(); }

}

ActivityRuleTable rulesOfUserGuide() {
    // The bonanza must be available and not yet ended, and it alone has an end time here. The
    // funds depend only on whether they are offered.
    return {
        {"coin_bonanza",
         {.enable_func = [] { return newPlayer().coinBonanza.isAvailable() && !newPlayer().coinBonanza.isEnd(); },
          .end_time = [] { return newPlayer().coinBonanza.endTime(); }}},
        {"newuser_fund", {.enable_func = [] { return newPlayer().noviceFund.isNewUserFundOffered(); }}},
        {"novice_fund", {.enable_func = [] { return newPlayer().noviceFund.isNoviceFundOffered(); }}},
        {"veteran_fund", {.enable_func = [] { return newPlayer().veteranFund.fund().isOffered(); }}},
    };
}

}
