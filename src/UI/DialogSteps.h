#pragma once
// Opening and closing without the usual sounds, for the show() and hide() of a dialog that has its own, or none.

#include <functional>

namespace ravo {

class Dialog;

/// Pops the dialog in over its mask after `delay` seconds, then calls `opened`.
void popDialogIn(Dialog& dialog, double delay, std::function<void()> opened = {});
/// Runs the opener's callback and closes the dialog. Only the first call counts.
void popDialogOut(Dialog& dialog);

}
