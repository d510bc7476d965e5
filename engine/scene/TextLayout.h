#pragma once
// Where each letter of a text stands: lines, wrapping, alignment. Knows nothing of drawing.

#include "engine/render/Fonts.h"
#include "engine/scene/Label.h"

namespace ravo {

struct TextStyle {
    Font* font = nullptr;
    float size = 18;
    float squeeze = 1;     ///< below 1: a narrower setting
    float lineHeight = 0;  ///< 0: the font's own
    Size box;              ///< a width wraps; a height of 0 follows the text
    Align across = Align::Left, down = Align::Center;
};

struct PlacedLetter {
    Glyph glyph;
    Vec2 pen;  ///< on the baseline, from the lower left of the whole text
    unsigned line;
};

struct PlacedText {
    std::vector<PlacedLetter> letters;  ///< without spaces and line breaks
    float lineHeight = 0;
    Size size;
};

/// Longer texts than this are cut: nobody reads them, and a hostile one would stop the game.
inline constexpr size_t kMostLetters = 10'000;

/// Closing marks and small kana never begin a line.
bool neverBeginsLine(char32_t character);

void placeText(std::string_view text, const TextStyle& style, PlacedText& placed);

}
