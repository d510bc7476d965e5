#pragma once
// The texts of one language, by language key: "COMMON.days" is the key "days" of the group COMMON. A group is one file
// of the language's package, "language_german/src/German/Common_German_Language.json": a record of key to entry
// (LanguageEntry.h, docs/texts.md).

#include "engine/base/Value.h"

#include <map>
#include <span>
#include <string>

namespace ravo {

class LanguageStrings {
public:
    explicit LanguageStrings(std::string language) : _language(std::move(language)) {}
    const std::string& language() const { return _language; }

    bool has(std::string_view key) { return !stored(key).isNone(); }
    /// What the key's entry yields for these arguments; empty when there is no such key.
    std::string text(std::string_view key, std::span<const Value> arguments = {});

    /// Where a group's table lies, without the extension.
    static std::string tablePath(std::string_view group, std::string_view language);

private:
    const Value& stored(std::string_view key);
    const Value& group(std::string_view name);
    std::string _language;
    std::map<std::string, Value, std::less<>> _groups;
};

}
