#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

ActivityRuleTable rulesOfATW();
ActivityRuleTable rulesOfArcher();
ActivityRuleTable rulesOfBYD();
ActivityRuleTable rulesOfBingo();
ActivityRuleTable rulesOfBlast();
ActivityRuleTable rulesOfCommonB();
ActivityRuleTable rulesOfCooking();
ActivityRuleTable rulesOfFestival();
ActivityRuleTable rulesOfGof();
ActivityRuleTable rulesOfHolidaySales();
ActivityRuleTable rulesOfIndependence();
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

std::span<const ActivityModule> activityModules() {
    // clang-format off
    static const ActivityModule kModules[] = {
        {"Bingo", {rulesOfBingo}},
        {"Web"},
        {"BC"},
        {"Festival", {rulesOfHolidaySales, rulesOfFestival}},
        {"Cooking", {rulesOfCooking}},
        {"ATW", {rulesOfATW}},
        {"Theme"},
        {"Badge"},
        {"Tower", {rulesOfTower}},
        {"Independence", {rulesOfIndependence}},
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
        {"VersionFestival"},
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
