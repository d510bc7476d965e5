/*
 * Builds the lobby card rules for two notices, a challenge card and a mission card. The challenge
 * card turns on whether its prizes are all collected, and that one test steers its visibility,
 * button text and tap. The tests go into the rules as functions, so a card can change state
 * without a new table.
 */
#include "src/Hosts/Activity/ActivityUtils.h"
#include "src/Hosts/ActivityCenter/ActivityViews.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/ActComps/GameMaster/ActivityComponent_GameMaster.h"
#include "src/Systems/ActivityConfigs/CardBuilders.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

/// The Chinese line is taller, and stands lower.
ActivityRules razododNoticeCard(const std::string& name, const std::string& line) {
    // The path is fixed when the table is built, while the language is asked on each call, so the
    // height follows a language switch.
    return {.showSpriteFunc = [path = ActivityUtils::getImage(true, name + "/images", line)] {
        const bool isChinese = LanguageController::getInstance().getLanguageKey() == LANGUAGE::CHINESE;
        return std::vector<LobbyCardSprite>{{.path = path, .pos = Vec2{0, isChinese ? 55.f : 70.f}}};
    }};
}

bool areFlamePrizesCollected() { return activityCenter().getActivityDataById(31005, "data").has("all_collected"); }

// Offered until the prizes are collected, and after that only while game master time is left.
bool isFlameChallengeOffered() {
    return !areFlamePrizesCollected() || activity<ActivityComponent_GameMaster>().getAllGameMasterTime() > 0;
}

// A null entrance leaves the card without one; otherwise the card takes ownership.
void addFlameChallengeEntrance(Node& card) {
    if (Own<Node> entrance = activityViews::createObject("razodod_uzederezu_pve", "LobbyEntranceNode"))
        card.addChild(std::move(entrance));
}

void showRazododMissions() {
    DashboardNewController::getInstance().showRazododUzederezu(Value::map({{"from", "31006"}, {"msg", "lobby"}}));
}

}

ActivityRuleTable rulesOfBC() {
    using namespace cards;
    // The tap once the prizes are collected; before that the card opens its own popup.
    const Tap showGameMasters = [] { activities::pushEvent(EVENTNAMES::LOBBY::SHOW_GAME_MASTER_SIDER); };
    return {
        {"razodod_uzederezu_display", razododNoticeCard("razodod_uzederezu_display", "lobby_lbl02")},
        {"razodod_uzederezu_end", razododNoticeCard("razodod_uzederezu_end", "lobby_lbl03")},
        {"razodod_uzederezu_pve",
         {.enable_func = isFlameChallengeOffered,
          .new_node = addFlameChallengeEntrance,
          .getStrFunc = choose(areFlamePrizesCollected, "COMMON_BUTTON.go_play_2", "COMMON_BUTTON.free_prizes"),
          .touchFunc =
              either(areFlamePrizesCollected, showGameMasters, popupOf("razodod_uzederezu_pve", "lobby_adv_h_"))}},
        {"bc_mission", {.touchFunc = showRazododMissions}},
    };
}

}
