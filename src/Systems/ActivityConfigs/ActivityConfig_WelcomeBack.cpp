/*
 * Builds the rules for players who come back: the home quest in two versions, the week of
 * sign-ins, and several offers. The quest builders work in layers, with homeQuestRules giving the
 * switch and the end time and homeQuestCardRules adding what the lobby card shows. The week's card
 * reads its state from luckyStar, and the remaining entries ask their component or controller
 * directly.
 */
#include "src/Absent/MissionPassNewController.h"
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Systems/ActComps/WelcomeBack/ActivityComponent_WelcomeBack.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/Systems/LuckyStar/WelcomeBackWeekController.h"

namespace ravo {

namespace {

ActivityComponent_WelcomeBack& returningPlayer() { return activity<ActivityComponent_WelcomeBack>(); }
const WelcomeHomeRecord& homeQuest() { return returningPlayer().quest.record(); }

ActivityRules homeQuestRules(bool isV1) {
    // The record is of one version at a time, so the entries of the first version and those of the
    // second are never enabled together.
    return {.enable_func = [isV1] { return homeQuest().isWHAvailable() && homeQuest().isWHV1() == isV1; },
            .end_time = [] { return homeQuest().getWHEndTime(); }};
}

bool isHomePrizeDue() { return homeQuest().getWHShowRed(); }

ActivityRules homeQuestCardRules(bool isV1) {
    using namespace cards;
    // Starts from the plain rules, so the card keeps the same switch and end time as the quest's
    // entries without a card.
    ActivityRules rules = homeQuestRules(isV1);
    // Hides only the lobby card once the prizes are over; the switch set above is not touched.
    rules.no_show_lobby = [] { return homeQuest().isWHPrizeEnd(); };
    rules.getStrFunc = choose(isHomePrizeDue, "COMMON_BUTTON.collect", "COMMON_BUTTON.great");
    // The first version shows a prize that is due by changing its clip. The second keeps one fixed
    // picture and changes the other.
    if (isV1) {
        const auto clip = [](const char* name) { return ActivityUtils::getSpinePathL("welcome_home", name); };
        rules.spineConfigFunc = skeleton(choose(isHomePrizeDue, clip("bg_available"), clip("bg_default")));
    } else {
        const auto image = [](const char* name) {
            return ActivityUtils::getImage(true, "welcome_home_v2/nopack", name);
        };
        rules.showSpriteFunc = allSprites(
            {sprite(image("lobby_img03")), sprite(choose(isHomePrizeDue, image("lobby_img01"), image("lobby_img02")))});
    }
    return rules;
}

/// Until the seventh day is signed.
bool isReturningWeekOpen() {
    // An empty record means no week is open, and that test has to come before the seventh entry is
    // read. Anything but 1 there leaves the week open.
    const Value days = luckyStar().getWeekSign();
    return days && days[6] != 1;
}

// Today's index counts from 1, so on day 3 entry 2 is read. A 0 there means the day is not yet
// signed.
bool isTodaysSignInDue() { return luckyStar().getWeekSign()[luckyStar().getTodayIndex() - 1] == 0; }

/// Its button is painted; without the package the card's own says the same.
ActivityRules returningWeekCard() {
    using namespace cards;
    // The painted button, the clip's animation and the card's text all ask isTodaysSignInDue, so
    // they change together when the day is signed.
    const Text button =
        choose(isTodaysSignInDue, "activities/week_back/no_pack/collect.png", "activities/week_back/no_pack/great.png");
    return {.enable_func = isReturningWeekOpen,
            .no_show_lobby = std::not_fn(isReturningWeekOpen),
            .spineConfigFunc = skeleton(ActivityUtils::getSpinePathL("week_back", "bg"),
                                        choose(isTodaysSignInDue, "animation1", "animation2")),
            .showSpriteFunc = sprite(button, {.pos = Vec2{0, -185}, .isButton = true}),
            .getStrFunc = choose(isTodaysSignInDue, "COMMON_BUTTON.collect", "COMMON_BUTTON.great")};
}

}

ActivityRuleTable rulesOfWelcomeBack() {
    // The new_trip and promotion entries take the plain quest rules, so unlike the welcome_home_v2
    // card they have no lobby rule tied to the end of the prizes.
    return {
        {"lucky_star",
         {.enable_func = [] { return luckyStar().canPlayLuckyStar(); },
          .end_time = [] { return luckyStar().getLuckyStarData().endTime(); }}},
        {"welcome_home", homeQuestCardRules(true)},
        {"welcome_home_v2", homeQuestCardRules(false)},
        {"welcome_home_v2_new_trip", homeQuestRules(false)},
        {"welcome_home_v2_promotion", homeQuestRules(false)},
        {"week_back", returningWeekCard()},
        {"welcome_back_bundle",
         {.enable_func = [] { return returningPlayer().bundle.isWelcomeBackBundleAvailable(); },
          .end_time = [] { return returningPlayer().bundle.endTime(); }}},
        {"welcome_back_upgrade",
         {.enable_func = [] { return returningPlayer().upgrade.isWelcomeBackUpgradeAvailable(); }}},
        {"welcome_back_new_functions",
         {.enable_func = [] { return returningPlayer().isWHP4Available(); },
          .end_time = [] { return returningPlayer().getWHP4Time(); }}},
        {"welcome_back_special_mp",
         {.enable_func = [] { return MissionPassNewController::getInstance().isBuyPassWelcomeBack(); },
          .end_time =
              [] {
                  return static_cast<int64_t>(MissionPassNewController::getInstance().getBuyPassWelcomeBackTime());
              }}},
        {"welcome_back_moneybank",
         {.enable_func = [] { return activities::canPlay("welcome_back_moneybank"); },
          .end_time = [] { return returningPlayer().getMbWildPoints()["welcome_back_flag"].asInt(); }}},
    };
}

}
