/*
 * Gives a view its motion and sound from the show, hide and remove callbacks, acting on the
 * component's target. The dialog and volume parts do nothing to a target of another class. The
 * music's earlier share waits in _oldVolume from the show until the hide or the removal takes it
 * out. Node groups have to be appended before the pop-in, which runs through the list as it stands
 * then.
 */
#include "src/Systems/ChallengePage/DialogComponents.h"

#include "src/Common/AudioControl.h"
#include "src/Common/SettingControl.h"
#include "src/Include/Screen.h"
#include "src/Systems/AnimationCommon/AnimationCommon.h"
#include "src/UI/Dialog.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/ScreenControl.h"

#include <cmath>

namespace ravo {

namespace {

constexpr int kVolumeRamp = 0x70C;  // an action's tag

/// As a part of the player's own volume, which is what volumeGroupAudio takes.
float currentMusicShare() {
    // With the player's volume at 0.8 and the group at 0.4 the share is 0.5. A player's volume of
    // zero gives 0 instead of a division by zero.
    const float own = SettingControl::getInstance().getMusicVolume();
    return own > 0 ? AudioControl::getInstance().getVolume().value_or(0) / own : 0;
}

}

void ComponentDialogShowHide::onShow(double delay) {
    auto* dialog = dynamic_cast<Dialog*>(getTargetCom());
    if (!dialog) return;
    dialog->place();
    dialog->node().setScale(SHRINKSCALE_H());
    dialog->showActions();
    dialog->node().setVisible(false);
    const auto open = [dialog, rate = _delayRate] {
        // A dialog that was closed during the wait must not come back into view.
        if (dialog->isHiding()) return;
        dialog->node().setVisible(true);
        popWin_4(dialog->root(), {.duration = 0.36f * rate});
        dialog->showMask(ScreenControl::getInstance().isPortrait, 0.2 * rate);
    };
    dialog->run(action::sequence(action::wait(static_cast<float>(delay)), action::call(open)));
}

void ComponentDialogShowHide::onHide() {
    auto* dialog = dynamic_cast<Dialog*>(getTargetCom());
    if (!dialog) return;
    dialog->hideMask(0.41 * _delayRate);
    closeDialog(dialog, popExitWin);
}

void ComponentPopVolumeShowAndHide::onShow(double /*delay*/) {
    _oldVolume = currentMusicShare();
    ramp(0.4f, *_oldVolume * 0.2f);
}

// Emptying _oldVolume here leaves onRemove nothing to restore; with no share stored the music
// rises to 1.
void ComponentPopVolumeShowAndHide::onHide() { ramp(0.3f, std::exchange(_oldVolume, {}).value_or(1)); }

/// A view may go with its scene, unclosed.
void ComponentPopVolumeShowAndHide::onRemove() {
    if (_oldVolume) AudioControl::getInstance().volumeGroupAudio(*std::exchange(_oldVolume, {}));
}

void ComponentPopVolumeShowAndHide::ramp(float seconds, float target) const {
    auto* owner = dynamic_cast<Node*>(getTargetCom());
    if (!owner) return;
    // The ramp starts from the share of this moment, so a view hidden in the middle of its fade
    // goes on without a jump.
    const auto step = [from = currentMusicShare(), target](Node&, float done) {
        AudioControl::getInstance().volumeGroupAudio(std::lerp(from, target, done));
    };
    owner->run(action::tween(seconds, step), kVolumeRamp);
}

void ComponentDialogEnterAnim::appendEnterAnimNodeToList(std::vector<NodeHandle> nodes, float delay) {
    if (!nodes.empty()) _groups.push_back({std::move(nodes), delay});
}

void ComponentDialogEnterAnim::popIn(float delay) const {
    for (const Group& group : _groups) {
        // The delays add up: from 0.5, groups with 0 and 0.2 pop at 0.5 and 0.7.
        delay += group.delay;
        for (const NodeHandle& node : group.nodes) {
            if (!node) continue;
            // The scale has to be read before the next line sets it to 0, or the pop would have no
            // size to grow to.
            node->run(action::sequence(action::wait(delay), anim::createAnimPop(node->scale().x)));
            node->setScale(0);
        }
    }
}

}
