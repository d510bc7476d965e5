/*
 * Fills the activity registry from one ordered table, in which a module is a name with one or more
 * functions that return its rules. The functions are named here, not called, and the finished
 * table goes to the registry in a single call. After that the two objects that answer the activity
 * centre's questions and carry out its openings are signed in; they take nothing from the table.
 */
#include "src/Systems/ActivityConfigs/ActivityConfigs.h"

#include "src/Hosts/Activity/ActivityRegistry.h"
#include "src/Systems/ActivityConfigs/CenterAnswers.h"

namespace ravo {

// The alphabetical order of these declarations has no effect on loading, since precedence comes
// from the table below. A new rule function needs both a declaration here and a place in that
// table; with the declaration alone its rules never reach the registry from here.
ActivityRuleTable rulesOfATW();
ActivityRuleTable rulesOfArcher();
ActivityRuleTable rulesOfBC();
ActivityRuleTable rulesOfBYD();
ActivityRuleTable rulesOfBingo();
ActivityRuleTable rulesOfBlast();
ActivityRuleTable rulesOfClub();
ActivityRuleTable rulesOfCommonB();
ActivityRuleTable rulesOfCooking();
ActivityRuleTable rulesOfDedaVe();
ActivityRuleTable rulesOfDoubleTheme();
ActivityRuleTable rulesOfFestival();
ActivityRuleTable rulesOfFestivalCoupons();
ActivityRuleTable rulesOfFestivalSkins();
ActivityRuleTable rulesOfGof();
ActivityRuleTable rulesOfHolidaySales();
ActivityRuleTable rulesOfIndependence();
ActivityRuleTable rulesOfJourney();
ActivityRuleTable rulesOfLounge();
ActivityRuleTable rulesOfMB();
ActivityRuleTable rulesOfMakeOver();
ActivityRuleTable rulesOfMiniGame();
ActivityRuleTable rulesOfMissionPass();
ActivityRuleTable rulesOfMoreHolidaySales();
ActivityRuleTable rulesOfMow();
ActivityRuleTable rulesOfOperation();
ActivityRuleTable rulesOfOthers();
ActivityRuleTable rulesOfRC();
ActivityRuleTable rulesOfRocket();
ActivityRuleTable rulesOfRodoVevev();
ActivityRuleTable rulesOfStamp();
ActivityRuleTable rulesOfStampEnd();
ActivityRuleTable rulesOfStandingBundles();
ActivityRuleTable rulesOfStandingCoupons();
ActivityRuleTable rulesOfStandingDeals();
ActivityRuleTable rulesOfSuperSaver();
ActivityRuleTable rulesOfTheme();
ActivityRuleTable rulesOfTournCash();
ActivityRuleTable rulesOfTower();
ActivityRuleTable rulesOfUserGuide();
ActivityRuleTable rulesOfVersionFestival();
ActivityRuleTable rulesOfVideRudi();
ActivityRuleTable rulesOfWeb();
ActivityRuleTable rulesOfWelcomeBack();

// A module may join several rule functions under one name. "Festival" has five, with the holiday
// sales ahead of the general festival rules, and "Independence" puts its standing deals, coupons
// and bundles before its own. Moving a function within its braces can therefore matter as much as
// moving a whole row.
void loadActivityConfigs() {
    // The order counts: of several activities for one place in the lobby, the first that is loaded comes first.
    // clang-format off
    const ActivityModule kModulesWithRules[] = {
        {"Bingo", {rulesOfBingo}},
        {"Web", {rulesOfWeb}},
        {"BC", {rulesOfBC}},
        {"Festival", {rulesOfHolidaySales, rulesOfMoreHolidaySales, rulesOfFestivalCoupons, rulesOfFestivalSkins,
                      rulesOfFestival}},
        {"Cooking", {rulesOfCooking}},
        {"ATW", {rulesOfATW}},
        {"Theme", {rulesOfTheme}},
        {"Tower", {rulesOfTower}},
        {"Independence", {rulesOfStandingDeals, rulesOfStandingCoupons, rulesOfStandingBundles, rulesOfIndependence}},
        {"Club", {rulesOfClub}},
        {"Mow", {rulesOfMow}},
        {"MakeOver", {rulesOfMakeOver}},
        {"Stamp", {rulesOfStamp}},
        {"Journey", {rulesOfJourney}},
        {"Others", {rulesOfOthers}},
        {"Blast", {rulesOfBlast}},
        {"Gof", {rulesOfGof}},
        {"VideRudi", {rulesOfVideRudi}},
        {"WelcomeBack", {rulesOfWelcomeBack}},
        {"VersionFestival", {rulesOfVersionFestival}},
        {"DoubleTheme", {rulesOfDoubleTheme}},
        {"BYD", {rulesOfBYD}},
        {"UserGuide", {rulesOfUserGuide}},
        {"SuperSaver", {rulesOfSuperSaver}},
        {"MiniGame", {rulesOfMiniGame}},
        {"Lounge", {rulesOfLounge}},
        {"Rocket", {rulesOfRocket}},
        {"MB", {rulesOfMB}},
        {"TournCash", {rulesOfTournCash}},
        {"MissionPass", {rulesOfMissionPass}},
        {"Archer", {rulesOfArcher}},
        {"StampEnd", {rulesOfStampEnd}},
        {"Operation", {rulesOfOperation}},
        {"CommonB", {rulesOfCommonB}},
        {"DedaVe", {rulesOfDedaVe}},
        {"RodoVevev", {rulesOfRodoVevev}},
        {"RC", {rulesOfRC}},
    };
    // clang-format on
    ActivityRegistry::getInstance().load(kModulesWithRules);
    // Signing in evaluates none of the availability or package checks; they run when a question is
    // asked.
    loadActivityFacts();
    // Likewise only signs in an object: the table of card actions is built at the first lookup.
    loadActivityWays();
}

}
