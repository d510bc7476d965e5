/*
 * Gives the offers for returning players their rules. The conditions and end times are read on
 * demand from the welcome back component, the lucky star controller or the mission pass
 * controller. The welcome_home entries share one quest record and differ by its version.
 */
#include "src/Systems/Absent/MissionPassNewController.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/Systems/Activity/ActivityConfigs/ActivityModules.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"

namespace ravo {

namespace {

ActivityComponent_WelcomeBack& returningPlayer() { return activity<ActivityComponent_WelcomeBack>(); }
const WelcomeHomeRecord& homeQuest() { return returningPlayer().quest.record(); }

ActivityRules homeQuestRules(bool isV1) {
    // There is one record for both versions, so the version test keeps the entries of V1 and V2
    // from being enabled together. The flag is captured by value because the lambda outlives this
    // call.
    return {.enable_func = [isV1] { return homeQuest().isAvailable() && homeQuest().isV1() == isV1; },
            .end_time = [] { return homeQuest().endTime(); }};
}

ActivityRules homeQuestCardRules(bool isV1) {
    // Starts from the common rules and adds what the two main quest entries need; the new trip and
    // promotion entries use the common rules alone.
    ActivityRules rules = homeQuestRules(isV1);
    rules.no_show_lobby = [] { return homeQuest().isPrizeEnd(); };
    // The button says collect while at least one prize is due, otherwise great.
    rules.getStrFunc = [] { return homeQuest().dueCount() > 0 ? "COMMON_BUTTON.collect" : "COMMON_BUTTON.great"; };
    return rules;
}

}

ActivityRuleTable rulesOfWelcomeBack() {
    // The money bank entry takes its end time from the number in welcome_back_flag, so that field
    // is more than a yes or no.
    return {
        {"lucky_star",
         {.enable_func = [] { return luckyStar().canPlayLuckyStar(); },
          .end_time = [] { return luckyStar().getLuckyStarData().endTime(); }}},
        {"welcome_home", homeQuestCardRules(true)},
        {"welcome_home_v2", homeQuestCardRules(false)},
        {"welcome_home_v2_new_trip", homeQuestRules(false)},
        {"welcome_home_v2_promotion", homeQuestRules(false)},
        {"welcome_back_bundle",
         {.enable_func = [] { return returningPlayer().bundle.isAvailable(); },
          .end_time = [] { return returningPlayer().bundle.endTime(); }}},
        {"welcome_back_upgrade", {.enable_func = [] { return returningPlayer().upgrade.isAvailable(); }}},
        {"welcome_back_new_functions",
         {.enable_func = [] { return returningPlayer().isWHP4Available(); },
          .end_time = [] { return returningPlayer().getWHP4Time(); }}},
        {"welcome_back_special_mp",
         {.enable_func = [] { return MissionPassNewController::getInstance().isBuyPassWelcomeBack(); },
          .end_time =
              [] {
                  // The cast fixes the return type of the lambda as a 64-bit time.
                  return static_cast<int64_t>(MissionPassNewController::getInstance().getBuyPassWelcomeBackTime());
              }}},
        {"welcome_back_moneybank",
         {.enable_func = [] { return activities::canPlay("welcome_back_moneybank"); },
          .end_time = [] { return returningPlayer().getMbWildPoints()["welcome_back_flag"].asInt(); }}},
    };
}

}
