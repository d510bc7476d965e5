/*
 * Reads the size of PNG and JPEG files from their bytes, and decodes them to RGBA. Decoding
 * measures first: the size found decides how much room is made, and the decoder's own size has to
 * agree with it before pixels are taken over. Errors travel inside the `Image`, whose text makes
 * it count as false. At the end colours are multiplied by their alpha.
 */
#include "engine/render/Image.h"

#include "engine/storage/WholeFile.h"

#include <SDL.h>
#include <SDL_image.h>
#include <fcntl.h>
#include <png.h>
#include <unistd.h>

#include <algorithm>
#include <memory>

namespace ravo {

namespace {

constexpr int maxSide = 8192;
constexpr std::string_view kPng = "\x89PNG\r\n\x1a\n";

// The bytes 01 02 give 258. The cast matters where char is signed: 0xff would turn into -1. The
// caller sees to it that the bytes exist.
uint32_t bigEndian(std::string_view bytes, size_t at, size_t count) {
    uint32_t number = 0;
    for (size_t i = at; i < at + count; ++i) number = number << 8 | uint8_t(bytes[i]);
    return number;
}

/// A JPEG names its size in its "start of frame" segment, behind others of any length.
bool findJpegSize(std::string_view file, uint32_t& width, uint32_t& height) {
    // After the file's first two bytes come segments: 0xff, a marker, two bytes of length. Nine
    // bytes must be left, as the size ends at `at` + 8.
    for (size_t at = 2; at + 9 <= file.size();) {
        const uint8_t marker = file[at + 1];
        if (uint8_t(file[at]) != 0xff) return false;
        if (marker == 0xff) {
            ++at;
            continue;
        }
        const bool hasLength = marker >= 0xc0 && (marker < 0xd0 || marker > 0xd9);
        if (!hasLength) return false;  // none of these stands before the size
        // C4, C8 and CC lie in the range but begin no frame.
        if (marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc) {
            height = bigEndian(file, at + 5, 2);
            width = bigEndian(file, at + 7, 2);
            return true;
        }
        // The length counts its own two bytes but not the two before it.
        at += 2 + bigEndian(file, at + 2, 2);
    }
    return false;
}

/// A download that was cut short lacks the last of its pieces.
bool isWholePng(std::string_view file) {
    // Each piece is a length, a type, its data and a checksum: 12 bytes besides the data. A first
    // piece with 13 bytes of data leads from 8 to 33.
    for (size_t at = 8; at + 12 <= file.size(); at += 12 + size_t(bigEndian(file, at, 4)))
        if (file.substr(at + 4, 4) == "IEND") return true;
    return false;
}

Image fault(std::string error) {
    Image none;
    none.error = std::move(error);
    return none;
}

}

static Image sized(uint32_t width, uint32_t height) {
    // Tested while still unsigned, so that a huge number can't become a negative int.
    if (width == 0 || height == 0) return fault("it has no size");
    if (width > maxSide || height > maxSide) return fault("it claims more than 8192 pixels a side");
    Image image;
    image.width = int(width);
    image.height = int(height);
    return image;
}

Image measureImage(std::string_view file) {
    uint32_t width = 0, height = 0;
    // Signature 8, length 4, type 4, width 4 and height 4 make 24 bytes.
    if (file.starts_with(kPng) && file.size() >= 24) {
        width = bigEndian(file, 16, 4);
        height = bigEndian(file, 20, 4);
        if (!isWholePng(file)) return fault("it is cut off");
    } else if (!file.starts_with("\xff\xd8") || !findJpegSize(file, width, height)) {
        return fault("neither PNG nor JPEG");
    }
    return sized(width, height);
}

Image measureImageFile(const std::string& path) {
    // A PNG tells its size at its start, and that it is whole at its end: what lies between need not be read.
    constexpr size_t kStart = 24, kEnd = 12;
    char start[kStart], end[kEnd];
    const int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // A file that can't be opened gets size 0, which keeps the reads below from being tried.
    const off_t size = file < 0 ? 0 : ::lseek(file, 0, SEEK_END);
    const bool isRead = size >= off_t(kStart + kEnd) && ::pread(file, start, kStart, 0) == ssize_t(kStart) &&
                        ::pread(file, end, kEnd, size - off_t(kEnd)) == ssize_t(kEnd);
    if (file >= 0) ::close(file);
    if (isRead) {
        const std::string_view head(start, kStart);
        // The last piece has no data, so its type stands 4 bytes into the final 12. A JPEG, or a
        // PNG with more behind its end, goes on to be read whole.
        if (head.starts_with(kPng) && std::string_view(end + 4, 4) == "IEND")
            return sized(bigEndian(head, 16, 4), bigEndian(head, 20, 4));
    }
    const auto bytes = readWhole(path);
    return bytes ? measureImage(*bytes) : fault("no such file");
}

static Image decodePng(std::string_view file, Image image) {
    png_image png{};
    png.version = PNG_IMAGE_VERSION;
    const bool begun = png_image_begin_read_from_memory(&png, file.data(), file.size());
    png.format = PNG_FORMAT_RGBA;
    image.pixels.resize(size_t(image.width) * image.height * 4);
    // libpng writes into the buffer, so its own size has to equal the measured one first.
    if (!begun || PNG_IMAGE_SIZE(png) != image.pixels.size() ||
        !png_image_finish_read(&png, nullptr, image.pixels.data(), 0, nullptr)) {
        png_image_free(&png);
        return fault(png.message);
    }
    return image;
}

static Image decodeJpeg(std::string_view file, Image image) {
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(SDL_RWFromConstMem(file.data(), int(file.size())),
                                                                    SDL_RWclose);
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface read(IMG_LoadJPG_RW(source.get()), SDL_FreeSurface);
    if (!read) return fault(IMG_GetError());
    Surface rgba(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!rgba || rgba->w != image.width || rgba->h != image.height) return fault("its pixels can't be read");
    const size_t row = size_t(image.width) * 4;
    image.pixels.resize(row * image.height);
    // Rows of a surface may be padded to `pitch`, so they are copied one by one.
    for (int y = 0; y < image.height; ++y)
        std::copy_n(static_cast<const uint8_t*>(rgba->pixels) + size_t(y) * rgba->pitch, row, &image.pixels[y * row]);
    return image;
}

Image decodeImage(std::string_view file) {
    Image image = measureImage(file);
    if (!image) return image;
    // SDL_image has libpng write its complaints past our log.
    image = (file.starts_with(kPng) ? decodePng : decodeJpeg)(file, std::move(image));
    if (image) premultiply(image.pixels.data(), image.pixels.size() / 4);
    return image;
}

void premultiply(uint8_t* rgba, size_t pixelCount) {
    for (uint8_t *pixel = rgba, *end = rgba + pixelCount * 4; pixel != end; pixel += 4) {
        const unsigned alpha = pixel[3];
        // The 127 rounds to the nearest: 3 at alpha 128 gives 511 / 255 = 2, where cutting off
        // would give 1. Alpha 255 leaves a colour as it is.
        for (int i = 0; i < 3; ++i) pixel[i] = uint8_t((pixel[i] * alpha + 127) / 255);
    }
}

}
