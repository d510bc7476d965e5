/*
 * Turns placed letters into coloured, textured quads for the renderer. update() comes before
 * draw() and returns early while text, transform, tint, glyph generation and screen scale stay the
 * same; otherwise it settles how many pixels the glyphs get and rebuilds the quads layer by layer.
 * add() picks and places the glyph images, addQuad() appends their corners and joins neighbours of
 * one texture into a run, and draw() sends the runs in that order.
 */
#include "engine/scene/TextPicture.h"

#include "engine/App.h"
#include "engine/render/View.h"

#include <cmath>

namespace ravo {

namespace {

constexpr float kLargestGlyph = 200;  // pixels an em; beyond that the picture is stretched
constexpr float kWidestEdge = 64;     // pixels of an outline, and of a shadow's blur

Color times(Color a, Color b) {
    const auto part = [](int x, int y) { return uint8_t((x * y + 127) / 255); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

/// Few sizes make few glyphs; nobody sees a quarter of a pixel.
float quarter(float pixels) { return std::round(pixels * 4) / 4; }

bool isFinite(const Affine& transform) {
    const auto [a, b, c, d, tx, ty] = transform;
    // Zero times a finite number is 0, but times infinity or NaN it is NaN, so one test of the sum
    // covers all six.
    return std::isfinite(a * 0 + b * 0 + c * 0 + d * 0 + tx * 0 + ty * 0);
}

struct Manner {
    Color top, bottom, outlineColor;
    float outline;
};

/// As the label asks; letters that a bitmap font lacks are painted like those that it has.
Manner mannerOf(size_t index, const PlacedLetter& letter, const TextStyle& style, const TextPaint& paint) {
    const Color own = paint.letterColors.empty() ? paint.color : paint.letterColors[index];
    Manner manner{own, own, paint.outlineColor, paint.outline};
    if (letter.glyph.face->painted) return {own, own, own, style.size};  // any width asks for the outline that it has
    const auto* painted = style.font->main().painted.get();
    if (!painted) return manner;
    manner.top = times(own, painted->top);
    manner.bottom = times(own, painted->bottom);
    if (manner.outline == 0) {
        // The painted outline scales with the text: 2 in a font painted at 32 becomes 1 at size
        // 16.
        manner.outline = painted->outline * style.size / painted->size;
        manner.outlineColor = painted->outlineColor;
    }
    return manner;
}

}

void TextPicture::update(const PlacedText& text, const TextStyle& style, const TextPaint& paint, const Affine& world,
                         Color tint) {
    if (!isFinite(world)) {  // its letters would be drawn anew for each frame
        _vertices.clear();
        _runs.clear();
        // Makes the next finite transform rebuild the quads, even if it equals the last good one.
        stale = true;
        return;
    }
    // Read before add() asks for images: if that changes the generation, the next update()
    // rebuilds.
    const unsigned generation = app().fonts().generation();
    const float screen = app().view().pixels().height / app().view().size().height;
    const bool upright = world.b == 0 && world.c == 0 && world.a > 0 && world.d > 0;
    // A text that has just moved does not rest. If the next update brings the same transform,
    // `rests` flips and the text is rebuilt once, sharp.
    const bool rests = upright && (_generation == 0 || world == _world);
    if (!stale && rests == _rests && world == _world && tint == _tint && generation == _generation && screen == _screen)
        return;
    stale = false;
    _world = world;
    _tint = tint;
    _generation = generation;
    _screen = screen;
    _rests = rests;

    const float needed = std::hypot(world.c, world.d) * screen;
    // A moving text changes its glyphs only when they fall short by more than 15 percent: a
    // density of 2 serves up to 2.3. It then takes at least the screen's scale, so that a text
    // growing from 0.1 does not climb through many sizes.
    if (rests)
        _density = needed;
    else if (_density == 0 || needed > _density * 1.15f)  // room for a dialog that overshoots while it opens
        _density = std::max(needed, screen);
    // Keeps glyphs between 1 and 200 pixels; the size must be above 0. Size 100 at 3 pixels a unit
    // would need 300: the density stops at 2, `_whole` is false and the quad is stretched by 1.5.
    _density = std::clamp(_density, 1 / style.size, kLargestGlyph / style.size);
    _whole = rests && _density == needed;

    _vertices.clear();
    _runs.clear();
    if (paint.shadowColor.a > 0) add(Layer::Shadow, text, style, paint);
    if (paint.outline > 0 || style.font->main().painted) add(Layer::Outline, text, style, paint);
    add(Layer::Letters, text, style, paint);
}

void TextPicture::add(Layer layer, const PlacedText& text, const TextStyle& style, const TextPaint& paint) {
    const bool shadow = layer == Layer::Shadow;
    const Vec2 offset = shadow ? paint.shadowOffset : Vec2{};
    GlyphLook look;
    look.size = quarter(style.size * _density);
    // The density follows the height alone. With `_whole` the transform does not stretch the quad,
    // so the glyph itself must take on a differing width.
    look.squeeze = style.squeeze * (_whole ? _world.a / _world.d : 1);
    look.shadow = shadow;
    look.blur = shadow ? std::min(quarter(paint.shadowBlur * _density), kWidestEdge) : 0;
    const float steps = look.size > 64 || look.blur > 0 ? 1 : 4;  // places in a pixel where a letter may stand

    unsigned line = ~0u;
    float toWhole = 0;  // brings a line's first letter to a whole pixel, and the others along
    for (size_t i = 0; i < text.letters.size(); ++i) {
        const PlacedLetter& letter = text.letters[i];
        const Manner manner = mannerOf(i, letter, style, paint);
        // A shadow takes the outline too, so that it falls from the outlined shape.
        if (layer != Layer::Letters) look.outline = std::min(quarter(manner.outline * _density), kWidestEdge);
        if (layer == Layer::Outline && look.outline == 0) continue;

        Vec2 pen = letter.pen + offset;
        if (_whole) {
            if (letter.line != line) {
                // Measured without the layer's offset, so that shadow, outline and letters shift
                // alike.
                const float x = _world.apply(letter.pen).x * _screen;
                toWhole = std::round(x) - x;
                line = letter.line;
            }
            pen = _world.apply(pen) * _screen;
            const float x = std::round((pen.x + toWhole) * steps) / steps;
            // A first letter at 10.3 gives `toWhole` -0.3; one at 17.6 then goes to 17.3, in
            // quarters 17.25: pen 17 and a glyph image shifted by 0.25.
            pen = {std::floor(x), std::round(pen.y)};
            look.shift = x - pen.x;
        }
        const GlyphImage& image = app().fonts().image(letter.glyph, look);
        if (!image.texture) continue;
        if (layer == Layer::Letters)
            addQuad(image, pen, manner.top, manner.bottom);
        else if (shadow)
            addQuad(image, pen, paint.shadowColor, paint.shadowColor);
        else
            addQuad(image, pen, manner.outlineColor, manner.outlineColor);
    }
}

void TextPicture::addQuad(const GlyphImage& image, Vec2 pen, Color top, Color bottom) {
    if (_runs.empty() || _runs.back().texture != *image.texture) _runs.push_back({*image.texture, _vertices.size()});
    const auto corner = [&](float x, float y, float u, float v, Color color) {
        // `pen` is in screen pixels if `_whole`, else in text units, to which the glyph's pixels
        // are brought by the density before the transform.
        const Vec2 at = _whole ? (pen + Vec2{x, y}) * (1 / _screen) : _world.apply(pen + Vec2{x, y} * (1 / _density));
        _vertices.push_back({at.x, at.y, u, v, times(color, _tint)});
    };
    const float right = image.left + image.width, up = image.bottom + image.height;
    corner(image.left, image.bottom, image.u0, image.v1, bottom);
    corner(right, image.bottom, image.u1, image.v1, bottom);
    corner(image.left, up, image.u0, image.v0, top);
    corner(right, up, image.u1, image.v0, top);
}

void TextPicture::draw(Renderer& renderer) const {
    static thread_local std::vector<uint16_t> indices;  // of quads in a row: the same for every text
    constexpr size_t most = 16'000;                     // quads at a time, within what 16 bits count
    for (size_t run = 0; run < _runs.size(); ++run) {
        const size_t end = run + 1 < _runs.size() ? _runs[run + 1].first : _vertices.size();
        for (size_t first = _runs[run].first; first < end; first += most * 4) {
            const size_t count = std::min(most * 4, end - first);
            // Indices count from the first vertex of each batch, so all batches share one list
            // that only grows. 16000 quads have 64000 corners, below the 65536 that 16 bits can
            // tell apart.
            while (indices.size() < count / 4 * 6)
                for (const size_t corner : {0, 1, 2, 2, 1, 3})
                    indices.push_back(uint16_t(indices.size() / 6 * 4 + corner));
            renderer.triangles(_runs[run].texture, {&_vertices[first], count}, {indices.data(), count / 4 * 6});
        }
    }
}

}
