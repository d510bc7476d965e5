#pragma once
// A text of the language tables with coloured words and an inline image:
//
//   "Collect <img> in <color=#FFE14D>any slot</color>\nto play %s!"

#include "engine/scene/Node.h"

namespace ravo {

/// Centred on its position, or hanging from it. It follows the player's language.
class RichTextLanguage : public Node {
public:
    struct Style {
        Color color{};
        float fontSize = 24;
        float maxWidth = 0;  ///< longer lines wrap; 0: no limit
        std::string image;   ///< for "<img>", as in Sprite::create; it is scaled to the line's height
        bool top = false;    ///< its position is the middle of its upper edge
    };
    struct Text {
        std::string string_key;
        std::vector<Value> string_value;
        std::vector<bool> string_value_language;  ///< true: that value is a language key itself
    };

    explicit RichTextLanguage(Style style);
    void setStringConfig(Text text);
    void setMarkup(std::string_view markup);  ///< a text that is not in the tables

private:
    void showText();
    Style _style;
    Text _text;
};

}
