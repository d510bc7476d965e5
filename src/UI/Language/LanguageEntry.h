#pragma once
// One entry of a string table: how it is stored, and which text it yields for a caller's arguments. docs/texts.md.

#include "engine/base/Value.h"

#include <map>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace ravo {

class DataPlace;

/// What one label shows.
struct LanguagePiece {
    std::string text;
    std::optional<std::string> one;  ///< in place of `text` when the first value that it takes is 1
    std::vector<size_t> takes;       ///< the values for its placeholders, from 0; empty: all, in their order

    /// Without values it comes back as it is stored.
    std::string filled(std::span<const Value> values) const;
};

struct LanguageEntry {
    /// With the arguments that each shape expects. An index counts from 1.
    enum class Shape {
        Text,      ///< (values)
        Pieces,    ///< (index, values)
        Lines,     ///< (line count, index, values)
        Tasks,     ///< (task, index, values)
        Fields,    ///< (field) or (field, index, values)
        Variants,  ///< (index, variant)
        DayHour,   ///< (days, hours)
        Date,      ///< (seconds since 1970)
    };
    using Lists = std::map<std::string, std::vector<LanguagePiece>, std::less<>>;

    Shape shape = Shape::Text;
    std::map<std::string, LanguagePiece, std::less<>> texts;  ///< by field; an entry's only text is under ""
    Lists lists;             ///< by line count, task, field or variant; an entry's only list is under ""
    Lists portrait;          ///< in place of `lists` while the screen is upright
    bool fallsBack = false;  ///< an index without a piece yields the first piece

    /// What is wrong with the stored form is reported at `place`; such a part yields the empty text.
    static LanguageEntry read(const Value& stored, const DataPlace& place);

    /// Never fails: arguments that lead to no piece yield the empty text. A date is written in `language`.
    std::string text(std::span<const Value> arguments, std::string_view language) const;
};

}
