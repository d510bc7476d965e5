/*
 * Opens the lounge popup at once from the exchange shop's card, and lets the lounge component
 * decide whether high_roller_time is shown.
 */
#include "src/Systems/ActComps/Lounge/ActivityComponent_Lounge.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

ActivityRuleTable rulesOfLounge() {
    using namespace cards;
    return {
        {"lounge_exchange_shop", {.touchFunc = popup("lounge", Open::AtOnce)}},
        {"high_roller_time",
         {.enable_func = [] { return activity<ActivityComponent_Lounge>().canHighRollerTimeShow(); }}},
    };
}

}
