#pragma once
// Which pixels of a scratch card's coat are gone, and how many of them count.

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

    int rub(Vec2 at, float radius, Shape shape);  ///< answers how many pixels of the window this took off
    float fractionGone() const;                   ///< of the window

private:
    bool isInWindow(int x, int y) const { return x >= _left && x < _right && y >= _bottom && y < _top; }

    int _width = 0, _height = 0;
    int _left = 0, _right = 0, _bottom = 0, _top = 0;  // the window, held inside the coat
    std::vector<bool> _gone;
    int _count = 0;
};

}
