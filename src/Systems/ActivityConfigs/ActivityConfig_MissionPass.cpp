/*
 * Ties four mission pass cards to the state of one shared controller. The display and final day
 * cards need the pass level and open the main dialog, while the two discount cards each ask the
 * controller about their own offer and leave the tap to the defaults.
 */
#include "src/Absent/MissionPassNewController.h"
#include "src/Hosts/Activity/ActivityModule.h"
#include "src/UI/Language/LanguageController.h"

namespace ravo {

namespace {

MissionPassNewController& advertisedPass() { return MissionPassNewController::getInstance(); }
bool isPassLevelReached() { return advertisedPass().isLevelAvailable(); }
void showPassFromLobby() { advertisedPass().showMainDialog(Value::map({{"from", "lobby"}})); }

/// The Chinese and Japanese titles are painted larger.
std::vector<LobbyCardSprite> passDisplayImages() {
    // The scale goes by the language whose art is available and not by the one the player chose,
    // so it fits the picture that is loaded. German art keeps scale 1, Japanese art gets 0.55.
    const std::string art = LanguageController::getInstance().getResAvailableLanguageKey("mission_pass_display");
    const float titleScale = art == LANGUAGE::ENGLISH || art == LANGUAGE::GERMAN ? 1 : 0.55f;
    const std::string folder = "activities/mission_pass_display/textures/nopack/";
    // The title's zOrder of 10 keeps it above the label picture.
    return {{.path = folder + "lbl_01.png", .pos = Vec2{0, 195}},
            {.path = folder + "title.png", .pos = Vec2{0, 130}, .scale = titleScale, .zOrder = 10}};
}

}

ActivityRuleTable rulesOfMissionPass() {
    return {
        {"mission_pass_display",
         {.enable_func = isPassLevelReached, .showSpriteFunc = passDisplayImages, .touchFunc = showPassFromLobby}},
        {"mission_pass_final_day", {.enable_func = isPassLevelReached, .touchFunc = showPassFromLobby}},
        {"mission_pass_new_user_discount", {.enable_func = [] { return advertisedPass().isBuyPassNewUser(); }}},
        {"mission_pass_discount", {.enable_func = [] { return advertisedPass().isBuyPassDiscountEnable(); }}},
    };
}

}
