#pragma once
// The fonts that labels write with, and one texture that holds the glyphs they have drawn so far.

#include "engine/render/Face.h"
#include "engine/render/Texture.h"

#include <array>
#include <unordered_map>

namespace ravo {

/// A character in the first font that has it.
struct Glyph {
    Face* face = nullptr;
    uint32_t index = 0;
    float advance = 0;  ///< ems
};

/// A named font and behind it those that help out: the default font, then the one for Chinese and Japanese.
class Font {
public:
    /// `boxes`: whose glyph 0 shows what no font has.
    Font(std::vector<Face*> faces, Face* boxes) : _faces(std::move(faces)), _boxes(boxes) {}
    const Face& main() const { return *_faces.front(); }
    const Glyph& glyph(char32_t character);

private:
    std::vector<Face*> _faces;
    Face* _boxes;
    std::array<Glyph, 128> _ascii;
    std::unordered_map<char32_t, Glyph> _others;
};

/// Where a drawn glyph lies, and where it goes from the pen (in its own pixels, y up).
struct GlyphImage {
    const TexturePtr* texture = nullptr;  ///< none: there is nothing to draw
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
    float left = 0, bottom = 0, width = 0, height = 0;
};

class Fonts {
public:
    Fonts();
    ~Fonts();

    /// By file, ".fnt" or TrueType. An empty name, a missing and a broken file give the default font; each file is
    /// named once in the log. A font stays valid as long as this object.
    Font& font(std::string_view file);
    bool has(std::string_view file);  ///< false: `font` answers with the stand-in

    /// Call it before asking for images: those from earlier are good as long as the answer stays the same.
    unsigned generation();
    /// Draws the glyph when it is first met.
    const GlyphImage& image(const Glyph& glyph, const GlyphLook& look);

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
