/*
 * Opens the dashboard, or tells the player which level unlocks it, and queues the tips that hang
 * on the slot's dashboard button. That button registers itself through setThemeEntry(), which has
 * to come before addThemePopList(): without an entry, adding and clearing do nothing. The tips
 * themselves wait in the sidebar's queue, while _themeEntry and _themeId tell where they belong.
 */
#include "src/Hosts/Dashboard/DashboardNewController.h"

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
    // Below the level nothing opens; the note carries the level that is needed.
    if (!dashboardMissions().isAvailable())
        return CommonPopController::getInstance().showNote(
            {"LOBBY.feature_locked", {dashboardMissions().getUnlockLevel()}});
    // Set before either way of showing the tab. Any other `msg` passes false, so an earlier jump
    // doesn't linger.
    dashboardMissions().setNeedJumpToSpecifiedMission(options["msg"] == "lobby_mission_tip");
    // An open dashboard is not popped up a second time; its tab is shown again.
    if (auto* open = dynamic_cast<DashboardDialog*>(popups().getDialog("dashboard"))) return open->showTab();
    popups().popupDialogDirectly("dashboard", options);
}

// A target of 0 never counts as done: 3 of 3 is collected, 0 of 0 is not.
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
    // Must come before the entry changes, since it clears the tips of the entry that _themeEntry
    // still points to.
    clearThemePopList();
    _themeEntry = &entry;
    _themeId = themeId;
}

Node* DashboardNewController::getThemeDashboardNode() const { return _themeEntry.get(); }
// _themeId keeps its last value when the button goes, so the handle decides whether it still
// counts.
int DashboardNewController::getThemeId() const { return _themeEntry ? _themeId : 0; }

void DashboardNewController::addThemePopList(std::string_view type, ShowTip show) {
    if (!_themeEntry) return;
    // Owns a copy of the type, because the tip may get its turn long after the caller's
    // string_view has ended.
    const auto pop = [type = std::string(type), show = std::move(show)](Once<> done) {
        Node* bubble = show();
        // With no bubble to show, the turn is handed on at once, or the queue would wait for
        // nothing.
        if (!bubble) return done();
        // From here the bubble itself holds the turn under its type, so `done` is given up.
        done.drop();
        sidebar().tips().takeTurn(type, *bubble);
    };
    sidebar().showThemeTipList({.key = std::string(type), .pop_func = pop, .node = _themeEntry, .scrolls = false});
}

void DashboardNewController::deleteThemePopListByTyoe(std::string_view type) { sidebar().tips().removeThemeTips(type); }

void DashboardNewController::clearThemePopList() {
    if (!_themeEntry) return;
    // Takes the tips off the queue first, then removes the mission bubble that may already hang on
    // the button.
    sidebar().tips().removeThemeTipsAt(*_themeEntry);
    if (Node* tip = _themeEntry->childByName("bc_tip_mission")) tip->removeFromParent();
}

}
