#pragma once
#include "engine/base/Geometry.h"

namespace ravo {

class App;

/// Hands on what the player did to the window: mouse, wheel, keys, size, closing.
void pumpWindowEvents(App& app);
void resizeWindow(void* window, Size pixels);  ///< and moves it to the middle of the screen
struct WindowPlace {
    int x = 0, y = 0, width = 0, height = 0;
    bool isMaximized = false;
};
WindowPlace windowPlace(void* window);
void placeWindow(void* window, const WindowPlace& place);
/// A message box that needs no running App. Without a display it does nothing.
void showStartFailure(const char* text);

}
