/*
 * Turns a small markup into a centred block of child nodes. parseMarkup cuts the string into
 * pieces, makePiece builds a node for each word or image, and setMarkup lays them out from the
 * left, then centres each line once the widest is known. A text from the language tables is kept
 * by setStringConfig, and showText looks it up again when the language controller calls back.
 */
#include "src/UI/RichTextLanguage.h"

#include "engine/base/Utf8.h"
#include "engine/scene/Label.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/TextLayout.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>
#include <charconv>

namespace ravo {

namespace {

constexpr float kRichLineHeight = 1.3f, kRichSpaceWidth = 0.28f;  // of the font size

/// What is never broken across lines.
struct RichPiece {
    enum class Kind { Word, Image, Space, LineBreak } kind;
    std::string_view text = {};
    Color color = {};
};

bool skipTag(std::string_view& markup, std::string_view tag) {
    if (!markup.starts_with(tag)) return false;
    markup.remove_prefix(tag.size());
    return true;
}

// Changes its arguments only on a full match: the opening, six hex digits up to index 13, and '>'
// at 14. FFE14D gives 255, 225, 77.
bool readColorTag(std::string_view& markup, Color& color) {
    constexpr std::string_view kOpening = "<color=#";
    constexpr size_t kEnd = kOpening.size() + 6;
    if (!markup.starts_with(kOpening) || markup.size() <= kEnd || markup[kEnd] != '>') return false;
    uint32_t rgb = 0;
    if (std::from_chars(&markup[kOpening.size()], &markup[kEnd], rgb, 16).ptr != &markup[kEnd]) return false;
    color = {static_cast<uint8_t>(rgb >> 16), static_cast<uint8_t>(rgb >> 8), static_cast<uint8_t>(rgb), 255};
    markup.remove_prefix(kEnd + 1);
    return true;
}

/// In bytes. A Chinese or Japanese character is a word of its own.
size_t firstWordLength(std::string_view text) {
    const auto isWide = [](char lead) { return static_cast<uint8_t>(lead) >= 0xE3; };
    const auto endsWord = [&](char byte) { return byte == ' ' || byte == '\n' || byte == '<' || isWide(byte); };
    const auto continues = [](char byte) { return (static_cast<uint8_t>(byte) & 0xC0) == 0x80; };
    // Starts at one, so a '<' that opens no known tag is taken as text and the loop in parseMarkup
    // still moves on.
    size_t length = 1;
    while (length < text.size() && (isWide(text[0]) ? continues(text[length]) : !endsWord(text[length]))) ++length;
    return length;
}

std::vector<RichPiece> parseMarkup(std::string_view markup, Color plain) {
    using enum RichPiece::Kind;
    // The words point into `markup`, so its buffer must outlive the pieces.
    std::vector<RichPiece> pieces;
    Color color = plain;
    while (!markup.empty()) {
        if (readColorTag(markup, color)) continue;
        if (skipTag(markup, "</color>")) {
            // Colours do not nest: the closing tag goes back to the plain colour.
            color = plain;
        } else if (skipTag(markup, "<img>")) {
            pieces.push_back({Image});
        } else if (skipTag(markup, " ")) {
            pieces.push_back({Space});
        } else if (skipTag(markup, "\n")) {
            pieces.push_back({LineBreak});
        } else {
            pieces.push_back({Word, markup.substr(0, firstWordLength(markup)), color});
            markup.remove_prefix(pieces.back().text.size());
        }
    }
    return pieces;
}

/// A closing mark hangs over the end of its line rather than begin the next.
bool hangs(const RichPiece& piece) {
    size_t at = 0;
    return piece.kind == RichPiece::Kind::Word && neverBeginsLine(utf8::next(piece.text, at));
}

Own<Node> makePiece(const RichPiece& piece, const RichTextLanguage::Style& style) {
    if (piece.kind == RichPiece::Kind::Word) {
        auto word = Label::ttf("fonts/text.ttf", style.fontSize, piece.text);
        word->setTextColor(piece.color);
        return word;
    }
    Own<Sprite> image = style.image.empty() ? nullptr : Sprite::create(style.image);
    // An image 156 high at font size 24 gets 24 * 1.3 / 156 = 0.2. The floor of 1 avoids a
    // division by zero.
    if (image) image->setScale(style.fontSize * kRichLineHeight / std::max(1.0f, image->size().height));
    return image;
}

}

RichTextLanguage::RichTextLanguage(Style style) : _style(std::move(style)) {
    setAnchor({0.5f, _style.top ? 1 : 0.5f});
    LanguageController::getInstance().updateLanguageByFunc(*this, [this](std::string_view) { showText(); });
}

void RichTextLanguage::setStringConfig(Text text) {
    _text = std::move(text);
    showText();
}

void RichTextLanguage::showText() {
    // Without a key there is nothing to look up; a text given only to setMarkup stays as it is
    // when the language changes.
    if (_text.string_key.empty()) return;
    auto& languages = LanguageController::getInstance();
    // A copy, so _text keeps the keys for the next language. Values beyond the end of the flags
    // are used as they are.
    std::vector<Value> values = _text.string_value;
    for (size_t i = 0; i < std::min(values.size(), _text.string_value_language.size()); ++i)
        if (_text.string_value_language[i]) values[i] = languages.getLanguageString(values[i].text());
    setMarkup(languages.getLanguageString(_text.string_key, values));
}

void RichTextLanguage::setMarkup(std::string_view markup) {
    struct Line {
        std::vector<Node*> nodes;
        float width = 0;
    };
    removeAllChildren();
    // Never empty, so back() and max_element are valid even for empty markup, which measures one
    // line high.
    std::vector<Line> lines(1);
    // Width of the spaces since the last node. It is added only between two nodes of a line, so
    // spaces at either end take no room.
    float gap = 0;
    for (const RichPiece& piece : parseMarkup(markup, _style.color)) {
        if (piece.kind == RichPiece::Kind::LineBreak) {
            lines.emplace_back();
        } else if (piece.kind == RichPiece::Kind::Space) {
            gap += _style.fontSize * kRichSpaceWidth;
        } else if (Node* node = addChild(makePiece(piece, _style))) {
            const float width = node->size().width * node->scale().x;
            // With a limit of 200, a line of 150, a gap of 6.72 and a word of 50 make 206.72, so
            // the word wraps. A mark hangs only when no space precedes it.
            const bool fits = _style.maxWidth <= 0 || lines.back().width + gap + width <= _style.maxWidth ||
                              (gap == 0 && hangs(piece));
            if (!fits && !lines.back().nodes.empty()) lines.emplace_back();
            Line& line = lines.back();
            if (!line.nodes.empty()) line.width += gap;
            node->setPosition({line.width + width / 2, 0});
            line.nodes.push_back(node);
            line.width += width;
            gap = 0;
        }
    }

    const float lineHeight = _style.fontSize * kRichLineHeight;
    const Size box{std::ranges::max_element(lines, {}, &Line::width)->width,
                   lineHeight * static_cast<float>(lines.size())};
    setSize(box);
    float y = box.height - lineHeight / 2;
    for (const Line& line : lines) {
        for (Node* node : line.nodes) node->setPosition({node->position().x + (box.width - line.width) / 2, y});
        y -= lineHeight;
    }
}

}
