#include "engine/WindowEvents.h"

#include "engine/App.h"
#include "engine/render/View.h"
#include "engine/scene/Input.h"

#include <SDL.h>

#include <algorithm>

namespace ravo {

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
        case SDL_KEYUP:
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
            return input.mouseScrolled(input.mouse(), {event.wheel.preciseX, event.wheel.preciseY});
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.touchCancelled();
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) app.setBackground(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) app.setBackground(false);
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
                app.view().setPixels(event.window.data1, event.window.data2);
            return;
    }
}

void pumpWindowEvents(App& app) {
    for (SDL_Event event; SDL_PollEvent(&event);) handle(app, event);
}

/// As large as wanted, or as the screen allows: a phone held upright is higher than most desktops.
void resizeWindow(void* handle, Size pixels) {
    auto* const window = static_cast<SDL_Window*>(handle);
    const int display = std::max(0, SDL_GetWindowDisplayIndex(window));
    SDL_Rect screen{};
    float scale = 1;
    if (SDL_GetDisplayUsableBounds(display, &screen) == 0 && screen.w > 0 && screen.h > 0)
        scale = std::min({1.0f, float(screen.w) / pixels.width, float(screen.h) / pixels.height});
    SDL_SetWindowSize(window, static_cast<int>(pixels.width * scale), static_cast<int>(pixels.height * scale));
    const int centred = SDL_WINDOWPOS_CENTERED_DISPLAY(display);
    SDL_SetWindowPosition(window, centred, centred);
}

}
