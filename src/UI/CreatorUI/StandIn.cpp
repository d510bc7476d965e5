/*
 * Paints a small bordered square in memory at the first call and gives the same frame to later
 * callers, so no image file is needed for it.
 */
#include "src/UI/CreatorUI/StandIn.h"

#include "engine/App.h"

namespace ravo {

namespace {
struct StandIn : Single<StandIn> {
    SpriteFramePtr frame;
};
}

SpriteFramePtr standInFrame() {
    // A reference to the shared frame, so the assignment below is what later calls find.
    SpriteFramePtr& frame = StandIn::getInstance().frame;
    if (frame) return frame;
    constexpr int kSide = 12, kBorder = 2;
    std::vector<uint8_t> pixels;
    for (int y = 0; y < kSide; ++y)
        for (int x = 0; x < kSide; ++x) {
            // The distance to the nearest edge decides: x = 1 lies in the border, x = 2 with y = 5
            // inside it. Each pixel adds four bytes, row by row, 576 in all.
            const bool border = std::min({x, y, kSide - 1 - x, kSide - 1 - y}) < kBorder;
            for (const int part : {border ? 255 : 90, border ? 90 : 40, border ? 200 : 110, border ? 255 : 150})
                pixels.push_back(static_cast<uint8_t>(part));
        }
    const auto texture = app().textures().fromPixels(kSide, kSide, pixels.data());
    frame = std::make_shared<SpriteFrame>(SpriteFrame{texture, {0, 0, kSide, kSide}, false, {}, {kSide, kSide}});
    return frame;
}

}
