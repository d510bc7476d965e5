#pragma once
// The texts of one language, by language key: "COMMON.days" is the key "days" of the group COMMON. A group is one file
// of the language's package, "language_german/src/German/Common_German_Language.json": a record of key to text, or to a
// list of pieces that a screen lays out on several labels.

#include "engine/base/Value.h"

#include <map>
#include <span>
#include <string>

namespace ravo {

class LanguageStrings {
public:
    explicit LanguageStrings(std::string language) : _language(std::move(language)) {}
    const std::string& language() const { return _language; }

    /// Without values the text as it is stored; with values they fill its placeholders. For pieces the first value
    /// picks one, from 1. Empty when there is none.
    std::string text(std::string_view key, std::span<const Value> values = {});
    bool has(std::string_view key);

private:
    const Value& entryOf(std::string_view key);
    const Value& group(std::string_view name);
    std::string _language;
    std::map<std::string, Value, std::less<>> _groups;
};

}
