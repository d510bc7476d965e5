#pragma once
#include "engine/base/Geometry.h"

namespace ravo {

class App;

/// Hands on what the player did to the window: mouse, wheel, keys, size, closing.
void pumpWindowEvents(App& app);
void resizeWindow(void* window, Size pixels);

}
