/*
 * Converts between the window's pixels and design units. The pixel size is stored as if held
 * landscape, whichever way it came in; fit() derives the design size from it and must run after
 * each change of size or orientation.
 */
#include "engine/render/View.h"

#include <algorithm>
#include <utility>

namespace ravo {

constexpr float kShortSide = 720;

View::View(int pixelWidth, int pixelHeight) { setPixels(pixelWidth, pixelHeight); }

void View::setPixels(int width, int height) {
    // At least 1, since landscapeSize() and toDesign() divide by these. A portrait window of 1080
    // x 1920 is stored as 1920 x 1080 and becomes 720 x 1280 units.
    _width = std::max(1, _portrait ? height : width);
    _height = std::max(1, _portrait ? width : height);
    fit();
}

void View::setPortrait(bool portrait) {
    _portrait = portrait;
    fit();
}

void View::fit() {
    _size = landscapeSize();
    if (_portrait) std::swap(_size.width, _size.height);
}

Size View::landscapeSize() const {
    return {kShortSide * static_cast<float>(_width) / static_cast<float>(_height), kShortSide};
}

Size View::pixels() const {
    const Size held{static_cast<float>(_width), static_cast<float>(_height)};
    return _portrait ? Size{held.height, held.width} : held;
}

Vec2 View::toDesign(Vec2 pixel) const {
    const Size held = pixels();
    // Pixel y runs down and design y up. In that window, pixel (540, 480) becomes (360, 960).
    return {pixel.x * _size.width / held.width, _size.height - pixel.y * _size.height / held.height};
}

}
