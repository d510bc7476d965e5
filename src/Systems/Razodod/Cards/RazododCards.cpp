/*
 * Enters the mission cards' pieces in the program's shared registries and creates their views for
 * callers that know just the base types. loadRazododCards adds two journey steps, the lobby tip's
 * popup and the flame reward. Card and slot tips are returned as owned nodes that the caller has
 * to place, whereas the guide goes straight into the scene.
 */
#include "src/Common/GameScene.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/Journey/FeatureSteps.h"
#include "src/Systems/Razodod/Cards/BC_Guide_Pop.h"
#include "src/Systems/Razodod/Cards/BC_Lobby_Mission_Tip.h"
#include "src/Systems/Razodod/Cards/BC_Mission_Item_Node.h"
#include "src/Systems/Razodod/Cards/BC_Theme_Mission_Tip.h"
#include "src/Systems/Razodod/Cards/BC_Theme_ThemeBet_Node.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

namespace {

/// The journey step "razodod settled N": the player has N flames, and no collect holds the data back.
std::string expectSettledFlames(const StepWords& words) {
    // An empty answer means that the step is fulfilled; other text tells what is wrong. The hold
    // is tested first because the flame count may be out of date until it ends. The count is
    // compared as text, so "razodod settled 30" needs exactly "30".
    if (razodod().getDelayCollectMissionFlag()) return "a collect still holds the data back";
    const std::string flames = Value(razodod().getPlayerLevel().exp).asText();
    return flames == words.back() ? "" : "the player has " + flames + " flames";
}

}

void loadRazododCards() {
    addJourneyStep("razodod settled", expectSettledFlames);
    addJourneyStep("razodod guide", [](const StepWords& words) {  // how many steps of the tutorial he has seen
        razodod().setLocalGuideIndex(static_cast<int>(Value(words.back()).asInt()));
        return std::string();
    });
    const PopupPackage package{DOWNLOAD_TYPE::MISSIONS, std::string(RazododResources::kPackage)};
    popups().mergePopupConfig({{"bc_mission_lobby_tip", {popup<BC_Lobby_Mission_Tip>, package}}});
    addRewardKinds({{.name = "flame_exp", .icon = "razodod_uzederezu_v2/nopack/flame_exp.png", .onRequest = true}});
}

Own<BCMissionCard> makeBCMissionCard(BCMissionHost& dialog, bool isPortrait) {
    return razodod().createObject<BC_Mission_Item_Node>(dialog, isPortrait);
}

BCGuide* showBCGuide(BCMissionHost& dialog, bool isPortrait) {
    // The scene owns the guide. The caller gets a plain pointer, good for as long as the scene
    // keeps the node.
    BC_Guide_Pop* guide = scene()->addChild(std::make_unique<BC_Guide_Pop>(dialog, isPortrait), 1);
    guide->show();
    return guide;
}

Own<Node> makeBCThemeMissionTip(const BCMissionTipData& tip) {
    // The orientation is read once, here; the tip arranges itself by it in its constructor.
    return razodod().createObject<BC_Theme_Mission_Tip>(tip, ScreenControl::getInstance().getIsPortrait());
}

Own<BCBetTip> makeBCThemeBetTip(int themeId) { return razodod().createObject<BC_Theme_ThemeBet_Node>(themeId); }

}
