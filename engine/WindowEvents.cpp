/*
 * Turns SDL's events into calls to the App, its Input and its View, and changes the window when
 * the device is turned. Positions of the mouse go through the view into design units before the
 * input sees them. The window is passed as void*, so callers need no SDL header. windowPlace has
 * to be called before showUpright, since placeWindow can only bring back what was read then.
 */
#include "engine/WindowEvents.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"
#include "engine/scene/Typing.h"

#include <SDL.h>

#include <algorithm>

namespace ravo {

// SDLK_AC_BACK is the back button of a phone and acts like Escape. A key without a case is not
// dropped but becomes Key::Other.
static Key keyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_ESCAPE:
        case SDLK_AC_BACK:
            return Key::Back;
        case SDLK_RETURN:
        case SDLK_KP_ENTER:
            return Key::Enter;
        case SDLK_SPACE:
            return Key::Space;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        default:
            return Key::Other;
    }
}

static void handle(App& app, const SDL_Event& event) {
    Input& input = app.input();
    const auto at = [&](int x, int y) { return app.view().toDesign({static_cast<float>(x), static_cast<float>(y)}); };
    switch (event.type) {
        case SDL_QUIT:
            return app.quit();
        case SDL_TEXTINPUT:
            typeText(event.text.text);
            return;
        case SDL_KEYDOWN:
            // Backspace brings no SDL_TEXTINPUT, so it is passed on as a text of one character.
            // Key down repeats while the key is held, and so does the deleting.
            if (event.key.keysym.sym == SDLK_BACKSPACE) typeText({&kBackspace, 1});
            return;
        case SDL_KEYUP:
            // Other keys count when released, which happens once however long they were held.
            return input.keyReleased(keyOf(event.key.keysym.sym));
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT) input.touchBegan(at(event.button.x, event.button.y));
            return;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT) input.touchEnded(at(event.button.x, event.button.y));
            return;
        case SDL_MOUSEMOTION:
            input.touchMoved(at(event.motion.x, event.motion.y));
            return input.mouseMoved(at(event.motion.x, event.motion.y));
        case SDL_MOUSEWHEEL:
            // The precise values keep the fractions of smooth scrolling that the whole-number
            // fields lose.
            return input.mouseScrolled(input.mouse(), {event.wheel.preciseX, event.wheel.preciseY});
        case SDL_WINDOWEVENT:
            // The release of the button may go to another window, so a touch under way ends here.
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.touchCancelled();
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) app.setBackground(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) app.setBackground(false);
            // This event also comes when the program itself changes the size, as fitView does
            // through the functions below.
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
                app.view().setPixels(event.window.data1, event.window.data2);
            return;
    }
}

void pumpWindowEvents(App& app) {
    // Runs until the queue is empty, so that everything that has arrived counts for this frame.
    for (SDL_Event event; SDL_PollEvent(&event);) handle(app, event);
}

static bool isMaximized(SDL_Window* window) { return SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED; }

/// As large as wanted, or as the screen allows: a phone held upright is higher than most desktops.
void showUpright(void* handle, Size pixels) {
    auto* const window = static_cast<SDL_Window*>(handle);
    // SDL answers with a negative number on failure; the first display is taken then.
    const int display = std::max(0, SDL_GetWindowDisplayIndex(window));
    constexpr int kUsualTitleBar = 40;  // where the window manager does not tell
    int top = 0, left = 0, bottom = 0, right = 0;
    if (SDL_GetWindowBordersSize(window, &top, &left, &bottom, &right) != 0 || top == 0) top = kUsualTitleBar;
    SDL_Rect room{};
    const bool isKnown = SDL_GetDisplayUsableBounds(display, &room) == 0 && room.w > 0 && room.h > 0;
    // SDL sizes and places the inside of a window, so its borders are taken off the usable area.
    room = {room.x + left, room.y + top, room.w - left - right, room.h - top - bottom};
    // For 720 x 1280 in a room of 1920 x 1000 the scale is 1000 / 1280 = 0.78125, which gives 562
    // x 1000. It is never above 1.
    const float scale = isKnown ? std::min({1.0f, float(room.w) / pixels.width, float(room.h) / pixels.height}) : 1;
    const int width = static_cast<int>(pixels.width * scale);
    const int height = static_cast<int>(pixels.height * scale);
    if (isMaximized(window)) SDL_RestoreWindow(window);  // else it keeps its size
    SDL_SetWindowSize(window, width, height);
    if (isKnown) SDL_SetWindowPosition(window, room.x + (room.w - width) / 2, room.y + (room.h - height) / 2);
    SDL_SetWindowResizable(window, SDL_FALSE);  // upright layouts have no room in a wide one
}

WindowPlace windowPlace(void* handle) {
    auto* const window = static_cast<SDL_Window*>(handle);
    WindowPlace place;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    SDL_GetWindowSize(window, &place.width, &place.height);
    place.isMaximized = isMaximized(window);
    return place;
}

void placeWindow(void* handle, const WindowPlace& place) {
    auto* const window = static_cast<SDL_Window*>(handle);
    // Lifts the fixed size set by showUpright before the window is resized and perhaps maximized.
    SDL_SetWindowResizable(window, SDL_TRUE);
    SDL_SetWindowSize(window, place.width, place.height);
    SDL_SetWindowPosition(window, place.x, place.y);
    if (place.isMaximized) SDL_MaximizeWindow(window);
}

void showStartFailure(const char* text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Lumitra Casino", text, nullptr);
}

}
