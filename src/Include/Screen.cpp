/*
 * Derives sizes and scales from the current view on each call, so nothing here needs updating
 * after a resize.
 */
#include "src/Include/Screen.h"

#include "engine/App.h"
#include "engine/render/View.h"

#include <algorithm>

namespace ravo {

namespace {
Size frame() { return app().view().landscapeSize(); }
// A frame 960 wide gives 0.75, 1440 gives 1.125, and 1600 is held at 1.2. The scale and the rate
// below split this value at 1.
float headerWidth() { return std::min(frame().width / DESIGN_WIDTH, 1.2f); }
Size device() {
    const Size held = app().view().pixels();
    // Swaps the sides in portrait: 1080 x 1920 becomes 1920 x 1080.
    return app().view().portrait() ? Size{held.height, held.width} : held;
}
}

float SCREEN_WIDTH() { return device().width; }
float SCREEN_HEIGHT() { return device().height; }
float FRAME_WIDTH() { return frame().width; }
float FRAME_HEIGHT() { return frame().height; }
float SHRINKSCALE_H() { return std::min(frame().width / 1280, frame().height / 720); }
float SHRINKSCALE_V() { return std::min(frame().height / 1280, frame().width / 720); }
float HEADER_FOOTER_SCALE_H() { return std::min(headerWidth(), 1.0f); }
float HEADER_FOOTER_RATE_H() { return std::max(headerWidth(), 1.0f); }
float SCREENSCALE_H() { return device().height / 720; }
float SCREENSCALE_V() { return device().height / 720; }

}
