#pragma once
// Which pixels of a scratch card's coat are gone.

#include "engine/base/Geometry.h"

#include <cstdint>
#include <vector>

namespace ravo {

class ScratchMap {
public:
    enum class Shape { Square, Disc };

    ScratchMap() = default;
    /// `window` is what counts, in whole pixels from the lower left.
    ScratchMap(Size coat, Rect window);

    /// Rubs the shape off. Of a disc the answer is what was there and lies in the window; of a square, quick and rough,
    /// every pixel under it.
    int rub(Vec2 at, float radius, Shape shape);
    int countGone() const;  ///< in the window
    int windowArea() const { return (_right - _left) * (_top - _bottom); }

private:
    size_t place(int x, int y) const { return static_cast<size_t>(y) * _width + x; }
    bool isInWindow(int x, int y) const { return x >= _left && x < _right && y >= _bottom && y < _top; }

    int _width = 0, _height = 0;
    int _left = 0, _right = 0, _bottom = 0, _top = 0;  // the window, held inside the coat
    std::vector<uint8_t> _gone;
};

}
