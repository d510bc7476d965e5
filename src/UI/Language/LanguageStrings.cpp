/*
 * Resolves a key to its text in one language. The part before the first dot names a group, whose
 * table is loaded from the language's package on first use and kept in `_groups`; the rest is
 * looked up in that table, and the entry found is parsed anew for each call of `text`.
 */
#include "src/UI/Language/LanguageStrings.h"

#include "engine/App.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/UI/Language/LanguageEntry.h"

#include <algorithm>

namespace ravo {

namespace {

/// "DAILY_MISSION" is kept in "DailyMission", "WT_SHORT_GAME" in "WTShortGame".
std::string fileStem(std::string_view group) {
    static constexpr std::string_view kShortForms[] = {"BYD", "EAO", "UGQ", "VIP", "WT"};
    std::string stem;
    while (!group.empty()) {
        std::string word(group.substr(0, group.find('_')));
        // Removes the underscore with the word; the last word has none, hence the `min`. From
        // "DAILY_MISSION" 6 characters go first, then the 7 that are left.
        group.remove_prefix(std::min(group.size(), word.size() + 1));
        if (std::ranges::find(kShortForms, word) == std::end(kShortForms))
            for (size_t i = 1; i < word.size(); ++i)
                if (word[i] >= 'A' && word[i] <= 'Z') word[i] += 'a' - 'A';
        stem += word;
    }
    return stem;
}

}

std::string LanguageStrings::tablePath(std::string_view group, std::string_view language) {
    std::string package = fmt::format("language_{}", language);
    std::ranges::transform(package, package.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + ('a' - 'A') : c; });
    // Only the package name is in lower case: "EAO" in "German" gives
    // "language_german/src/German_EAO/EAO_German_Language".
    const char* folderSuffix = group == "EAO" ? "_EAO" : "";
    return fmt::format("{}/src/{}{}/{}_{}_Language", package, language, folderSuffix, fileStem(group), language);
}

const Value& LanguageStrings::group(std::string_view name) {
    if (const auto known = _groups.find(name); known != _groups.end()) return known->second;
    DataPlace place(tablePath(name, _language));
    // A language need not have every group.
    if (!app().files().exists(place.file() + ".json")) return _groups[""];
    return _groups.emplace(name, readData(place)).first->second;
}

const Value& LanguageStrings::stored(std::string_view key) {
    const size_t dot = key.find('.');
    if (dot == std::string_view::npos) return _groups[""];
    // Further dots belong to the key: "A.b.c" is "b.c" in the group A.
    return group(key.substr(0, dot))[key.substr(dot + 1)];
}

std::string LanguageStrings::text(std::string_view key, std::span<const Value> arguments) {
    const Value& entry = stored(key);
    if (entry.isNone()) return {};
    return LanguageEntry::read(entry, DataPlace(key)).text(arguments, _language);
}

}
