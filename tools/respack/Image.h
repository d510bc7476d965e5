#pragma once
// Pixels: from a drawing, and into a PNG file. Faults are thrown as std::runtime_error.

#include <cstdint>
#include <filesystem>
#include <string_view>
#include <vector>

struct Box {
    int x = 0, y = 0, width = 0, height = 0;
};

struct Image {
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;  ///< red in the lowest byte, straight alpha in the highest; upper row first

    Image() = default;
    Image(int width, int height) : width(width), height(height), pixels(size_t(width) * height) {}
    uint32_t& at(int x, int y) { return pixels[size_t(y) * width + x]; }
    uint32_t at(int x, int y) const { return pixels[size_t(y) * width + x]; }
};

/// The drawing at its own size. It can't reach other files.
Image rasterize(std::string_view svg);

/// What is not fully transparent; 1 x 1 for an empty image.
Box visibleBox(const Image& image);

/// Gives clear pixels beside visible ones their colour: filtering would else mix black into the edges.
void bleedEdges(Image& image);

void savePng(const Image& image, const std::filesystem::path& file);
