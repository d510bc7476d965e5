/*
 * Enables cloud_deal as long as the store holds PC deal data.
 */
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"
#include "src/Systems/Store/StoreControl.h"

namespace ravo {

ActivityRuleTable rulesOfWeb() {
    return {
        {"cloud_deal", {.enable_func = [] { return static_cast<bool>(StoreControl::getInstance().getPCDealData()); }}},
    };
}

}
