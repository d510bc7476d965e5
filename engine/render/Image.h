#pragma once
// Image files as pixels, on any thread.

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct Image {
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;  ///< RGBA rows from the top, colours multiplied by their alpha
    std::string error;            ///< says in a few words why there is no image
    explicit operator bool() const { return error.empty(); }
};

/// Reads PNG and JPEG; refuses an image with a side of more than 8192 pixels before it makes room for it.
Image decodeImage(std::string_view file);
/// The same, but only width and height.
Image measureImage(std::string_view file);
Image measureImageFile(const std::string& path);  ///< reads no more of the file than it needs

/// Multiplies colours by their alpha.
void premultiply(uint8_t* rgba, size_t pixelCount);

}
