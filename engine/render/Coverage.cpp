/*
 * Softens or thins a mask of one byte per pixel in place, and turns it into RGBA. Both filters
 * take one line at a time, first the rows and then the columns, which together act like a square
 * window. They read from a copy of the line, since pixels already written would otherwise feed
 * into their neighbours.
 */
#include "engine/render/Coverage.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

/// Calls `change(line)` for every row, then for every column.
template <class F>
void eachLine(Coverage& c, std::vector<uint8_t>& line, F&& change) {
    const auto pass = [&](int lines, int length, int step, int lineStep) {
        line.resize(size_t(length));
        for (int n = 0; n < lines; ++n) {
            uint8_t* pixels = c.pixels.data() + ptrdiff_t(n) * lineStep;
            for (int i = 0; i < length; ++i) line[i] = pixels[i * step];
            change(pixels, length, step);
        }
    };
    pass(c.height, c.width, 1, c.width);
    pass(c.width, c.height, c.width, 1);
}

}

void Coverage::blur(float radius) {
    const int reach = std::max(1, int(std::lround(radius / 2)));
    std::vector<uint8_t> line;
    // Three box filters in a row come close to a Gaussian.
    for (int i = 0; i < 3; ++i)
        eachLine(*this, line, [&](uint8_t* pixels, int length, int step) {
            // `sum` covers k - reach to k + reach. Places past the ends count as 0 while the
            // divisor stays the same, so the mask fades there. Radius 6 gives reach 3 and a window
            // of 7.
            int sum = 0;
            for (int k = 0; k < std::min(reach, length); ++k) sum += line[k];
            for (int k = 0; k < length; ++k) {
                if (k + reach < length) sum += line[k + reach];
                if (k > reach) sum -= line[k - reach - 1];
                pixels[k * step] = uint8_t(sum / (2 * reach + 1));
            }
        });
}

void Coverage::shrink(int edge) {
    std::vector<uint8_t> line;
    eachLine(*this, line, [&](uint8_t* pixels, int length, int step) {
        for (int k = 0; k < length; ++k) {
            // Past the ends nothing is covered, so the outer `edge` pixels of a line become 0.
            uint8_t least = k < edge || k + edge >= length ? 0 : 255;
            for (int i = std::max(0, k - edge); i <= std::min(length - 1, k + edge); ++i)
                least = std::min(least, line[i]);
            pixels[k * step] = least;
        }
    });
}

GlyphPicture Coverage::picture() const {
    GlyphPicture result{width, height, left, top, {}};
    result.rgba.reserve(pixels.size() * 4);
    // White multiplied by its alpha is the alpha four times.
    for (const uint8_t covered : pixels) result.rgba.insert(result.rgba.end(), 4, covered);
    return result;
}

}
