/*
 * Lists the activity modules by name, each with the functions that build its rule tables. The list
 * holds the functions themselves, so asking for it builds no table; that happens when a caller
 * runs them. A row with only a name brings no rules from here.
 */
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

// Declared here and not in a header, so a new table needs a definition in its own file, a
// declaration in this block and an entry in a row below. The name must match the definition, or
// the program won't link.
ActivityRuleTable rulesOfATW();
ActivityRuleTable rulesOfArcher();
ActivityRuleTable rulesOfBYD();
ActivityRuleTable rulesOfBingo();
ActivityRuleTable rulesOfBlast();
ActivityRuleTable rulesOfCommonB();
ActivityRuleTable rulesOfCooking();
ActivityRuleTable rulesOfFestival();
ActivityRuleTable rulesOfGof();
// One module can have several tables: the Festival row takes this one together with those for
// skins, holiday sales and its own rules.
ActivityRuleTable rulesOfFestivalCoupons();
ActivityRuleTable rulesOfFestivalSkins();
ActivityRuleTable rulesOfHolidaySales();
ActivityRuleTable rulesOfMoreHolidaySales();
ActivityRuleTable rulesOfIndependence();
ActivityRuleTable rulesOfStandingBundles();
ActivityRuleTable rulesOfStandingCoupons();
ActivityRuleTable rulesOfStandingDeals();
ActivityRuleTable rulesOfVersionFestival();
ActivityRuleTable rulesOfJourney();
ActivityRuleTable rulesOfMakeOver();
ActivityRuleTable rulesOfMow();
ActivityRuleTable rulesOfOperation();
ActivityRuleTable rulesOfRocket();
ActivityRuleTable rulesOfRodoVevev();
ActivityRuleTable rulesOfStamp();
ActivityRuleTable rulesOfStampEnd();
ActivityRuleTable rulesOfTower();
ActivityRuleTable rulesOfUserGuide();
ActivityRuleTable rulesOfWelcomeBack();

// The array is static because the span only points at it; a local array would be gone once the
// function returned. It is built on the first call and shared by later ones. The names are plain
// text that the compiler can't check.
std::span<const ActivityModule> activityModules() {
    // clang-format off
    static const ActivityModule kModules[] = {
        {"Bingo", {rulesOfBingo}},
        {"Web"},
        {"BC"},
        {"Festival", {rulesOfHolidaySales, rulesOfMoreHolidaySales, rulesOfFestivalCoupons, rulesOfFestivalSkins,
                      rulesOfFestival}},
        {"Cooking", {rulesOfCooking}},
        {"ATW", {rulesOfATW}},
        {"Theme"},
        {"Badge"},
        {"Tower", {rulesOfTower}},
        {"Independence", {rulesOfStandingDeals, rulesOfStandingCoupons, rulesOfStandingBundles, rulesOfIndependence}},
        {"Club"},
        {"Mow", {rulesOfMow}},
        {"MakeOver", {rulesOfMakeOver}},
        {"Stamp", {rulesOfStamp}},
        {"Journey", {rulesOfJourney}},
        {"Others"},
        {"Blast", {rulesOfBlast}},
        {"Gof", {rulesOfGof}},
        {"LupSpeed"},
        {"VideRudi"},
        {"Emerald"},
        {"WelcomeBack", {rulesOfWelcomeBack}},
        {"VersionFestival", {rulesOfVersionFestival}},
        {"DoubleTheme"},
        {"BYD", {rulesOfBYD}},
        {"UserGuide", {rulesOfUserGuide}},
        {"SuperSaver"},
        {"MiniGame"},
        {"Lounge"},
        {"Rocket", {rulesOfRocket}},
        {"MB"},
        {"Win"},
        {"TournCash"},
        {"MissionPass"},
        {"Archer", {rulesOfArcher}},
        {"StampEnd", {rulesOfStampEnd}},
        {"Mansion"},
        {"Operation", {rulesOfOperation}},
        {"CommonB", {rulesOfCommonB}},
        {"DedaVe"},
        {"RodoVevev", {rulesOfRodoVevev}},
        {"RC"},
    };
    // clang-format on
    return kModules;
}

}
