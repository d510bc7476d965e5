#pragma once
// Labels for numbers and short texts.

#include "engine/scene/Label.h"

#include <optional>

namespace ravo {

namespace FONTS {
/// By the font's name: "sys" is the default font, a ".fnt" file a bitmap font, any other file a TrueType font. A
/// missing file gives a plain label of size 30, and an error in a debug build.
Own<Label> create(std::string_view font, std::string_view text = {}, float size = 0);
}

struct NumberLook {
    float fontSize = 0;
    std::string prev;                ///< stands in front: "X1.23M"
    bool showAll = false;            ///< every digit
    std::optional<int> formatCount;  ///< in place of these two: the longest form that fits so many characters
    bool isNormal = false;           ///< or: the value as it is, a text too
};
/// A number behind its prefix.
class NumberFont : public Node {
public:
    NumberFont(std::string_view font, NumberLook look = {}, const Value& value = {});
    std::string setString(const Value& value);  ///< what it now shows
    void setAnchorPoint(Vec2 anchor) { _label->setAnchor(anchor); }

private:
    NumberLook _look;
    Handle<Label> _label;
};

/// As wide as it shows; 0 without a label.
inline float getFntWidth(const Node* label) { return label ? label->size().width * label->scale().x : 0; }

/// The few labels whose words change with the language without a text key: what stands there now, which is the
/// English label where the player's language has nothing under that number.
Label* localize(Label& english, int index);

}
