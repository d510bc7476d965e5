/*
 * Decides when the challenge's tips appear and keeps the bet tip in step with the player's bet.
 * load ties the object to the slot events, to the controller's "bc_data_changed" and to the
 * lobby's enter handlers. Entering a slot notes the missions that are already complete, a finished
 * spin announces those not yet noted, and a data change forgets those no longer complete.
 */
#include "src/Systems/Razodod/RazododTips.h"

#include "src/Common/GameScene.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/Systems/Razodod/RazododViews.h"
#include "src/UI/PopupController.h"

#include <algorithm>

namespace ravo {

void RazododTips::load() {
    systems().listenToSlots<RazododTips>();
    razodod().listenEvent("bc_data_changed", "tips", [this] { onDataChanged(); });
    LobbyThemeControl::getInstance().addEnterHandler(
        "bc_mission_lobby_tip",
        [](const Value&, Once<> next) {
            // canPlay is asked when the handler runs, not when the tip is queued. next is called
            // in both cases, so a player who cannot play does not hold up the handlers behind this
            // one.
            if (razodod().canPlay()) popups().addDialogToPopupTail("bc_mission_lobby_tip");
            next();
        },
        EnterOrder::Hints);
}

void RazododTips::queueLobbyTip() { LobbyThemeControl::getInstance().addEnterHandleData("bc_mission_lobby_tip"); }

int RazododTips::currentTheme() const { return DashboardNewController::getInstance().getThemeId(); }

void RazododTips::actionOnEnterTheme(int) {
    _announced = razodod().getEnableCollectMissionIndex();
    _minBet = minBetOfTheme();
    // Until a bet has been reported _bet is 0, and the tip waits for updateBet.
    if (BCBetTip* tip = betTip(); tip && _bet > 0) tip->updateBet(_bet);
}

void RazododTips::updateBet(double bet, double) {
    // The bet is stored even while there is no tip, because actionOnEnterTheme passes it on later.
    // An unchanged bet stops here.
    if (std::exchange(_bet, bet) == bet) return;
    if (auto* tip = static_cast<BCBetTip*>(_betTip.get())) tip->updateBet(bet);
}

void RazododTips::actionOnFinishSpin(int, const Value&) {
    for (const int index : razodod().getEnableCollectMissionIndex()) {
        if (std::ranges::count(_announced, index)) continue;
        // Noted before it is shown, so the next spin does not queue the same mission again.
        _announced.push_back(index);
        showMission(index);
    }
}

void RazododTips::onDataChanged() {
    const std::vector<int> complete = razodod().getEnableCollectMissionIndex();
    // If mission 3 is collected and a new one takes its slot, index 3 leaves the list and the new
    // mission can be announced in turn.
    std::erase_if(_announced, [&](int index) { return !std::ranges::count(complete, index); });
    const double before = std::exchange(_minBet, minBetOfTheme());
    if (auto* tip = static_cast<BCBetTip*>(_betTip.get()); tip && _minBet != before) tip->updateMission();
}

double RazododTips::minBetOfTheme() const {
    const BCMissionState* mission = razodod().getMissionDataByThemeId(currentTheme());
    // 0 stands for no minimum: the slot has no mission, or its mission is complete.
    return mission && !mission->isComplete() ? mission->min_bet : 0;
}

BCBetTip* RazododTips::betTip() {
    Node* anchor = DashboardNewController::getInstance().getThemeDashboardNode();
    // One tip is made and reused while its node lives. If none could be made, the handle stays
    // empty and the next call tries again.
    if (!_betTip && anchor && razodod().canPlay())
        if (Own<BCBetTip> tip = makeBCThemeBetTip(currentTheme())) _betTip = anchor->addChild(std::move(tip), 1);
    return static_cast<BCBetTip*>(_betTip.get());
}

void RazododTips::showMissionOfTheme() {
    if (const int index = razodod().getCurThemeIndex()) showMission(index);
}

void RazododTips::showMission(int index) {
    if (!razodod().canPlay()) return;
    // The index must belong to an existing mission; the callers take it from the complete missions
    // or from getCurThemeIndex after testing for 0.
    const bool wasComplete = razodod().getMissionState(index)->isComplete();
    DashboardNewController::getInstance().addThemePopList("bc_tip_mission", [this, index, wasComplete]() -> Node* {
        // The mission may have been collected while the tip waited for its turn.
        const BCMissionState* mission = razodod().getMissionState(index);
        if (!mission || (wasComplete && !mission->isComplete()) || razodod().isCollectingMission(index)) return nullptr;
        Own<Node> tip = makeBCThemeMissionTip({mission->isComplete() ? 2 : 3, index, *mission, currentTheme()});
        if (!tip) return nullptr;
        tip->setName("bc_tip_mission");
        return DashboardNewController::getInstance().getThemeDashboardNode()->addChild(std::move(tip), 1);
    });
}

}
