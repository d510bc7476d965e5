#include "src/Hosts/Dashboard/DashboardNewController.h"

#include "src/Common/TimerCallFunc.h"
#include "src/Hosts/ActivityTheme/ActivityThemeController.h"
#include "src/Hosts/Dashboard/DashboardDialog.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Store/ChipsUseDialog.h"
#include "src/UI/CommonPopController.h"
#include "src/UI/PopupController.h"

namespace ravo {

void DashboardNewController::reset() {
    clearThemePopList();
    dashboardMissions().reset();
}

void DashboardNewController::showDashboardDialog(const Value& options) { showRazododUzederezu(options); }

void DashboardNewController::showRazododUzederezu(const Value& options) {
    if (!dashboardMissions().isAvailable())
        return CommonPopController::getInstance().showNote(
            {"LOBBY.feature_locked", {dashboardMissions().getUnlockLevel()}});
    dashboardMissions().setNeedJumpToSpecifiedMission(options["msg"] == "lobby_mission_tip");
    if (auto* open = dynamic_cast<DashboardDialog*>(popups().getDialog("dashboard"))) return open->showTab();
    popups().popupDialogDirectly("dashboard", options);
}

bool DashboardNewController::isDashChallengeCollected() const { return dashboardMissions().getDayChallenge().isDone(); }

std::string_view DashboardNewController::getMissionShowKey() const {
    return popups().getDialog("dashboard") ? DashboardDialog::showKey : std::string_view();
}

void DashboardNewController::showChipsSureDialog(double chips_count, std::function<void()> playFunc, Once<> callback) {
    const PopupData price(Value::map({{"chips_count", chips_count}}));
    popups().popupDialogDirectly("chips_use", price.with(ChipsUseCalls{.playFunc = std::move(playFunc)}),
                                 std::move(callback));
}

// ---- In a slot ----

void DashboardNewController::setThemeEntry(Node& entry, int themeId) {
    clearThemePopList();
    _themeEntry = &entry;
    _themeId = themeId;
}

Node* DashboardNewController::getThemeDashboardNode() const { return _themeEntry.get(); }
int DashboardNewController::getThemeId() const { return _themeEntry ? _themeId : 0; }

void DashboardNewController::addThemePopList(std::string_view type, ShowTip show) {
    _themeTips.push_back({std::string(type), std::move(show)});
    showNextThemeTip();
}

void DashboardNewController::deleteThemePopListByTyoe(std::string_view type) {
    std::erase_if(_themeTips, [&](const ThemeTip& tip) { return tip.type == type; });
    if (_shownType == type) endShownTip();
}

void DashboardNewController::clearThemePopList() {
    _themeTips.clear();
    if (_shownTip && _shownType == "bc_tip_mission") _shownTip->removeFromParent();
    endShownTip();
}

void DashboardNewController::endShownTip() {
    if (std::exchange(_shownTip, {}).wasSet()) sidebar().tips().showNextThemeTip(_shownType);
}

void DashboardNewController::showNextThemeTip() {
    if (!_themeEntry) _themeTips.clear();
    ThemeTipQueue& turns = sidebar().tips();
    while (!_themeTips.empty() && sidebar().hasEntered() && turns.isIdle() && getMissionShowKey().empty()) {
        const ThemeTip next = std::move(_themeTips.front());
        _themeTips.pop_front();
        _shownType = next.type;
        _shownTip = next.show();
        if (_shownTip) turns.takeTurn(next.type, *_shownTip);
    }
    if (!_themeTips.empty())
        timers().addCallFunc(
            "dashboard_tips", 0.2, [this] { showNextThemeTip(); }, this);
}

}
