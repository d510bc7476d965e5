/*
 * Puts up a retry dialog when the connection is lost and takes it down when a socket event shows
 * it is back. Without a running scene, show() tries again every half second. onStateChange()
 * cancels that wait too, so a dialog can't turn up after the line has recovered.
 */
#include "src/Network/ConnectLost.h"

#include "engine/scene/Button.h"
#include "src/Common/GameScene.h"
#include "src/Common/PlayerHook.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Network/Socket.h"
#include "src/UI/PopupController.h"

namespace ravo {

void ConnectLostDialog::loadControls() {
    TipDialog::loadControls();
    addTouchEvent(node().item("root.btn_1"), [this] { retry(); });
}

void ConnectLostDialog::retry() {
    if (auto* button = node().item<Button>("root.btn_1")) button->setEnabled(false);
    playerHook().isKickOff = false;  // he wants to play here, whatever device he used meanwhile
    potp().reconnect();
    // The attempt tells nobody when it fails: the button comes back by itself.
    timers().addCallFunc(
        "retry", 3, [this] { resetDialog(); }, this);
}

void ConnectLostDialog::resetDialog() {
    if (auto* button = node().item<Button>("root.btn_1")) button->setEnabled(true);
}

void ConnectLost::show() {
    if (_dialog) return _dialog->resetDialog();
    if (scene())
        _dialog = openDialog(makeCreatorNode<ConnectLostDialog>());
    else
        timers().addCallFunc(
            "show", 0.5, [this] { show(); }, this);
}

void ConnectLost::onStateChange(MessageType kind) {
    if (kind != MessageType::socket_open && kind != MessageType::socket_message) return;
    // After a kick-off the dialog stays, even if the socket opens or messages still arrive.
    // retry() clears the flag, so the next such event can hide it.
    if (playerHook().isKickOff) return;
    timers().unscheduleFunc("show", this);
    if (!_dialog) return;
    _dialog->hide();
    clearDialog();
}

}
