/*
 * Opening and closing run as parallel action sequences on a node, one for scale and one for
 * opacity, while the functions return at once with a time in seconds. closeDialog() takes a motion
 * such as popExitWin() and uses its answer to time the mask and the removal.
 */
#include "src/Common/DialogMotion.h"

#include "engine/scene/Action.h"
#include "src/UI/Dialog.h"

namespace ravo {

float popWin_4(Node& window, float delay, float duration, float scale, Once<> opened) {
    const float seconds = 1.6f * duration;
    window.setVisible(true);
    window.setScale(0.1f);
    window.setOpacity(0);
    window.run(action::sequence(action::wait(delay), action::scaleTo(seconds, scale).eased(ease::backOut()),
                                action::call([opened = std::move(opened)] { opened(); })));
    window.run(action::sequence(action::wait(delay), action::fadeIn(seconds / 2)));
    // Fixed, whatever delay and duration are: with the defaults `opened` runs later, at 0.01 + 1.6
    // * 0.3 = 0.49 seconds.
    return 0.4f;
}

float popExitWin(Node& window) {
    const float delay = 0.01f;
    window.run(action::sequence(action::wait(delay), action::scaleTo(0.1f, 1.1f), action::scaleTo(0.3f, 0.0f)));
    window.run(action::sequence(action::wait(delay), action::fadeOut(0.3f)));
    return delay + 0.4f;
}

float closeDialog(Dialog& dialog, float (*motion)(Node& window), Once<> closed) {
    // A second call while closing answers 0 and drops its `closed`.
    if (dialog.isHiding()) return 0;
    dialog.setMark("isHiding", true);
    const float delay = dialog.root() ? motion(*dialog.root()) : 0;
    dialog.hideMask(delay);
    dialog.run(action::sequence(action::wait(delay), action::removeSelf(),
                                action::call([closed = std::move(closed)] { closed(); })));
    return delay;
}

}
