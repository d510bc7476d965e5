#pragma once
// The fonts that labels write with, and the one picture that holds all glyphs they have drawn so far.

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
    explicit Font(std::vector<Face*> faces) : _faces(std::move(faces)) {}
    const Face& main() const { return *_faces.front(); }
    const Glyph& glyph(char32_t character);  ///< a box for what no font has

private:
    std::vector<Face*> _faces;
    std::array<Glyph, 128> _ascii;
    std::unordered_map<char32_t, Glyph> _others;
};

/// Where a drawn glyph lies in the atlas, and where it goes from the pen (in its own pixels, y up).
struct GlyphImage {
    Rect uv;
    float left = 0, bottom = 0, width = 0, height = 0;
};

class Fonts {
public:
    Fonts();
    ~Fonts();

    /// By file, ".fnt" or TrueType. An empty name, a missing or a broken file give the default font; each is named once
    /// in the log. The font stays valid as long as this object.
    Font& font(std::string_view file);
    bool has(std::string_view file);  ///< false: `font` answers with the stand-in

    /// Draws the glyph into the atlas when it is first met. Valid until `generation` changes.
    const GlyphImage& image(const Glyph& glyph, const GlyphLook& look);
    const TexturePtr& atlas();
    /// Grows when the atlas was full and began anew.
    unsigned generation() const;

private:
    struct State;
    std::unique_ptr<State> _state;
};

}
