/*
 * Keeps one flag per coat pixel, row by row from the bottom, and a running count of those gone
 * inside the window. Progress is thus a division, not a scan.
 */
#include "src/RavoPlugins/ScratchMap.h"

#include <algorithm>
#include <cmath>

namespace ravo {

ScratchMap::ScratchMap(Size coat, Rect window)
    : _width(static_cast<int>(coat.width)), _height(static_cast<int>(coat.height)) {
    const auto inside = [](float place, int end) { return static_cast<int>(std::clamp(place, 0.f, float(end))); };
    _left = inside(window.x, _width);
    _right = inside(window.right(), _width);
    _bottom = inside(window.y, _height);
    _top = inside(window.top(), _height);
    _gone.resize(static_cast<size_t>(_width) * _height);
}

int ScratchMap::rub(Vec2 at, float radius, Shape shape) {
    const int x = static_cast<int>(std::floor(at.x)), y = static_cast<int>(std::floor(at.y));
    const int reach = static_cast<int>(radius);
    const int before = _count;
    // Clipping rows and columns to the coat keeps the index inside _gone.
    for (int row = std::max(y - reach, 0); row <= std::min(y + reach, _height - 1); ++row) {
        const float away = static_cast<float>(row - y);
        // With radius 30, a row 18 away gives sqrt(900 - 324) = 24 pixels to either side. reach is
        // rounded down, so the root never gets a negative number.
        const int half = shape == Shape::Square ? reach : static_cast<int>(std::sqrt(radius * radius - away * away));
        for (int column = std::max(x - half, 0); column <= std::min(x + half, _width - 1); ++column) {
            const size_t pixel = static_cast<size_t>(row) * _width + column;
            // Must come before the flag is set, or no pixel would ever count.
            _count += !_gone[pixel] && isInWindow(column, row);
            _gone[pixel] = true;
        }
    }
    return _count - before;
}

float ScratchMap::fractionGone() const {
    const int area = (_right - _left) * (_top - _bottom);
    // An empty window reports 0 instead of dividing by zero.
    return area > 0 ? static_cast<float>(_count) / area : 0;
}

}
