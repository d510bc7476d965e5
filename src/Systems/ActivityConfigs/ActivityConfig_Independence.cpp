// The module Independence holds the promotions that belong to no holiday. Here: missions, invitations, tournaments and
// games. Its other tables are in ActivityConfig_Standing*.cpp.

#include "engine/scene/Skeleton.h"
#include "src/Absent/UserGuideControl.h"
#include "src/Absent/WTShortGameController.h"
#include "src/Absent/WeekendTournamentController.h"
#include "src/Hosts/ActivityCenter/LobbyCard.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/User.h"
#include "src/Systems/ActComps/ACommon/ActivityComponent_ACommon.h"
#include "src/Systems/ActComps/FiveThree/ActivityComponent_FiveThree.h"
#include "src/Systems/ActComps/Independence/ActivityComponent_Independence.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"

#include <fmt/core.h>

namespace ravo {

namespace {

// Handed to layoutNode as the last argument, because spine_bg can be looked up only in a layout
// that has been built.
void fillMissionChallengeSlots(Node& layout) {
    // The cast gives null both for a missing item and for one that is no skeleton, and then the
    // layout stays as it is.
    auto* clip = dynamic_cast<Skeleton*>(layout.item("spine_bg"));
    if (!clip) return;
    const std::string sheet = "activities/daily_mission_challenge{language}/textures/lobby";
    for (int i = 1; i <= 4; ++i) {
        const std::string slot = fmt::format("label{}", i);
        // The sheet goes in as an argument, so fmt does not take its {language} for a placeholder
        // of its own and the mark survives in the path. For i = 2 the path ends in
        // superm_lobby_img02.png.
        const LobbyCardSprite frame{.path = fmt::format("#{}/superm_lobby_img0{}.png", sheet, i),
                                    .packPath = sheet + ".plist"};
        // A slot that the skeleton lacks is passed over, and the others are still filled.
        if (clip->hasSlot(slot)) LobbyCard::of(layout)->addSprite(*clip->slotNode(slot), frame);
    }
}

// multi_share_invite takes the negation of this and multi_share_invite2 the value itself, so the
// flag enables one of the two cards and never both.
bool playsNewInvitation() { return activity<ActivityComponent_Independence>().invitations.getMultiShareInviteIsNew(); }

ActivityRules weekendTournamentRules() {
    using namespace cards;
    using Tournament = WeekendTournamentController;
    // These conditions are kept as functions, so the text, the button and the tap each read the
    // tournament's state at the time they are used.
    const auto isQualifying = [] { return Tournament::getInstance().isQualifyingCompetitions(); };
    const auto isOutside = [] { return !Tournament::getInstance().isPlayerInTournament(); };
    const auto open = [] { Tournament::getInstance().showWeekendTournamentDialog(Value::map({{"from", "lobby"}})); };
    // Qualifying is asked before membership. In a qualifying round the button says lets_go and a
    // tap opens the popup; outside the tournament it says join_now and a tap opens the dialog. For
    // a player already in it the button is hidden, but the tap rule still leads to the dialog.
    return {
        .enable_func = [] { return Tournament::getInstance().canShowDisplay(); },
        .getStrFunc = choose(isQualifying, "COMMON_BUTTON.lets_go", choose(isOutside, "COMMON_BUTTON.join_now", "")),
        .buttonShowFunc = [=] { return isQualifying() || isOutside(); },
        .touchFunc = either(isQualifying, popupOf("weekend_tournament_display"), open)};
}

bool isShortMatchOffered() {
    // The level is asked about only if the activity can be played at all.
    return activities::canPlay("fifteen_min_match") && WTShortGameController::getInstance().isLevelUnlock();
}

std::vector<LobbyCardSprite> ferrisBigPrizeIcon() {
    // The order is a ranking, since the first field found wins: a prize with both stamp_list and
    // wild_bag shows image 02.
    constexpr struct {
        const char *field, *image, *standIn;
    } kIcons[] = {{"stamp_list", "02", "cards"}, {"wild_depot", "04", "chest"}, {"wild_bag", "05", "bag"}};
    // The entry at index 7 is the one treated as the big prize.
    const Value& bigPrize = activity<ActivityComponent_Independence>().ferris.getZorlexFerrisPrize()[7];
    for (const auto& icon : kIcons)
        if (bigPrize.has(icon.field))
            return {{.path = fmt::format("activities/zorlex_ferris/prize_icons/matrix_lobby_img{}.png", icon.image),
                     .standInPicture = icon.standIn}};
    // A prize with none of the three fields yields an empty list, so there is no sprite for the
    // slot reward1.
    return {};
}

std::string matrixCardAnimation() {
    const Value& record = activity<ActivityComponent_Independence>().matrix.getZorlexMatrixData();
    // Types other than atw and byd fall back to animation1.
    return cards::pick(record["prize_type"].text(), {{"atw", "animation2"}, {"byd", "animation3"}}, "animation1");
}

std::string spinUpCardAnimation() {
    // The numbering is not that of matrixCardAnimation: byd is animation2 here and animation3
    // there, and atw is animation4 here and animation2 there. The two lists cannot be merged.
    return cards::pick(activity<ActivityComponent_ACommon>().getSpinUpStampPrizeType().text(),
                       {{"stamp", "animation3"}, {"atw", "animation4"}, {"byd", "animation2"}}, "animation1");
}

// Used as no_show_lobby, so true takes the card out of the lobby: it goes once the whole grid is
// collected.
bool isFiveThreeCollected() { return activity<ActivityComponent_FiveThree>().challenge().grid().isAllCollected(); }

cards::Sprites levelRushTitle() {
    using namespace cards;
    // The two sprites have opposite conditions on the same final day, so the tag takes the title's
    // place and they do not overlap.
    return allSprites({finalDay("level_rush", "activities/level_rush/final_day_tag_v.png"),
                       sprite("activities/level_rush/title_v.png", {}, std::not_fn(isFinalDay("level_rush")))});
}

}

ActivityRuleTable rulesOfIndependence() {
    using namespace cards;
    return {
        {"daily_mission_challenge",
         {.new_node = layoutNode("activities/daily_mission_challenge/ui/lobby", {}, fillMissionChallengeSlots)}},
        {"daily_mission_booster",
         {.enable_func = [] { return DashboardNewController::getInstance().needShowBooster(); }}},
        {"smash_day", {.touchFunc = [] { DashboardNewController::getInstance().showDashboardDialog(); }}},
        {"daily_prize_display", {.enable_func = [] { return !UserGuideControl::getInstance().isNewUserTask(); }}},
        {"multi_share_invite", {.enable_func = std::not_fn(playsNewInvitation)}},
        {"multi_share_invite2", {.enable_func = playsNewInvitation}},
        {"weekend_tournament_display", weekendTournamentRules()},
        {"fifteen_min_match", {.enable_func = isShortMatchOffered}},
        {"zorlex_ferris", {.spineSpecialFunc = spritesInSlot("reward1", ferrisBigPrizeIcon)}},
        {"zorlex_matrix",
         {.spineConfigFunc =
              skeleton("activities/zorlex_matrix{language}/spines_l/bg_display/spine", matrixCardAnimation)}},
        {"spinup_stamp",
         {.spineConfigFunc =
              skeleton("activities/spinup_stamp{language}/spines_l/bg_display/spine", spinUpCardAnimation)}},
        {"five_three_challenge", {.no_show_lobby = isFiveThreeCollected}},
        {"level_rush", {.showSpriteFunc = levelRushTitle()}},
        {"multiplier_free_bonus", {.enable_func = [] { return User::getInstance().isSpinMultipliierABTest(); }}},
    };
}

}
