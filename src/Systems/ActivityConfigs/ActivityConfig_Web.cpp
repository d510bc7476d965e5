/*
 * Enables cloud_deal while the store's PC deal data converts to true, tested per call.
 */
#include "src/Hosts/Activity/ActivityModule.h"
#include "src/Hosts/Store/StoreControl.h"

namespace ravo {

ActivityRuleTable rulesOfWeb() {
    return {
        {"cloud_deal", {.enable_func = [] { return static_cast<bool>(StoreControl::getInstance().getPCDealData()); }}},
    };
}

}
