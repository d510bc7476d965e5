#pragma once
// A placed text as quads on the screen.

#include "engine/render/Renderer.h"
#include "engine/scene/TextLayout.h"

namespace ravo {

struct TextPaint {
    Color color, outlineColor, shadowColor{0, 0, 0, 0};
    float outline = 0, shadowBlur = 0;
    Vec2 shadowOffset;
    std::vector<Color> letterColors;  ///< empty, or one a letter
};

/// Keeps its quads while nothing changes. A text that rests upright stands on whole pixels, drawn at just its size; one
/// that moves is drawn smoothly from the glyphs that it has.
class TextPicture {
public:
    bool stale = true;  ///< the text or its paint changed

    void update(const PlacedText& text, const TextStyle& style, const TextPaint& paint, const Affine& world,
                Color tint);
    void draw(Renderer& renderer) const;

private:
    enum class Layer : uint8_t { Shadow, Outline, Letters };
    void add(Layer layer, const PlacedText& text, const TextStyle& style, const TextPaint& paint);
    void addQuad(const GlyphImage& image, Vec2 pen, Color top, Color bottom);

    struct Run {
        TexturePtr texture;
        size_t first;
    };
    std::vector<Vertex> _vertices;
    std::vector<Run> _runs;

    Affine _world;
    Color _tint;
    unsigned _generation = 0;  // of the glyph images; 0: never drawn
    float _screen = 0;         // pixels a unit of the world
    float _density = 0;        // glyph pixels a unit of the text
    bool _rests = false;
    bool _whole = false;  // glyph pixels are the screen's
};

}
