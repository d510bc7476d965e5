#pragma once
// One font file, and the pictures of its glyphs. Lengths are ems (parts of the font size) until a glyph is drawn.

#include "engine/base/Geometry.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

struct Image;

/// How a glyph is drawn. Lengths in pixels.
struct GlyphLook {
    float size = 18;    ///< of an em
    float squeeze = 1;  ///< below 1: narrower than the font's own setting
    float shift = 0;    ///< 0..1: how far the pen stands right of a whole pixel
    float outline = 0;  ///< 0: the letter itself; else what shows round it
    float blur = 0;     ///< a letter's shadow: the whole shape, outline and all
    bool shadow = false;
    bool operator==(const GlyphLook&) const = default;
};

struct GlyphPicture {
    static constexpr int kLargest = 1800;  ///< pixels a side; a broken font may ask for any

    int width = 0, height = 0;
    int left = 0, top = 0;      ///< its upper-left corner seen from the pen: right and up
    std::vector<uint8_t> rgba;  ///< rows from the top, colours multiplied by their alpha
};

class Face {
public:
    virtual ~Face() = default;
    virtual uint32_t glyph(char32_t character) const = 0;  ///< 0: this font lacks it
    virtual float advance(uint32_t glyph) = 0;
    virtual float kerning(char32_t left, char32_t right) = 0;  ///< added between the two; mostly negative
    virtual GlyphPicture draw(uint32_t glyph, const GlyphLook& look) = 0;

    float ascent = 0.8f, descent = 0.2f;  ///< above and below the baseline, both positive
    float lineHeight = 1;

    /// A bitmap font brings its own colours and outlines; its letters are drawn on what their `outline` look gives.
    /// Letters that it lacks are written in its manner.
    struct Painted {
        float size;  ///< in which it was painted
        Color top, bottom, outlineColor;
        float outline = 0;
    };
    std::unique_ptr<Painted> painted;  ///< none: any size and colour is as good
};

// Both give nullptr for a broken file; `error` then says why in a few words.

/// A `boldness` in ems thickens a font that is too light beside the others.
std::unique_ptr<Face> openTrueType(const std::string& fullPath, float boldness, std::string& error);

/// Gives a page of a bitmap font by the name that the font calls it; nullptr when it can't be read.
using PageLoader = std::function<std::shared_ptr<const Image>(const std::string& name)>;
/// `text` is what the ".fnt" file holds; docs/resources.md describes it. Pages are asked for when a glyph is drawn.
std::unique_ptr<Face> openBitmapFont(std::string text, PageLoader pages, std::string& error);

}
