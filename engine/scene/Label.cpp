/*
 * Holds a text with its style and turns it into placed letters and a picture, both as late as
 * possible. Setters that alter the shape go through changed() and make the placing stale; colour,
 * outline and shadow make only the picture stale. layout() places the text again when a size, a
 * letter or a drawing is asked for, so code that reads placed letters must go through it.
 */
#include "engine/scene/Label.h"

#include "engine/App.h"
#include "engine/render/Renderer.h"
#include "engine/scene/TextLayout.h"
#include "engine/scene/TextPicture.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr float kDefaultSize = 18, kStandInSize = 30;
constexpr float kSmallest = 1, kLargest = 400;  // font sizes
constexpr float kNarrow = 0.92f;                // font version 1
constexpr float kWidestOutline = 24, kWidestBlur = 24;

}

struct Label::Layout {
    TextStyle style;
    float givenSize = 0;  // 0: the font's own
    PlacedText placed;
    bool stale = true;  // the text or its style changed since it was placed
    TextPaint paint;
    TextPicture picture;
};

Label::Label(std::string_view fontFile, float size, std::string_view text)
    : _text(text), _layout(std::make_unique<Layout>()) {
    // The size is kept as given, 0 included, so that a later setFont() can choose the new font's
    // own size.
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
    // Letter colours go by index and would land on the wrong letters of a new text. Setting the
    // same text again returns above and keeps them.
    _layout->paint.letterColors.clear();
    changed();
}

void Label::setFont(std::string_view fontFile) {
    _fontFile = fontFile;
    // Only the font's address is kept, so the font must stay in place while the label uses it.
    _layout->style.font = &app().fonts().font(fontFile);
    setFontSize(_layout->givenSize);
}

void Label::setFontSize(float size) {
    _layout->givenSize = size;
    // Written this way round, the test catches NaN as well as 0 and negative sizes. A painted font
    // then gives its own size; an empty name counts as named and gives 18, a missing file 30.
    if (!(size > 0)) {
        const auto& painted = _layout->style.font->main().painted;
        const bool named = _fontFile.empty() || app().fonts().has(_fontFile);
        size = painted ? painted->size : named ? kDefaultSize : kStandInSize;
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

void Label::setTextColor(Color color) {
    _layout->paint.color = color;
    _layout->picture.stale = true;
}

void Label::setOutline(Color color, float width) {
    _layout->paint.outlineColor = color;
    // Negative widths and NaN become 0, and a width of 30 is cut to 24.
    _layout->paint.outline = width > 0 ? std::min(width, kWidestOutline) : 0;
    _layout->picture.stale = true;
}

Color Label::outlineColor() const { return _layout->paint.outlineColor; }
float Label::outlineWidth() const { return _layout->paint.outline; }

void Label::setShadow(Color color, Vec2 offset, float blur) {
    _layout->paint.shadowColor = color;
    _layout->paint.shadowOffset = offset;
    _layout->paint.shadowBlur = blur > 0 ? std::min(blur, kWidestBlur) : 0;
    _layout->picture.stale = true;
}

void Label::changed() {
    _layout->stale = true;
    sizeChanged();
}

// Const, yet it can refresh the layout, because that lies behind a pointer. A new placing also
// outdates the picture, which was made from the old letters.
const Label::Layout& Label::layout() const {
    if (_layout->stale) {
        placeText(_text, _layout->style, _layout->placed);
        _layout->stale = false;
        _layout->picture.stale = true;
    }
    return *_layout;
}

Size Label::size() const { return layout().placed.size; }
size_t Label::letterCount() const { return layout().placed.letters.size(); }

Rect Label::letterBox(size_t index) const {
    const Layout& l = layout();
    if (index >= l.placed.letters.size()) return {};
    const PlacedLetter& letter = l.placed.letters[index];
    const Face& main = l.style.font->main();
    // Height and descent come from the main face, so letters from another face get boxes of equal
    // height. With ascent 0.8, descent 0.2 and size 20, the box starts 4 below the pen and is 20
    // high.
    return {letter.pen.x, letter.pen.y - main.descent * l.style.size,
            letter.glyph.advance * l.style.size * l.style.squeeze, (main.ascent + main.descent) * l.style.size};
}

void Label::setLetterColor(size_t index, Color color) {
    const size_t count = letterCount();
    if (index >= count) return;
    // New entries take the present text colour, and those already there stay. Colouring letter 2
    // of 5 first makes five entries, four of them in the text colour.
    _layout->paint.letterColors.resize(count, _layout->paint.color);
    _layout->paint.letterColors[index] = color;
    _layout->picture.stale = true;
}

void Label::draw(Renderer& renderer, const Affine& world, Color tint) {
    // Comes before the test, so the text is placed even when the renderer does not paint.
    layout();
    if (!renderer.paints()) return;
    Layout& l = *_layout;
    l.picture.update(l.placed, l.style, l.paint, world, tint);
    l.picture.draw(renderer);
}

}
