#pragma once
#include "engine/base/Geometry.h"

namespace ravo {

class App;

/// Hands on what the player did to the window: mouse, wheel, keys, size, closing.
void pumpWindowEvents(App& app);

struct WindowPlace {
    int x = 0, y = 0, width = 0, height = 0;
    bool isMaximized = false;
};
WindowPlace windowPlace(void* window);
void placeWindow(void* window, const WindowPlace& place);
/// In the middle of the screen, in a size that the player can't change, until it is placed again.
void showUpright(void* window, Size pixels);

/// A message box that needs no running App. Without a display it does nothing.
void showStartFailure(const char* text);

}
