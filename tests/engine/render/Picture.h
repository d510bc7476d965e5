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

    /// Rounding may differ by a step or two between drivers.
    testing::AssertionResult shows(int x, int y, Color wanted) const {
        const Color is = at(x, y);
        const auto close = [](int a, int b) { return std::abs(a - b) <= 2; };
        if (close(is.r, wanted.r) && close(is.g, wanted.g) && close(is.b, wanted.b)) return testing::AssertionSuccess();
        const auto text = [](Color c) {
            return '(' + std::to_string(c.r) + ", " + std::to_string(c.g) + ", " + std::to_string(c.b) + ')';
        };
        return testing::AssertionFailure() << x << ", " << y << " is " << text(is) << " instead of " << text(wanted);
    }

private:
    Image _image;
};

}
