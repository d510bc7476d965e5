/*
 * Labels super_saver with the store's bonus shown as a multiplier.
 */
#include "src/Systems/Activity/ActivityConfigs/CardBuilders.h"
#include "src/Systems/Store/StoreControl.h"

namespace ravo {

ActivityRuleTable rulesOfSuperSaver() {
    using namespace cards;
    // The store gives a percentage: 250 becomes a factor of 2.5.
    const Number factor = [] { return StoreControl::getInstance().getSuperSaverShowRatio() / 100; };
    return {
        {"super_saver", {.showLabel = bonusLabel(factor, Bonus::Times)}},
    };
}

}
