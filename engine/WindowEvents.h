#pragma once
#include "engine/base/Geometry.h"

namespace ravo {

class App;

/// Hands on what the player did to the window: mouse, wheel, keys, size, closing.
void pumpWindowEvents(App& app);
void resizeWindow(void* window, Size pixels);  ///< and moves it to the middle of the screen
Rect windowPlace(void* window);
void placeWindow(void* window, const Rect& place);
bool isMaximized(void* window);  ///< then it keeps its size whatever it is given
void setMaximized(void* window, bool maximized);
/// A message box that needs no running App. Without a display it does nothing.
void showStartFailure(const char* text);

}
