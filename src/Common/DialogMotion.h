#pragma once
// How dialogs open and close. Each function answers the seconds after which callers go on.

#include "engine/base/Once.h"

namespace ravo {

class Dialog;
class Node;

/// Grows out of its place, a little beyond its scale and back, while it fades in.
float popWin_4(Node& window, float delay = 0.01f, float duration = 0.3f, float scale = 1, Once<> opened = {});

/// Swells a little and shrinks away while it fades out.
float popExitWin(Node& window);

/// Closes a dialog once: the motion on its root, the mask fades, then it is removed and `closed` runs.
float closeDialog(Dialog& dialog, float (*motion)(Node& window), Once<> closed = {});

}
