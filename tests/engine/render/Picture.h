#pragma once
// What a renderer drew, for tests to look at.

#include "engine/base/Geometry.h"
#include "engine/render/Image.h"
#include "engine/render/Renderer.h"

#include <gtest/gtest.h>

#include <cstdio>
#include <fstream>
#include <sstream>

namespace ravo {

/// A picture of the last frame, taken the way a player's screenshot is.
class Picture {
public:
    explicit Picture(Renderer& renderer) {
        const std::string file = testing::TempDir() + "picture" + std::to_string(getpid()) + ".png";
        if (!renderer.screenshot(file)) throw std::runtime_error("no screenshot");
        std::stringstream bytes;
        bytes << std::ifstream(file, std::ios::binary).rdbuf();
        std::remove(file.c_str());
        _image = decodeImage(bytes.str());
    }
    int width() const { return _image.width; }
    int height() const { return _image.height; }
    /// By pixel from the lower left, as the scene counts.
    Color at(int x, int y) const {
        const uint8_t* p = &_image.pixels[(size_t(_image.height - 1 - y) * _image.width + x) * 4];
        return {p[0], p[1], p[2], p[3]};
    }

private:
    Image _image;
};

inline void PrintTo(const Color& c, std::ostream* out) {
    *out << '(' << int(c.r) << ", " << int(c.g) << ", " << int(c.b) << ", " << int(c.a) << ')';
}

/// Rounding may differ by a step between drivers.
inline bool near(Color a, Color b, int steps = 2) {
    const auto close = [&](int x, int y) { return std::abs(x - y) <= steps; };
    return close(a.r, b.r) && close(a.g, b.g) && close(a.b, b.b);
}
#define EXPECT_COLOR(picture, x, y, ...)                                                            \
    EXPECT_PRED2([](ravo::Color a, ravo::Color b) { return ravo::near(a, b); }, (picture).at(x, y), \
                 (ravo::Color __VA_ARGS__))

}
