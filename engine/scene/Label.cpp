#include "engine/scene/Label.h"

#include "engine/App.h"
#include "engine/render/Renderer.h"
#include "engine/render/View.h"
#include "engine/scene/TextLayout.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr float kDefaultSize = 18, kStandInSize = 30;
constexpr float kSmallest = 1, kLargest = 400;  // font sizes
constexpr float kNarrow = 0.92f;                // font version 1
constexpr float kWidestOutline = 24, kWidestBlur = 24;

Color times(Color a, Color b) {
    const auto part = [](int x, int y) { return static_cast<uint8_t>((x * y + 127) / 255); };
    return {part(a.r, b.r), part(a.g, b.g), part(a.b, b.b), part(a.a, b.a)};
}

}

struct Label::Layout {
    TextStyle style;
    float givenSize = 0;  // 0: the font's own
    PlacedText placed;
    bool stale = true;

    Color color, outlineColor, shadowColor;
    float outline = 0, shadowBlur = 0;
    Vec2 shadowOffset;
    bool shadow = false;
    std::vector<std::pair<size_t, Color>> letterColors;
};

Label::Label(std::string_view fontFile, float size, std::string_view text)
    : _text(text), _layout(std::make_unique<Layout>()) {
    _layout->givenSize = size;
    setAnchor({0.5f, 0.5f});
    setFont(fontFile);
}
Label::~Label() = default;

Own<Label> Label::bitmap(std::string_view fontFile, std::string_view text) {
    return Own<Label>(new Label(fontFile, 0, text));
}
Own<Label> Label::ttf(std::string_view fontFile, float size, std::string_view text) {
    return Own<Label>(new Label(fontFile, size, text));
}
Own<Label> Label::system(std::string_view text, float size) { return Own<Label>(new Label({}, size, text)); }

void Label::setText(std::string_view text) {
    if (text == _text) return;
    _text = text;
    _layout->letterColors.clear();
    changed();
}

void Label::setFont(std::string_view fontFile) {
    _fontFile = fontFile;
    _layout->style.font = &app().fonts().font(fontFile);
    setFontSize(_layout->givenSize);
}

void Label::setFontSize(float size) {
    _layout->givenSize = size;
    if (!(size > 0)) {
        const float native = _layout->style.font->main().nativeSize;
        size = native > 0 ? native : app().fonts().has(_fontFile) ? kDefaultSize : kStandInSize;
    }
    _layout->style.size = std::clamp(size, kSmallest, kLargest);
    changed();
}

void Label::setFontVersion(int version) {
    _layout->style.squeeze = version == 1 ? kNarrow : 1;
    changed();
}

void Label::setLineHeight(float height) {
    _layout->style.lineHeight = height;
    changed();
}

void Label::setAlign(Align across, Align down) {
    _layout->style.across = across;
    _layout->style.down = down;
    changed();
}

void Label::setBox(Size box) {
    _layout->style.box = box;
    changed();
}

void Label::setTextColor(Color color) { _layout->color = color; }

void Label::setOutline(Color color, float width) {
    _layout->outlineColor = color;
    _layout->outline = std::clamp(width, 0.0f, kWidestOutline);
}

Color Label::outlineColor() const { return _layout->outlineColor; }
float Label::outlineWidth() const { return _layout->outline; }

void Label::setShadow(Color color, Vec2 offset, float blur) {
    _layout->shadow = true;
    _layout->shadowColor = color;
    _layout->shadowOffset = offset;
    _layout->shadowBlur = std::clamp(blur, 0.0f, kWidestBlur);
}

void Label::changed() {
    _layout->stale = true;
    sizeChanged();
}

const Label::Layout& Label::layout() const {
    if (_layout->stale) placeText(_text, _layout->style, _layout->placed);
    _layout->stale = false;
    return *_layout;
}

Size Label::size() const { return layout().placed.size; }
size_t Label::letterCount() const { return layout().placed.letters.size(); }

Rect Label::letterBox(size_t index) const {
    const Layout& l = layout();
    if (index >= l.placed.letters.size()) return {};
    const PlacedLetter& letter = l.placed.letters[index];
    const Face& main = l.style.font->main();
    return {letter.pen.x, letter.pen.y - main.descent * l.style.size,
            letter.glyph.advance * l.style.size * l.style.squeeze, (main.ascent + main.descent) * l.style.size};
}

void Label::setLetterColor(size_t index, Color color) {
    auto& colors = _layout->letterColors;
    const auto known =
        std::find_if(colors.begin(), colors.end(), [&](const auto& each) { return each.first == index; });
    if (known != colors.end())
        known->second = color;
    else if (index < letterCount())
        colors.emplace_back(index, color);
}

void Label::draw(Renderer& renderer, const Affine& world, Color tint) {
    const Layout& l = layout();
    if (!renderer.draws() || l.placed.letters.empty()) return;

    Fonts& fonts = app().fonts();
    const float pixels = app().view().pixels().height / app().view().size().height;  // a design unit's
    std::vector<Vertex> vertices;
    std::vector<uint16_t> indices;
    const auto add = [&](GlyphLook look, Vec2 offset, Color color, bool letterColors) {
        look.size = l.style.size * pixels;
        look.squeeze = l.style.squeeze;
        for (size_t i = 0; i < l.placed.letters.size(); ++i) {
            const PlacedLetter& letter = l.placed.letters[i];
            const GlyphImage& image = fonts.image(letter.glyph, look);
            if (image.width == 0) continue;
            Color shown = color;
            if (letterColors)
                for (const auto& [index, own] : l.letterColors)
                    if (index == i) shown = own;
            shown = times(shown, tint);
            const float x0 = letter.pen.x + offset.x + image.left / pixels, x1 = x0 + image.width / pixels;
            const float y0 = letter.pen.y + offset.y + image.bottom / pixels, y1 = y0 + image.height / pixels;
            const auto first = static_cast<uint16_t>(vertices.size());
            const auto corner = [&](float x, float y, float u, float v) {
                const Vec2 p = world.apply({x, y});
                vertices.push_back({p.x, p.y, u, v, shown});
            };
            corner(x0, y0, image.uv.x, image.uv.top());
            corner(x1, y0, image.uv.right(), image.uv.top());
            corner(x0, y1, image.uv.x, image.uv.y);
            corner(x1, y1, image.uv.right(), image.uv.y);
            for (const int corner : {0, 1, 2, 2, 1, 3}) indices.push_back(static_cast<uint16_t>(first + corner));
        }
    };
    if (l.shadow)
        add({.outline = l.outline * pixels, .blur = l.shadowBlur * pixels}, l.shadowOffset, l.shadowColor, false);
    if (l.outline > 0) add({.outline = l.outline * pixels}, {}, l.outlineColor, false);
    add({}, {}, l.color, true);
    renderer.triangles(fonts.atlas(), vertices, indices);
}

}
