/*
 * Gives the feature's dialogs their common life: opening after a delay, closing on events of the
 * controller's bus, and sharing orientation and music through the hand-over. A counted dialog
 * joins the hand-over in show() and leaves it in handBack(), which both ways of ending reach.
 */
#include "src/Systems/AroundTheWorld/AtwDialog.h"
#include "src/Common/AudioControl.h"

#include "engine/scene/Action.h"
#include "src/Common/GameScene.h"
#include "src/Systems/AroundTheWorld/AroundTheWorldController.h"
#include "src/Systems/AroundTheWorld/AtwOpeners.h"
#include "src/Systems/AroundTheWorld/SeasonResources.h"
#include "src/UI/DialogMotion.h"
#include "src/UI/ScreenControl.h"

namespace ravo {

AtwDialog::AtwDialog(std::string_view layout, AtwFrame frame)
    : CreatorNode(atwRes().getRoundUIPath(layout)), _frame(frame) {
    if (frame.closesOnSeasonChange) listenEvent("season_change", [this] { onSeasonChange(); });
    if (!frame.closesOnWildBagQuit) return;
    listenEvent("hide_wild_bag_dialog_instant", [this] {
        atw().resetWildBagInfo();
        onWildBagQuit();
    });
}

void AtwDialog::listenEvent(std::string_view name, EventCall call) { atw().listenEvent(name, this, std::move(call)); }

void AtwDialog::show(double delay) {
    // Before the delay, so that the dialog counts as open while it is still waiting to appear.
    if (_frame.counted) takeOver();
    showActions();
    run(action::sequence(action::wait(static_cast<float>(delay)), action::call([this] {
                             // The dialog may have been closed during the delay; it must not
                             // appear or play its sound then.
                             if (isHiding()) return;
                             setVisible(true);
                             if (!_frame.sound.empty()) atwRes().playMusic(_frame.sound);
                             playOpening();
                             onShown();
                         })));
}

void AtwDialog::playOpening() {
    popWin_4(root(), {.duration = 0.36f});
    showMask2(ScreenControl::getInstance().isPortrait, 0.2);
}

void AtwDialog::onClose() {
    atwRes().playMusic("click");
    hide();
}

void AtwDialog::onClosing() {
    atw().cancelEvent(this);
    handBack();
}

// A dialog that dies with its scene may never have reached onClosing(), so the hand-over is given
// back here as well.
void AtwDialog::cleanedUp() {
    handBack();
    CreatorNode::cleanedUp();
}

void AtwDialog::takeOver() {
    _handOver = &atwOpeners().handOver();
    _handOver->backupPortrait();
    windowChanged();
    if (_frame.playsMusic && _handOver->backupBgm()) {
        run(action::sequence(action::wait(0.5f), action::call([this] {
                                 // The dialog may have given the hand-over back within the half
                                 // second.
                                 if (_handOver) _handOver->playBgm();
                             })));
    }
    _handOver->addDialogCount();
}

void AtwDialog::lowerMusic(float volume) {
    _loweredMusic = true;
    AudioControl::getInstance().volumeGroupAudio(volume);
}

// Both exchanges clear what they read, so a second call does nothing and the dialog count drops
// once. The volume is restored only while there is a scene.
void AtwDialog::handBack() {
    if (std::exchange(_loweredMusic, false) && scene()) AudioControl::getInstance().volumeGroupAudio(1);
    if (const auto handOver = std::exchange(_handOver, {})) handOver->reduceDialogCount();
}

}
