#include "engine/scene/TextPicture.h"

#include "engine/App.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"

#include <cmath>

namespace ravo {

namespace {

constexpr float kLargestGlyph = 200;  // pixels an em; beyond that the picture is stretched

Color times(Color a, Color b) {
    const auto part = [](int x, int y) { return uint8_t((x * y + 127) / 255); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

/// Few sizes make few glyphs; nobody sees a quarter of a pixel.
float quarter(float pixels) { return std::round(pixels * 4) / 4; }

enum class Layer { Shadow, Outline, Letters };

}

void TextPicture::update(const PlacedText& text, const TextStyle& style, const TextPaint& paint,
                         const std::vector<Color>& letterColors, const Affine& world, Color tint) {
    Fonts& fonts = app().fonts();
    const unsigned generation = fonts.generation();
    const bool rests =
        (_generation == 0 || world == _world) && world.b == 0 && world.c == 0 && world.a > 0 && world.d > 0;
    if (!stale && rests == _rests && world == _world && tint == _tint && generation == _generation) return;

    const float screen = app().view().pixels().height / app().view().size().height;  // pixels a unit of the world
    const float needed = std::hypot(world.c, world.d) * screen;
    if (rests)
        _density = needed;
    else if (needed > _density * 1.15f)  // room for a dialog that overshoots while it opens
        _density = std::max(needed, screen);
    _density = std::min(_density, kLargestGlyph / style.size);
    const bool whole = rests && _density == needed;

    stale = false;
    _world = world;
    _tint = tint;
    _generation = generation;
    _rests = rests;
    _vertices.clear();
    _runs.clear();

    GlyphLook look;
    look.size = quarter(style.size * _density);
    look.squeeze = style.squeeze * (whole ? world.a / world.d : 1);

    const auto* painted = style.font->main().painted.get();
    const auto add = [&](Layer layer) {
        unsigned line = ~0u;
        float toWhole = 0;  // moves a line's first letter to a whole pixel, and the others along
        for (size_t i = 0; i < text.letters.size(); ++i) {
            const PlacedLetter& letter = text.letters[i];
            Color color = letterColors.empty() ? paint.color : letterColors[i], outlineColor = paint.outlineColor;
            float outline = paint.outline;
            if (painted && !letter.glyph.face->painted) {
                color = times(color, painted->color);
                if (outline == 0) {
                    outline = painted->outline * style.size / painted->size;
                    outlineColor = painted->outlineColor;
                }
            }
            if (layer == Layer::Outline && outline == 0) continue;
            look.outline = layer == Layer::Letters ? 0 : quarter(outline * _density);
            look.shadow = layer == Layer::Shadow;
            look.blur = look.shadow ? quarter(paint.shadowBlur * _density) : 0;
            const Vec2 offset = look.shadow ? paint.shadowOffset : Vec2{};

            Vec2 pen = letter.pen + offset;
            if (whole) {
                if (letter.line != line) {
                    const float x = world.apply(letter.pen).x * screen;
                    toWhole = std::round(x) - x;
                    line = letter.line;
                }
                pen = world.apply(pen) * screen;
                const float steps = look.size > 64 || look.blur > 0 ? 1 : 4;
                const float x = std::round((pen.x + toWhole) * steps) / steps;
                pen = {std::floor(x), std::round(pen.y)};
                look.shift = x - pen.x;
            }
            const GlyphImage& image = fonts.image(letter.glyph, look);
            if (!image.texture) continue;
            if (_runs.empty() || _runs.back().texture != *image.texture)
                _runs.push_back({*image.texture, _vertices.size()});
            const Color shown = times(look.shadow               ? paint.shadowColor
                                      : layer == Layer::Outline ? outlineColor
                                                                : color,
                                      tint);
            const auto corner = [&](float x, float y, float u, float v) {
                const Vec2 at =
                    whole ? (pen + Vec2{x, y}) * (1 / screen) : world.apply(pen + Vec2{x, y} * (1 / _density));
                _vertices.push_back({at.x, at.y, u, v, shown});
            };
            const float right = image.left + image.width, top = image.bottom + image.height;
            corner(image.left, image.bottom, image.u0, image.v1);
            corner(right, image.bottom, image.u1, image.v1);
            corner(image.left, top, image.u0, image.v0);
            corner(right, top, image.u1, image.v0);
        }
    };
    if (paint.shadowColor.a > 0) add(Layer::Shadow);
    if (paint.outline > 0 || painted) add(Layer::Outline);
    add(Layer::Letters);
}

void TextPicture::draw(Renderer& renderer) const {
    static thread_local std::vector<uint16_t> indices;  // of quads in a row: the same for every text
    constexpr size_t most = 16'000;                     // quads at a time, within what 16 bits count
    for (size_t run = 0; run < _runs.size(); ++run) {
        const size_t end = run + 1 < _runs.size() ? _runs[run + 1].first : _vertices.size();
        for (size_t first = _runs[run].first; first < end; first += most * 4) {
            const size_t count = std::min(most * 4, end - first);
            while (indices.size() < count / 4 * 6)
                for (const size_t corner : {0, 1, 2, 2, 1, 3})
                    indices.push_back(uint16_t(indices.size() / 6 * 4 + corner));
            renderer.triangles(_runs[run].texture, {&_vertices[first], count}, {indices.data(), count / 4 * 6});
        }
    }
}

}
