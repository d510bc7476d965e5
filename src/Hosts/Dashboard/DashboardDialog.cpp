#include "src/Hosts/Dashboard/DashboardDialog.h"

#include "engine/scene/Action.h"
#include "src/Event/EventCenter.h"
#include "src/Event/EventNames.h"
#include "src/Hosts/Dashboard/DashboardNewController.h"
#include "src/Model/ReplyFields.h"
#include "src/Systems/Razodod/RazododUzederezuController.h"
#include "src/Systems/Razodod/RazododViews.h"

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
    _closePosition = at("root.btn_close").position();
    buildTab();
}

/// The close button keeps to the corner of a window that is longer than the layout.
void DashboardDialog::place() {
    CreatorNode::place();
    const Vec2 extra = isPortrait ? Vec2{0, razodod().getChangeHeightInPortait()} : Vec2{razodod().getChangeWidth(), 0};
    at("root.btn_close").setPosition(_closePosition + extra * 0.5f);
}

void DashboardDialog::buildTab() {
    Own<BCMainView> tab = makeBCMainDialog({.parentDialog = this,
                                            .isPortrait = isPortrait,
                                            .index = smallNumber(_options["index"]),
                                            .from_fm_c = _options["from_fm_c"]});
    razodod().setUI(tab.get());
    _tab = at("root.page").addChild(std::move(tab));
}

void DashboardDialog::show(double delay) {
    DashboardNewController::getInstance().clearThemePopList();
    razodod().hideLobbyMissionTip();
    CreatorNode::show(delay);
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call([this] { showTab(); })));
}

void DashboardDialog::showTab() {
    auto* tab = static_cast<DashboardTab*>(_tab.get());
    if (!tab || isHiding()) return;
    tab->show();
    tab->onShow();
}

void DashboardDialog::closeTab() {
    auto* tab = static_cast<DashboardTab*>(std::exchange(_tab, {}).get());
    if (!tab) return;
    razodod().setUI(nullptr);
    tab->onHide();
    tab->hide();
}

void DashboardDialog::onClose() {
    if (_touchEnabled) hide();
}

void DashboardDialog::hide() {
    closeTab();
    CreatorNode::hide();
}

}
