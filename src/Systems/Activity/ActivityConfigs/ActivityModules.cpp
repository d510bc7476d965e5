#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"

namespace ravo {

ActivityRuleTable rulesOfFestival();
ActivityRuleTable rulesOfHolidaySales();
ActivityRuleTable rulesOfIndependence();
ActivityRuleTable rulesOfOperation();
ActivityRuleTable rulesOfTower();
ActivityRuleTable rulesOfUserGuide();
ActivityRuleTable rulesOfWelcomeBack();

std::span<const ActivityModule> activityModules() {
    // clang-format off
    static const ActivityModule kModules[] = {
        {"Bingo"},
        {"Web"},
        {"BC"},
        {"Festival", {rulesOfHolidaySales, rulesOfFestival}},
        {"Cooking"},
        {"ATW"},
        {"Theme"},
        {"Badge"},
        {"Tower", {rulesOfTower}},
        {"Independence", {rulesOfIndependence}},
        {"Club"},
        {"Mow"},
        {"MakeOver"},
        {"Stamp"},
        {"Journey"},
        {"Others"},
        {"Blast"},
        {"Gof"},
        {"LupSpeed"},
        {"VideRudi"},
        {"Emerald"},
        {"WelcomeBack", {rulesOfWelcomeBack}},
        {"VersionFestival"},
        {"DoubleTheme"},
        {"BYD"},
        {"UserGuide", {rulesOfUserGuide}},
        {"SuperSaver"},
        {"MiniGame"},
        {"Lounge"},
        {"Rocket"},
        {"MB"},
        {"Win"},
        {"TournCash"},
        {"MissionPass"},
        {"Archer"},
        {"StampEnd"},
        {"Mansion"},
        {"Operation", {rulesOfOperation}},
        {"CommonB"},
        {"DedaVe"},
        {"RodoVevev"},
        {"RC"},
    };
    // clang-format on
    return kModules;
}

}
