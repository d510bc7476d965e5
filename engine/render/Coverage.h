#pragma once
// How much of each pixel a shape covers: glyphs before they have a colour.

#include "engine/render/Face.h"

namespace ravo {

struct Coverage {
    int width = 0, height = 0;
    int left = 0, top = 0;  ///< as in GlyphPicture
    std::vector<uint8_t> pixels;

    Coverage(int left, int top, int width, int height)
        : width(width), height(height), left(left), top(top), pixels(size_t(width) * size_t(height)) {}

    void blur(float radius);       ///< the margin must have room for it
    void shrink(int pixels);       ///< takes that much from every edge
    GlyphPicture picture() const;  ///< in white
};

}
