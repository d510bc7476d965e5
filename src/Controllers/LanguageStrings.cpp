/*
 * Finds texts by language key and reads each group's file when it is first asked for. `text` and
 * `has` both go through `entryOf`, which splits the key and takes the entry from `group`. Groups
 * that were read stay in `_groups` for as long as the object lives.
 */
#include "src/Controllers/LanguageStrings.h"

#include "engine/App.h"
#include "engine/storage/Files.h"
#include "src/Common/FormatText.h"
#include "src/UI/CreatorUI/DataFile.h"

#include <algorithm>

namespace ravo {

namespace {

/// "DAILY_MISSION" is kept in "DailyMission", "WT_SHORT_GAME" in "WTShortGame".
std::string fileStem(std::string_view group) {
    static constexpr std::string_view kShortForms[] = {"BYD", "EAO", "UGQ", "VIP", "WT"};
    std::string stem;
    while (!group.empty()) {
        std::string word(group.substr(0, group.find('_')));
        // The last word has no underscore behind it: for "VIP" the step would be 4 with 3
        // characters left, so it is cut to what remains.
        group.remove_prefix(std::min(group.size(), word.size() + 1));
        if (std::ranges::find(kShortForms, word) == std::end(kShortForms))
            for (size_t i = 1; i < word.size(); ++i)
                if (word[i] >= 'A' && word[i] <= 'Z') word[i] += 'a' - 'A';
        stem += word;
    }
    return stem;
}

}

// The references stay valid while further groups are read, because a map doesn't move its entries.
const Value& LanguageStrings::group(std::string_view name) {
    if (const auto known = _groups.find(name); known != _groups.end()) return known->second;
    std::string package = "language_" + _language;
    std::ranges::transform(package, package.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; });
    const std::string folder = name == "EAO" ? _language + "_EAO" : _language;
    DataPlace place(package + "/src/" + folder + "/" + fileStem(name) + "_" + _language + "_Language");
    // A package that is still to come is no fault: its texts are empty until then.
    if (!app().files().exists(place.file() + ".json")) return _groups[""];
    // Only a file that exists is kept under its name. A missing one is looked for again at the
    // next call, so its texts appear once the package is there.
    return _groups.emplace(name, readData(place)).first->second;
}

const Value& LanguageStrings::entryOf(std::string_view key) {
    static const Value none;
    const size_t dot = key.find('.');
    // Only the first dot divides: "A.b.c" is the key "b.c" of group A.
    return dot == std::string_view::npos ? none : group(key.substr(0, dot))[key.substr(dot + 1)];
}

bool LanguageStrings::has(std::string_view key) { return !entryOf(key).isNone(); }

std::string LanguageStrings::text(std::string_view key, std::span<const Value> values) {
    const Value& entry = entryOf(key);
    if (!entry.isList()) return values.empty() ? entry.asText() : formatText(entry.text(), values);
    if (values.empty()) return {};
    // Pieces count from 1, so the value 2 reads index 1. Values after the first fill the
    // placeholders of that piece.
    const Value& piece = entry[values.front().asInt() - 1];
    return values.size() == 1 ? piece.asText() : formatText(piece.text(), values.subspan(1));
}

}
