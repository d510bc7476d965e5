#pragma once
// Opening without the usual sound, for the show() of a dialog that has its own, or none.

#include <functional>

namespace ravo {

class Dialog;

/// Pops the dialog in over its mask after `delay` seconds, then calls `opened`.
void popDialogIn(Dialog& dialog, double delay, std::function<void()> opened = {});

}
