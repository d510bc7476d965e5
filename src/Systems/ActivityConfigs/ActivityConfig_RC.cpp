/*
 * Gives three spin multiplier cards their display rules, handing over the two tests as functions
 * so that the player's state is read when a card asks.
 */
#include "src/Model/User.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

constexpr int kSpinMultiplierLevel = 9;

bool isInSpinMultiplierTest() { return User::getInstance().isSpinMultipliierABTest(); }

bool isFourthMultiplierOffered() {
    // The test flag is asked first, so outside the test neither level 9 nor the new-user state is
    // checked.
    return isInSpinMultiplierTest() && cards::hasLevel(kSpinMultiplierLevel) && cards::isPastNewUser();
}

}

ActivityRuleTable rulesOfRC() {
    using namespace cards;
    return {
        {"spin_multiplier_level4", {.enable_func = isFourthMultiplierOffered}},
        {"spin_multiplier_boost",
         {.enable_func = isInSpinMultiplierTest, .touchFunc = popup("spin_multiplier_boost_popup", Open::Front)}},
        {"spin_multiplier_change", {.enable_func = isInSpinMultiplierTest}},
    };
}

}
