/*
 * Decides whether a few standing activities are enabled, without giving them an end time.
 * gift_push depends only on the device and is off on PC types; the others ask the operation
 * component each time.
 */
#include "src/Common/Native.h"
#include "src/Systems/ActComps/Operation/ActivityComponent_Operation.h"
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

ActivityRuleTable rulesOfOperation() {
    using Operation = ActivityComponent_Operation;
    return {
        {"gift_push", {.enable_func = [] { return !isPCType(); }}},
        {"comeback_user", {.enable_func = [] { return activity<Operation>().survey.canShowComebackUserLobby(); }}},
        {"bind_phone_number_common", {.enable_func = [] { return activity<Operation>().phone.canShow50014(); }}},
        {"live_lottery_tickets", {.enable_func = [] { return activity<Operation>().isShowWheel(); }}},
    };
}

}
