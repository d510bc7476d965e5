/*
 * Turns SVG text into pixels, finds and prepares their visible part, and writes pixels out as PNG.
 * rasterize() lets cairo draw straight into the Image's own memory and then converts each pixel in
 * place to the order and straight alpha that the other functions expect. visibleBox() and
 * bleedEdges() look at the alpha byte to tell clear pixels from visible ones.
 */
#include "tools/respack/Image.h"

#include <librsvg/rsvg.h>
#include <png.h>
#include <algorithm>
#include <cmath>
#include <memory>
#include <stdexcept>
#include <string>

namespace {

constexpr int kLargest = 4096;

// Makes a deleter type from a C release function, so that the handles below are freed on every way
// out, thrown errors included.
template <auto release>
struct Release {
    template <class T>
    void operator()(T* object) const {
        release(object);
    }
};
using Drawing = std::unique_ptr<RsvgHandle, Release<g_object_unref>>;
using Surface = std::unique_ptr<cairo_surface_t, Release<cairo_surface_destroy>>;
using Canvas = std::unique_ptr<cairo_t, Release<cairo_destroy>>;

uint32_t alpha(uint32_t pixel) { return pixel >> 24; }

// From the canvas's order and premultiplied colour.
uint32_t straight(uint32_t argb) {
    const uint32_t a = alpha(argb);
    if (a == 0) return 0;
    // Undoes the premultiplication with rounding: red 64 at alpha 128 gives (64 * 255 + 64) / 128
    // = 128. The cap keeps a channel that exceeds its alpha from spilling into the next byte.
    const auto channel = [&](int shift) { return std::min(255u, ((argb >> shift & 255) * 255 + a / 2) / a); };
    return channel(16) | channel(8) << 8 | channel(0) << 16 | a << 24;
}

}

Image rasterize(std::string_view svg) {
    GError* error = nullptr;
    const Drawing drawing(rsvg_handle_new_from_data(reinterpret_cast<const uint8_t*>(svg.data()), svg.size(), &error));
    if (!drawing) throw std::runtime_error(error ? error->message : "is no drawing");
    double width = 0, height = 0;
    if (!rsvg_handle_get_intrinsic_size_in_pixels(drawing.get(), &width, &height))
        throw std::runtime_error("needs a width and a height in pixels");
    Image image(int(std::lround(width)), int(std::lround(height)));
    if (image.width < 1 || image.height < 1 || image.width > kLargest || image.height > kLargest)
        throw std::runtime_error("is " + std::to_string(image.width) + " x " + std::to_string(image.height) +
                                 " pixels");

    // The surface borrows the pixel vector, which must not be resized while it is drawn on. The
    // vector starts zeroed, thus transparent.
    const Surface surface(cairo_image_surface_create_for_data(reinterpret_cast<uint8_t*>(image.pixels.data()),
                                                              CAIRO_FORMAT_ARGB32, image.width, image.height,
                                                              image.width * 4));
    const Canvas canvas(cairo_create(surface.get()));
    const RsvgRectangle whole{0, 0, double(image.width), double(image.height)};
    if (!rsvg_handle_render_document(drawing.get(), canvas.get(), &whole, &error))
        throw std::runtime_error(error ? error->message : "can't be drawn");
    // Pending drawing has to reach the pixels before they are converted in place.
    cairo_surface_flush(surface.get());
    std::ranges::transform(image.pixels, image.pixels.begin(), straight);
    return image;
}

Box visibleBox(const Image& image) {
    // The bounds start inside out, so a right edge still at -1 means that no visible pixel was
    // met.
    int left = image.width, right = -1, top = image.height, bottom = -1;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x)
            if (alpha(image.at(x, y))) {
                left = std::min(left, x), right = std::max(right, x);
                top = std::min(top, y), bottom = y;
            }
    // One pixel rather than none: the packing code clamps coordinates to width - 1 and height - 1,
    // which needs at least 1.
    if (right < 0) return {0, 0, 1, 1};
    return {left, top, right - left + 1, bottom - top + 1};
}

void bleedEdges(Image& image) {
    // Reading from a copy keeps the colour from spreading further than one pixel along the scan.
    const Image before = image;
    for (int y = 0; y < image.height; ++y)
        for (int x = 0; x < image.width; ++x) {
            if (alpha(before.at(x, y))) continue;
            uint32_t sum[3] = {}, weight = 0;
            for (int v = std::max(0, y - 1); v <= std::min(image.height - 1, y + 1); ++v)
                for (int u = std::max(0, x - 1); u <= std::min(image.width - 1, x + 1); ++u) {
                    // Neighbours count by their alpha: reds of 200 at alpha 255 and 100 at alpha
                    // 51 give 56100 / 306 = 183.
                    const uint32_t pixel = before.at(u, v), a = alpha(pixel);
                    weight += a;
                    for (int c = 0; c < 3; ++c) sum[c] += (pixel >> 8 * c & 255) * a;
                }
            // The alpha byte stays 0, so the pixel remains clear and a box measured earlier still
            // holds.
            if (weight) image.at(x, y) = sum[0] / weight | sum[1] / weight << 8 | sum[2] / weight << 16;
        }
}

void savePng(const Image& image, const std::filesystem::path& file) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    png.width = png_uint_32(image.width);
    png.height = png_uint_32(image.height);
    png.format = PNG_FORMAT_RGBA;
    png.flags = PNG_IMAGE_FLAG_FAST;
    if (!png_image_write_to_file(&png, file.c_str(), 0, image.pixels.data(), 0, nullptr))
        throw std::runtime_error(png.message);
}
