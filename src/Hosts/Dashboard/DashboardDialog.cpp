/*
 * Frames one tab and passes the dashboard's life on to it. loadControls() listens for the closing
 * events and builds the tab from dashboardMissions(); show() waits out the delay before showTab()
 * brings the tab up. However the dialog closes, onClosing() takes the tab down before the base
 * class goes on. _tab may be empty throughout, so the methods that use it check it first.
 */
#include "src/Hosts/Dashboard/DashboardDialog.h"

#include "engine/scene/Action.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Dashboard/DashboardMissions.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/ReplyFields.h"
#include "src/UI/Adapt.h"

namespace ravo {

DashboardDialog::DashboardDialog(const Value& options) : CreatorNode("dashboard_v2/ui/dashboard"), _options(options) {
    zorderCount = DIALOG_ORDER::FRAME;
}

void DashboardDialog::loadControls() {
    EventCenter& events = EventCenter::getInstance();
    // With its only tab the dashboard itself closes.
    events.registerObjectEvent(
        EVENTNAMES::MISSION_PASS::HIDE_MISSION, [this] { hide(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::MISSION_PASS::HIDE_DIALOG, [this] { hide(); }, this);
    events.registerObjectEvent(
        EVENTNAMES::MISSIONPASS::MP_SETDASHBOARD_TOUCH_ENABLE,
        [this](const Value& data) { _touchEnabled = data.has("is_touch"); }, this);
    // Read once from the layout, so that place() adds its offset to the same point each time and
    // repeated window changes don't add up.
    _closePosition = at("root.btn_close").position();
    buildTab();
}

/// The close button keeps to the corner of a window that is longer than the layout.
void DashboardDialog::place() {
    CreatorNode::place();
    adaptBackground(&at("root.ground"));
    // The button moves by half the spare room: 280 spare in width shifts it 140 to the right.
    const Size spare = spareRoom(isPortrait ? Size{720, 1280} : Size{1280, 720});
    at("root.btn_close").setPosition(_closePosition + Vec2{spare.width, spare.height} * 0.5f);
}

void DashboardDialog::buildTab() {
    Own<DashboardTab> tab = dashboardMissions().makeTab({.parentDialog = this,
                                                         .isPortrait = isPortrait,
                                                         .index = smallNumber(_options["index"]),
                                                         .from_fm_c = _options["from_fm_c"]});
    // The default missions make no tab; the frame then opens empty and _tab stays unset.
    if (tab) _tab = at("root.page").addChild(std::move(tab));
}

void DashboardDialog::show(double delay) {
    DashboardNewController::getInstance().clearThemePopList();
    dashboardMissions().hideLobbyMissionTip();
    CreatorNode::show(delay);
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call([this] { showTab(); })));
}

// Runs after the opening delay and again when an open dashboard is asked for, so the tab's show()
// must bear repeated calls. The dialog may have begun to hide during the delay, hence the check.
void DashboardDialog::showTab() {
    auto* tab = static_cast<DashboardTab*>(_tab.get());
    if (!tab || isHiding()) return;
    tab->show();
    tab->onShow();
}

void DashboardDialog::closeTab() {
    // Emptying _tab first makes a second call do nothing, and a showTab() during the closing finds
    // no tab.
    auto* tab = static_cast<DashboardTab*>(std::exchange(_tab, {}).get());
    if (!tab) return;
    tab->onHide();
    tab->hide();
}

void DashboardDialog::onClose() {
    // The touch lock holds back this way out alone; the HIDE events call hide() directly.
    if (_touchEnabled) hide();
}

void DashboardDialog::onClosing() {
    closeTab();
    CreatorNode::onClosing();
}

}
