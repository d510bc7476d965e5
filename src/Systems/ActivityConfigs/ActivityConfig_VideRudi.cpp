/*
 * Enables gold_spin_display while VideRudiController reports itself available, asking it on every
 * call.
 */
#include "src/Absent/VideRudiController.h"
#include "src/Hosts/Activity/ActivityModule.h"

namespace ravo {

ActivityRuleTable rulesOfVideRudi() {
    return {
        {"gold_spin_display", {.enable_func = [] { return VideRudiController::getInstance().isAvailable(); }}},
    };
}

}
