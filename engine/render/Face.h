#pragma once
// One font file. Lengths are in ems (parts of the font size) until a glyph is drawn.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

/// How a glyph is drawn. Lengths in pixels.
struct GlyphLook {
    float size = 18;    ///< of an em
    float squeeze = 1;  ///< below 1: narrower than the font's own setting
    float shift = 0;    ///< 0..1: how far the pen stands right of a whole pixel
    float outline = 0;  ///< 0: the letter itself; else the shape that shows round it
    float blur = 0;
    bool operator==(const GlyphLook&) const = default;
};

struct GlyphPicture {
    int width = 0, height = 0;
    int left = 0, top = 0;      ///< its upper-left corner seen from the pen: right and up
    std::vector<uint8_t> rgba;  ///< straight alpha; what is transparent carries its neighbour's colour
};

class Face {
public:
    virtual ~Face() = default;
    virtual uint32_t glyph(char32_t character) const = 0;  ///< 0: this font lacks it
    virtual float advance(uint32_t glyph) = 0;
    virtual float kerning(uint32_t /*left*/, uint32_t /*right*/) { return 0; }
    virtual GlyphPicture draw(uint32_t glyph, const GlyphLook& look) = 0;

    float ascent = 0.8f, descent = 0.2f;  ///< above and below the baseline, both positive
    float lineHeight = 1;
    float nativeSize = 0;  ///< of a bitmap font; 0: any size is as good
};

/// nullptr when the file is no font; `error` says why.
std::unique_ptr<Face> openTrueType(const std::string& fullPath, std::string& error);
/// `fullPath` is the ".fnt" file; its pages lie beside it.
std::unique_ptr<Face> openBitmapFont(const std::string& fullPath, std::string& error);

}
