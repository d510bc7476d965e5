#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActivityConfigs/ActivityModules.h"

namespace ravo {

ActivityRuleTable rulesOfWeb() {
    return {
        {"cloud_deal", {.enable_func = [] { return static_cast<bool>(StoreControl::getInstance().getPCDealData()); }}},
    };
}

}
