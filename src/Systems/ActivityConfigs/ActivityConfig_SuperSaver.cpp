/*
 * Labels super_saver with the store's show ratio divided by 100 as a multiplier, so 300 reads as
 * 3.
 */
#include "src/Hosts/Store/StoreControl.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

ActivityRuleTable rulesOfSuperSaver() {
    using namespace cards;
    const Number factor = [] { return StoreControl::getInstance().getSuperSaverShowRatio() / 100; };
    return {
        {"super_saver", {.showLabel = bonusLabel(factor, Bonus::Times)}},
    };
}

}
