/*
 * Decides for a few named activities whether they can play, by a table that pairs each name with a
 * function. The table is searched from the top and the matching function runs at the moment of the
 * question, so answers follow the current state of the components.
 */
#include "src/Hosts/ActivityCenter/Rules/Availability.h"

#include "src/Absent/AmazingStampController.h"
#include "src/Absent/MissionPassNewController.h"
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"
#include "src/Systems/ActComps/MissionPass/ActivityComponent_MissionPass.h"
#include "src/Systems/ActComps/Theme/ActivityComponent_Theme.h"

namespace ravo {

namespace {

struct AvailabilityRule {
    std::string_view name;
    bool (*isAvailable)();
};

// Looked up at each call, so the table holds no reference to a component and can be a compile-time
// constant.
ActivityComponent_LuckyWinner& luckyWinner() { return activity<ActivityComponent_LuckyWinner>(); }
bool always() { return true; }

// The functions are plain pointers, so a lambda here must not capture anything. Most reward
// entries ask solely about rewards, while "bonus_winner" stays available after its time has run
// out for as long as rewards are waiting.
constexpr AvailabilityRule kAvailabilityRules[] = {
    {"mansion_quest_display", always},
    {"c_32002", always},
    {"super_saver", always},
    {"gift_push", always},
    {"mission_pass_discount",
     [] {
         return activityCenter().getActivityLeftTime("mission_pass_discount") > 0 &&
                MissionPassNewController::getInstance().isBuyPassDiscountEnable();
     }},
    {"mp_display_newuser", [] { return activity<ActivityComponent_MissionPass>().isMPDisplayNewuserAvailable(); }},
    {"stamp_beginner_display", [] { return AmazingStampController::getInstance().getNoviceEndStatus(); }},
    {"lucky_winnerII_reward", [] { return luckyWinner().isLuckyWinnerIIRewardsAvailable(); }},
    {"lucky_winnerIII_reward", [] { return luckyWinner().isLuckyWinnerIIIRewardsAvailable(); }},
    {"lucky_winnerIV_reward", [] { return luckyWinner().isLuckyWinnerIVRewardsAvailable(); }},
    {"bonus_winner_reward", [] { return luckyWinner().isBonusWinnerRewardsAvailable(); }},
    {"bonus_winner",
     [] { return activityCenter().hasTimeLeft("bonus_winner") || luckyWinner().isBonusWinnerRewardsAvailable(); }},
};

}

std::optional<bool> isAvailableByOwnRule(std::string_view name) {
    for (const AvailabilityRule& rule : kAvailabilityRules)
        if (rule.name == name) return rule.isAvailable();
    // Nothing is not the same as false: false says the activity can't play, nothing says that this
    // table has no opinion.
    return std::nullopt;
}

std::optional<int64_t> missionStoreProgressEnd() {
    return activity<ActivityComponent_Theme>().getMissionStoreProgressEndTs();
}

}
