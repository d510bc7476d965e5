/*
 * Checks the language tables against each other and against the keys that data and code use. The
 * constructor must run first: it reads every table into _groups, by stem and then by language, and
 * compares each group with its English table. checkKeysUsedIn and checkRewardKinds then look keys
 * up in those groups through hasEnglish. Whatever is wrong is gathered in _faults and stops
 * nothing, so one run tells of everything.
 */
#include "tools/checkres/StringTables.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/base/Utf8.h"
#include "engine/render/Fonts.h"
#include "engine/storage/Files.h"
#include "src/Common/DataFile.h"
#include "src/Controllers/Reward/CommonReward.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>
#include <fstream>

namespace ravo {

namespace {

/// The kinds of a text's placeholders, in their order: "sd". A percent sign before anything else is text.
std::string placeholders(std::string_view text) {
    std::string kinds;
    // Stops one short of the end, since a percent sign there has no kind after it.
    for (size_t i = 0; i + 1 < text.size(); ++i) {
        if (text[i] != '%') continue;
        const char kind = text[i + 1];
        if (kind == 's' || kind == 'd') kinds += kind;
        // Skips the second sign too, or "%%d" would count as a "d". "%s has 5%% of %d" gives "sd".
        if (kind == '%') ++i;
    }
    return kinds;
}

// Only points into a LanguageEntry, which must outlive it.
struct Wording {
    std::string_view text;
    const std::vector<size_t>& takes;
};

/// Every text that an entry holds.
std::vector<Wording> wordings(const LanguageEntry& entry) {
    std::vector<Wording> all;
    const auto add = [&all](const LanguagePiece& piece) {
        all.push_back({piece.text, piece.takes});
        if (piece.one) all.push_back({*piece.one, piece.takes});
    };
    for (const auto& [name, piece] : entry.texts) add(piece);
    for (const auto* lists : {&entry.lists, &entry.portrait})
        for (const auto& [name, pieces] : *lists) std::ranges::for_each(pieces, add);
    return all;
}

/// Which values the whole entry uses, and as what: "1 as %s, 2 as %d".
std::string usedValues(const LanguageEntry& entry) {
    // The set drops repeated uses and sorts by value, so languages may order their words
    // differently. "%s %d" that takes {1, 0} gives "1 as %d, 2 as %s", and so does "%d %s" that
    // takes nothing.
    std::set<std::pair<size_t, char>> uses;
    for (const auto& [text, takes] : wordings(entry)) {
        const std::string kinds = placeholders(text);
        // Where takes names no value for a placeholder, its own position counts.
        for (size_t i = 0; i < kinds.size(); ++i) uses.emplace(i < takes.size() ? takes[i] : i, kinds[i]);
    }
    std::string told;
    for (const auto& [index, kind] : uses)
        told += fmt::format("{}{} as %{}", told.empty() ? "" : ", ", index + 1, kind);
    return told.empty() ? "none" : told;
}

/// Whether a caller gets an answer from both for the same line counts, tasks, fields or variants.
bool haveSameShape(const LanguageEntry& a, const LanguageEntry& b) {
    const auto sameName = [](const auto& left, const auto& right) { return left.first == right.first; };
    // Only the names within texts and lists are compared, in their order. The wording may differ,
    // and so may the number of pieces under a name.
    return a.shape == b.shape && a.fallsBack == b.fallsBack && std::ranges::equal(a.texts, b.texts, sameName) &&
           std::ranges::equal(a.lists, b.lists, sameName);
}

/// The names that stand twice in one record of a JSON text. The reader lets the later one win without a word.
std::vector<std::string_view> repeatedNames(std::string_view json) {
    std::vector<std::string_view> repeated;
    // A stack with one set of names for each open record, so the same name in an inner and an
    // outer record is no repetition. {"a": {"b": 1}, "b": 2, "a": 3} yields just "a".
    std::vector<std::set<std::string_view>> records;
    std::string_view lastText;
    for (size_t i = 0; i < json.size(); ++i) {
        if (json[i] == '"') {
            // Texts are stepped over whole, so braces and colons inside them do not count. A
            // backslash takes the next character with it, which keeps an escaped quote from ending
            // the text.
            const size_t start = ++i;
            while (i < json.size() && json[i] != '"') i += json[i] == '\\' ? 2 : 1;
            lastText = json.substr(start, i - start);
        } else if (json[i] == '{') {
            records.emplace_back();
        } else if (json[i] == '}' && !records.empty()) {
            records.pop_back();
        } else if (json[i] == ':' && !records.empty() && !records.back().insert(lastText).second) {
            // A colon outside a text makes the last text a name. The views point into json, which
            // the caller has to keep.
            repeated.push_back(lastText);
        }
    }
    return repeated;
}

// The views point into the line that was searched and hold only until the next one is read.
struct WrittenKey {
    std::string_view group, key;
    bool isStem;  ///< the code adds the rest
};

/// The texts of the form "GROUP.key" in one line of code or data.
std::vector<WrittenKey> writtenKeys(std::string_view line) {
    constexpr std::string_view kGroupLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZ_";
    constexpr std::string_view kKeyLetters = "abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_";
    constexpr std::string_view kExtensions[] = {"fnt", "jpg", "json", "md", "mp3", "plist", "png", "ttf", "txt", "zip"};
    std::vector<WrittenKey> keys;
    // Leaves out a comment. The blank is part of the mark, so the two slashes of a web address do
    // not cut the line.
    line = line.substr(0, line.find("// "));
    // Every quote is tried as an opening one. A closing quote seldom has a group and a dot behind
    // it, and then the checks below decide.
    for (size_t quote = line.find('"'); quote != line.npos; quote = line.find('"', quote + 1)) {
        const size_t dot = line.find_first_not_of(kGroupLetters, quote + 1);
        // The group needs at least two letters: with the quote at 0, the dot may stand at 3 or
        // later.
        if (dot == line.npos || line[dot] != '.' || dot < quote + 3) continue;
        const size_t end = line.find_first_not_of(kKeyLetters, dot + 1);
        // The key must run up to the closing quote or to a brace where a value is filled in.
        // Anything else is ordinary text.
        if (end == line.npos || (line[end] != '"' && line[end] != '{')) continue;
        const std::string_view key = line.substr(dot + 1, end - dot - 1);
        const bool beginsSmall = !key.empty() && key.front() >= 'a' && key.front() <= 'z';  // an event's name does not
        // Without the extensions "README.md" would pass for the key "md" of a group "README".
        if (!beginsSmall || std::ranges::count(kExtensions, key) > 0) continue;
        const std::string_view rest = line.substr(end);
        const bool isStem =
            key.ends_with('_') || rest.starts_with('{') || rest.starts_with("\" +") || rest.starts_with("\") +");
        // "SHOP.pack_" + id gives the group "SHOP" and the stem "pack_"; "SHOP.pack{}" gives the
        // stem "pack".
        keys.push_back({line.substr(quote + 1, dot - quote - 1), key, isStem});
    }
    return keys;
}

/// "CommonPop", of "language_german/src/German/CommonPop_German_Language".
std::string groupStem(std::string_view path) {
    const std::string_view name = path.substr(path.rfind('/') + 1);
    return std::string(name.substr(0, name.find('_')));
}

}

StringTables::StringTables(const std::set<std::string>& files) {
    for (const std::string& file : files) {
        for (const std::string_view language : LANGUAGE::ALL) {
            if (!file.ends_with(fmt::format("_{}_Language.json", language))) continue;
            const std::string path = file.substr(0, file.rfind('.'));
            _groups[groupStem(path)].emplace(language, read(path));
        }
    }
    // Waits until all files are read, since the English table may come after those it is compared
    // with.
    for (const auto& [stem, group] : _groups) compareLanguages(group);
}

StringTables::Table StringTables::read(const std::string& path) {
    Table table{path, {}};
    // Catches what the loader logs about this table while it is read; those lines become faults
    // below.
    const log::Capture log;
    DataPlace place(path);
    for (const auto& [key, stored] : readData(place).fields()) {
        const DataPlace::Step step(place, key);
        const auto added = table.entries.emplace(key, LanguageEntry::read(stored, place)).first;
        checkPieces(path, key, added->second);
    }
    for (const std::string& line : log.lines()) _faults.push_back(line);
    // Repeated names can be found only in the raw text, as the parsed fields no longer show them.
    const std::string json = app().files().read(path + ".json").value_or("");
    for (const std::string_view name : repeatedNames(json)) fault(path, name, "is defined twice");
    return table;
}

void StringTables::checkPieces(const std::string& path, std::string_view key, const LanguageEntry& entry) {
    Font& font = app().fonts().font("");
    for (const auto& [text, takes] : wordings(entry)) {
        // An empty takes means that the values come in their own order, so there is no count to
        // hold the text to. Values that a text leaves unused are allowed.
        if (!takes.empty() && placeholders(text).size() > takes.size())
            fault(path, key, "has more placeholders than it takes values");
        for (size_t at = 0; at < text.size();) {
            const char32_t character = utf8::next(text, at);
            // Glyph 0 is the one a font shows for a missing character. A line break needs no
            // glyph.
            if (character != '\n' && font.glyph(character).index == 0)
                fault(path, key, fmt::format("no font has U+{:04X}", static_cast<uint32_t>(character)));
        }
    }
}

void StringTables::compareLanguages(const Group& group) {
    // Without an English table there is no measure, and the group is passed over. English also
    // meets itself in the loop, which yields no fault.
    const auto foundEnglish = group.find(LANGUAGE::ENGLISH);
    if (foundEnglish == group.end()) return;
    for (const auto& [language, table] : group) {
        for (const auto& [key, english] : foundEnglish->second.entries) {
            const auto own = table.entries.find(key);
            if (own == table.entries.end()) {
                // Only Chinese must have every English key. Another language may lack some, but
                // what it has must match in shape and values.
                if (language == LANGUAGE::CHINESE) fault(table.path, key, "is missing; English has it");
            } else if (!haveSameShape(own->second, english)) {
                fault(table.path, key, "has another shape than in English");
            } else if (const std::string used = usedValues(own->second); used != usedValues(english)) {
                fault(table.path, key, fmt::format("uses the values {}; English uses {}", used, usedValues(english)));
            }
        }
    }
}

bool StringTables::hasEnglish(std::string_view group, std::string_view key, bool isStem) const {
    const std::string path = LanguageStrings::tablePath(group, LANGUAGE::ENGLISH);
    const auto languages = _groups.find(groupStem(path));
    if (languages == _groups.end()) return false;
    const auto english = languages->second.find(LANGUAGE::ENGLISH);
    // Tables in different folders may share a stem, so the path must also be the one that belongs
    // to the group.
    if (english == languages->second.end() || english->second.path != path) return false;

    const auto& entries = english->second.entries;
    if (entries.contains(key)) return true;
    // The key itself is absent, so the first entry after it is longer if it starts with the key,
    // and the character read below exists. For "task", "task1" is enough; "tasks" is so only for a
    // stem. Digits sort before letters and the underscore, so a numbered key comes ahead of those.
    const auto next = entries.lower_bound(key);
    if (next == entries.end() || !next->first.starts_with(key)) return false;
    const char following = next->first[key.size()];
    return isStem || (following >= '0' && following <= '9');  // numbered keys are named by their stem
}

void StringTables::checkKeysUsedIn(const std::filesystem::path& folder) {
    // Sorted, so that the faults come in the same order on every run.
    std::set<std::filesystem::path> files;
    for (const auto& each : std::filesystem::recursive_directory_iterator(folder)) {
        const auto extension = each.path().extension();
        if (extension == ".json" || extension == ".cpp" || extension == ".h") files.insert(each.path());
    }
    for (const auto& file : files) {
        std::ifstream lines(file);
        for (std::string line; std::getline(lines, line);)
            for (const auto& [group, key, isStem] : writtenKeys(line))
                if (!hasEnglish(group, key, isStem))
                    fault(file.lexically_relative(folder).string(), fmt::format("{}.{}", group, key),
                          "has no English text");
    }
}

void StringTables::checkRewardKinds() {
    for (const RewardKind& kind : rewardKinds()) {
        const std::string key = getCommonRewardInfoConfig(kind.name)["string_key"].asText();
        const size_t dot = key.find('.');
        // A key without a dot names no group and is not looked up. The rest must exist whole or
        // numbered, as no code adds to them here.
        if (dot != key.npos && !hasEnglish(key.substr(0, dot), key.substr(dot + 1), false))
            fault("reward kind " + kind.name, key, "has no English text");
    }
}

void StringTables::fault(std::string_view file, std::string_view key, std::string_view what) {
    _faults.push_back(fmt::format("{}: {}: {}", file, key, what));
}

}
