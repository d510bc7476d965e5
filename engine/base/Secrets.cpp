/*
 * Copies a Value without the fields and arguments whose names mark them as confidential.
 * withoutSecrets() walks lists and maps and asks naming() about each key; texts go to cleanText(),
 * which sends parsed JSON back through withoutSecrets() or else strips name=value arguments. The
 * judgement rests on names, not on what a value looks like.
 */
#include "engine/base/Secrets.h"

#include <algorithm>
#include <cctype>

namespace ravo {

namespace {

enum class Naming { Open, Token, Secret };

Naming naming(std::string_view name) {
    std::string plain;
    // Drops case and punctuation, so "Access-Token" and "access_token" both become "accesstoken".
    for (const unsigned char c : name)
        if (std::isalnum(c)) plain += static_cast<char>(std::tolower(c));
    const auto names = [&](std::string_view part) { return plain.find(part) != plain.npos; };
    constexpr std::string_view secrets[] = {"credential", "password",  "passwd",       "secret",
                                            "receipt",    "signature", "authcode",     "apikey",
                                            "privatekey", "cookie",    "authorization"};
    if (std::ranges::any_of(secrets, names)) return Naming::Secret;
    if (plain == "email" || plain.ends_with("phonenum")) return Naming::Secret;  // personal data, and the phone's code
    return names("token") ? Naming::Token : Naming::Open;
}

bool isNameChar(unsigned char c) { return std::isalnum(c) || c == '_' || c == '-'; }

/// "https://host/?access_token=abc&id=7" keeps its id.
std::string withoutSecretArguments(std::string_view text) {
    // In the example above, the text up to and including the first = is copied and `from` jumps to
    // the &. The name id is open, so the rest is copied whole and the result ends in
    // "?access_token=&id=7".
    std::string kept;
    size_t from = 0;
    for (size_t at = text.find('='); at != text.npos; at = text.find('=', at + 1)) {
        size_t name = at;
        while (name > from && isNameChar(text[name - 1])) --name;
        if (naming(text.substr(name, at - name)) == Naming::Open) continue;
        kept += text.substr(from, at + 1 - from);
        from = std::min(text.find_first_of("&;, \t\r\n\"'", at + 1), text.size());
        // The loop adds one, so the search resumes at the delimiter and not inside the removed
        // value.
        at = from - 1;
    }
    return kept += text.substr(from);
}

Value cleanText(const Value& value) {
    const std::string_view text = value.text();
    const size_t first = text.find_first_not_of(" \t\r\n");
    if (first != text.npos && (text[first] == '{' || text[first] == '['))
        if (const Value inner = json::parse(text)) return json::write(withoutSecrets(inner));
    if (text.find('=') == text.npos) return value;
    return withoutSecretArguments(text);
}

}

Value withoutSecrets(const Value& value) {
    if (value.isText()) return cleanText(value);
    if (value.isList()) {
        Value kept = Value::list();
        for (const Value& item : value.items()) kept.push(withoutSecrets(item));
        return kept;
    }
    if (!value.isMap()) return value;
    Value kept = Value::map();
    for (const auto& [key, field] : value.fields()) {
        const Naming names = naming(key);
        // A token that is a number is kept; one that is a text, list or map is left out with all
        // it holds.
        if (names == Naming::Open || (names == Naming::Token && field.isNumber())) kept.set(key, withoutSecrets(field));
    }
    return kept;
}

}
