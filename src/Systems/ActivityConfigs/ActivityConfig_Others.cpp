/*
 * Collects the rules of cards from several games: deals with a final day mark, winner rewards, the
 * cooking rank and a few single ones. The deals draw something extra on their last day and
 * otherwise leave the card alone. The reward claims share one helper that takes the component's
 * check as a member pointer. The cooking card reads the player's rank afresh for its icon and its
 * label, so the two agree.
 */
#include "engine/storage/Files.h"
#include "src/Common/ChallengeTags.h"
#include "src/Common/RavoState.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/ActComps/LuckyWinner/ActivityComponent_LuckyWinner.h"
#include "src/Systems/ActComps/MissionPass/ActivityComponent_MissionPass.h"
#include "src/Systems/ActivityB/ActivityBController.h"
#include "src/Systems/ActivityB/BActivityCtl.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

namespace ravo {

namespace {

constexpr Vec2 kDealFinalDayPlace{170, 410};

ActivityRules dealWithFinalDayImage(const std::string& name, const std::string& image) {
    // The path is fixed while the table is built, unlike the final day, which is handed on as a
    // condition inside finalDay.
    const std::string path = ActivityUtils::getImage(true, name, image);
    return {.customized_func = cards::spritesAt(cards::finalDay(name, path, kDealFinalDayPlace))};
}

ActivityRules dealWithFinalDayClip(const std::string& name, const std::string& clip) {
    using namespace cards;
    const std::string path = ActivityUtils::getSpinePathV(name, clip);
    // The skeleton and the tag are both prepared in advance, and the choice between them waits for
    // the drawing. The captures are copies because this function has returned by then.
    return {.customized_func = [path, isDue = isFinalDay(name), ownClip = skeletonAt(path),
                                tag = spritesAt(finalDay(name, {}))](Node& slot) {
        if (!isDue()) return;
        // The file is looked for on each draw, so a clip that arrives after the table was built is
        // still used. Until then the general final day tag takes its place.
        const Content& decoration = app().files().exists(path + ".json") ? ownClip : tag;
        decoration(slot);
    }};
}

ActivityRules winnerRewardClaim(bool (ActivityComponent_LuckyWinner::*isDue)() const) {
    // The component is fetched on each call; the rule keeps the member pointer alone.
    return {.enable_func = [isDue] { return (activity<ActivityComponent_LuckyWinner>().*isDue)(); }};
}

// No rank becomes 0, which hasCookingRank treats as unranked. Rank 3 shows the label 3 without the
// icon, and no rank shows the icon without a label.
int ownCookingRank() { return challengeHub().getSelfRankValue(ACTIVITY_B::COOKING).value_or(0); }
bool hasCookingRank() { return ownCookingRank() > 0; }

void showCookingRanks() {
    // Without a cooking game a tap does nothing.
    if (BActivityCtl* cooking = challengeHub().game(ACTIVITY_B::COOKING))
        cooking->showRankDialog(Value::map({{"delay", 0}, {"from", "lobby_adv"}}), {});
}

void showMissionsOfTheWeek() {
    // Asks the dashboard for the daily missions by a flag in the map; the other two entries tell
    // it where the tap came from.
    DashboardNewController::getInstance().showDashboardDialog(
        Value::map({{"show_daily_mission", true}, {"from", "24019"}, {"msg", "lobby"}}));
}

}

ActivityRuleTable rulesOfOthers() {
    using namespace cards;
    using Winner = ActivityComponent_LuckyWinner;
    // The three gof deals share this picture but pass their own names, so each follows its own
    // final day.
    const std::string fortuneFlag = "lobby_gamefortune_booster1_18004_03";
    // The mode is read when the rule runs, so switching it later takes effect without a new table.
    const ActivityRules debugOnly{.enable_func = [] { return state().appDebugMode; }};
    return {
        {"blast_deal3", dealWithFinalDayImage("blast_deal3", "Lovepickzorlex_booster_lobby_img02")},
        {"chutes_booster2", dealWithFinalDayClip("chutes_booster2", "last_day")},
        {"lucky_winnerII_reward", winnerRewardClaim(&Winner::isLuckyWinnerIIRewardsAvailable)},
        {"lucky_winnerIII_reward", winnerRewardClaim(&Winner::isLuckyWinnerIIIRewardsAvailable)},
        {"lucky_winnerIV_reward", winnerRewardClaim(&Winner::isLuckyWinnerIVRewardsAvailable)},
        {"bonus_winner_reward", winnerRewardClaim(&Winner::isBonusWinnerRewardsAvailable)},
        {"cooking_deal1", dealWithFinalDayClip("cooking_deal1", "final")},
        {"cooking_deal2", dealWithFinalDayClip("cooking_deal2", "final")},
        {"cooking_deal3", dealWithFinalDayClip("cooking_deal3", "final")},
        {"cooking_rank_v",
         {.showSpriteFunc =
              sprite("activities/cooking_rank/cookingzorlex_lobby_icon01.png", {}, std::not_fn(hasCookingRank)),
          .showLabel = label([] { return std::to_string(ownCookingRank()); }, {.breath = {}, .shown = hasCookingRank}),
          .touchFunc = showCookingRanks}},
        {"gof_deal1", dealWithFinalDayImage("gof_deal1", fortuneFlag)},
        {"gof_deal2", dealWithFinalDayImage("gof_deal2", fortuneFlag)},
        {"gof_deal3", dealWithFinalDayImage("gof_deal3", fortuneFlag)},
        {"mp_display_newuser",
         {.enable_func = [] { return activity<ActivityComponent_MissionPass>().isMPDisplayNewuserAvailable(); }}},
        {"mission_week",
         {.enable_func = [] { return DashboardNewController::getInstance().activeMissionWeek(); },
          .touchFunc = showMissionsOfTheWeek}},
        {"test_activity_1", debugOnly},
        {"test_activity_2", debugOnly},
        {"test_activity_3", debugOnly},
    };
}

}
