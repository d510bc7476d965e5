/*
 * Calls showActions at once, but shows window and mask and calls `opened` only after the delay.
 */
#include "src/UI/DialogSteps.h"

#include "engine/scene/Action.h"
#include "src/UI/Dialog.h"
#include "src/UI/DialogMotion.h"

namespace ravo {

void popDialogIn(Dialog& dialog, double delay, std::function<void()> opened) {
    dialog.showActions();
    const auto open = [&dialog, opened = std::move(opened)] {
        // A dialog that was closed during the delay must not pop up again.
        if (dialog.isHiding()) return;
        dialog.setVisible(true);
        popWin_4(dialog.root(), {.duration = 0.36f});
        dialog.showMask(dialog.isPortrait, 0.2);
        if (opened) opened();
    };
    dialog.run(action::sequence(action::wait(static_cast<float>(delay)), action::call(open)));
}

}
