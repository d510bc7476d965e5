/*
 * Stores the test groups of a login reply and turns the payout group into a button state and an
 * animation flag, which the getters apply to one theme only.
 */
#include "src/Model/ABTests.h"

#include "src/Common/Rooms.h"

namespace ravo {

static bool isTestedTheme(int themeId) { return getNormalThemeId(themeId) == 325; }

void ABTests::takeTests(const Value& new_abtest) {
    const auto each = [&](std::string_view name, void (ABTests::*set)(const Value&)) {
        // A missing name leaves the earlier value in place.
        if (new_abtest.has(name)) (this->*set)(new_abtest[name]);
    };
    each("abtest_theme_payout_btn", &ABTests::setThemePayoutTest);
    each("abtest_spin_multiplier_new", &ABTests::setSMABTest2);
    each("abtest_piggy_double", &ABTests::setPiggyDoubleABTest);
    each("abtest_ooc_pop", &ABTests::setOOCPopABTest);
    each("new_red_point_rule", &ABTests::setRedPointABTest);
}

void ABTests::setThemePayoutTest(const Value& group) {
    if (!group) return;
    // Indexed by group: 3 gives state 0, the payout button, without animation; 4 gives the same
    // with it.
    constexpr int kStates[] = {2, 1, 1, 0, 0};
    const int64_t number = group.asInt(-1);
    // A number outside 0 to 4 stores an empty Value, which the getter reads as 2, neither button.
    theme_payout_test = number >= 0 && number <= 4 ? Value(kStates[number]) : Value();
    theme_payout_anim = number == 2 || number == 4;
}

int ABTests::getThemePayoutTest(int themeId) const {
    return isTestedTheme(themeId) ? static_cast<int>(theme_payout_test.asInt(2)) : 2;
}

bool ABTests::getThemePayoutTestAnim(int themeId) const { return isTestedTheme(themeId) && theme_payout_anim; }

void ABTests::clearTests() { theme_payout_test = _piggyDoubleABTest = _oocPopABTest = _redPointABTest = Value(); }

}
