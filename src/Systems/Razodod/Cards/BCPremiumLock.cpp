/*
 * Switches a card between its plain band and the locked look, which is two other bands and an
 * overlay with a lock. setLocked puts either look in place at once and builds the overlay the
 * first time it locks. open animates from locked to plain on the same nodes, and does nothing if
 * no overlay was built.
 */
#include "src/Systems/Razodod/Cards/BCPremiumLock.h"

#include "engine/scene/Button.h"
#include "engine/scene/Skeleton.h"
#include "src/Systems/Razodod/Cards/BCMissionHost.h"
#include "src/Systems/Razodod/Cards/CardControls.h"
#include "src/Systems/Razodod/Cards/MissionParts.h"
#include "src/Systems/Razodod/Cards/ThirdReward.h"
#include "src/UI/Language/LanguageController.h"
#include "src/UI/PopupController.h"

namespace ravo {

namespace {

// Stopping comes first, or a fade still running would change the opacity again. A finished fade
// leaves zero opacity, so showing the node alone would not make it appear.
void showOpaque(Node& node, bool shows) {
    node.stopActions();
    node.setOpacity(255);
    node.setVisible(shows);
}

}

void BCPremiumLock::buildOverlay() {
    Node& overlay = missionParts::addLayout(_layout, "node_31006", _isPortrait);
    _overlay = &overlay;
    overlay.setNoStep(false);
    overlay.setName("node_31006");
    overlay.setPosition(_isPortrait ? Vec2{-103, 64} : Vec2{-110, 33});
    cardControls::onTap(nodeAt<Button>(overlay, "btn_info"), _dialog, [this] { btnInfo(); });
    ctorUIComponent<LanguageLabel>(overlay.item("label"))
        .setIgnoreTTFVersion(LANGUAGE::GERMAN, 1)
        .setOriginMaxWidth(105)
        .setOriginMaxScale(0.5f)
        .setStringConfig({"RAZODOD_UZEDEREZU.mission_prizes"});
}

void BCPremiumLock::btnInfo() const {
    // Taps do nothing while a collect holds the lock, or when the premium mission has no such
    // rewards.
    if (!_dialog.getTouchCollectMissionLock() && have31006Rewards(kBCPremiumIndex))
        popups().popupDialogDirectly("bc_mission_info_popup");
}

void BCPremiumLock::setLocked(bool locked) {
    showOpaque(nodeAt(_layout, "bg_blue.bg2"), !locked);
    showOpaque(nodeAt(_layout, "bg_blue.bg2_2"), locked);
    showOpaque(nodeAt(_layout, "bg_blue.bg2_3"), locked);
    if (locked && !_overlay) buildOverlay();
    if (!_overlay) return;
    showOpaque(*_overlay, locked);
    // Started only if something else was playing, so repeated updates don't restart the loop.
    // After open this brings the lock back from "animation2".
    if (auto& lock = nodeAt<Skeleton>(*_overlay, "lock"); lock.animation() != "animation1")
        lock.play("animation1", true);
}

void BCPremiumLock::open() {
    constexpr float kOpening = 1, kFade = 0.5f;
    if (!_overlay) return;
    nodeAt<Skeleton>(*_overlay, "lock").play("animation2");
    for (Node* each : {_overlay.get(), &nodeAt(_layout, "bg_blue.bg2_2"), &nodeAt(_layout, "bg_blue.bg2_3")})
        each->run(action::sequence(action::wait(kOpening), action::fadeOut(kFade), action::hide()));
    Node& plain = nodeAt(_layout, "bg_blue.bg2");
    // Made transparent before it is shown, so it can't flash up. It waits as long as the locked
    // parts do, and the two looks cross-fade for half a second.
    plain.setOpacity(0);
    plain.run(action::sequence(action::wait(kOpening), action::show(), action::fadeIn(kFade)));
}

}
