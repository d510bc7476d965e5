#pragma once
// The texts of the kit's pieces: their styles, their languages, and the size that they keep to.

#include "engine/scene/Label.h"

#include <limits>

namespace ravo {

class Fields;

/// A label in one of the styles of docs/screens.md, or in the letters of a button's colour. Size 0 is the style's own.
Own<Label> makeStyledLabel(std::string_view style, float size = 0);
Own<Label> makeStyledLabel(const Fields& fields, std::string_view style, float size = 0);  ///< as a record asks for it
/// Gives it the words of a field: a text, a record of texts by language, or {"key": ...} of the string tables.
void setLabelWords(Label& label, Fields& fields, std::string_view key);
/// Whatever text it gets from now on shrinks to this width, and to the height if there is one.
void keepLabelWithin(Label& label, float width, float height = std::numeric_limits<float>::infinity());

}
