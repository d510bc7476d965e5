/*
 * Reads the package tables of each language into typed entries and answers lookups in them. load
 * must have run for a language before find can see its packages; it applies debug changes, checks
 * the names and leaves out rows that fail. Lookups hand out pointers and references into the
 * stored entries, so what a caller changes there stays changed. The functions at the end translate
 * between a package key and the language at its end.
 */
#include "src/Controllers/Download/Catalogue.h"

#include "engine/App.h"
#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/Tables.h"
#include "src/UI/Language/LanguageController.h"

#include <algorithm>

namespace ravo {

namespace {

Value readTable(const std::string& path) {
    // A file that cannot be read gives an empty table without a log line; a parse fault is logged,
    // and what the parser returned is still used.
    const auto text = app().files().read(path);
    if (!text) return {};
    std::string fault;
    Value table = json::parse(*text, &fault);
    if (!fault.empty()) log::error("{}: {}", path, fault);
    return table;
}

std::optional<Package> readPackage(const Value& pair) {
    if (!pair) return {};
    return Package(static_cast<int>(pair[0].asInt()), pair[1].asText());
}

BuildSizes readSizes(const Value& builds) {
    BuildSizes sizes;
    for (const auto& [contentId, bytes] : builds.fields()) sizes.emplace(contentId, bytes.asInt());
    return sizes;
}

RES_CONFIG readEntry(const Value& row) {
    // etc2 stays optional, so that a row without the field can be told from one that says 0.
    return {.version = row["version"].asInt(),
            .unzip_dir = readPackage(row["unzip_dir"]),
            .zip_file = readPackage(row["zip_file"]),
            .force = row["force"].asBool(),
            .force_type = row["force_type"].asText(),
            .zip_size = row["zip_size"].asInt(),
            .etc2 = row.has("etc2") ? std::optional(row["etc2"].asInt()) : std::nullopt,
            .language = row["language"].asText(),
            .in_apk = row["in_apk"].asBool(),
            .tc_mixed = row["tc_mixed"].asBool(),
            .latest_version = row["latest_version"].asText(),
            .old_versions = readSizes(row["old_versions"]),
            .pkg_versions = readSizes(row["pkg_versions"]),
            .etc2_versions = readSizes(row["etc2_versions"])};
}

/// "commontips/deep": always below the packages' root, never the root itself.
bool isFolder(std::string_view path) { return !path.empty() && std::ranges::all_of(splitStr(path, "/"), isPackageKey); }

/// What becomes part of an address or a folder. Only the catalogue itself may lead into folders, by `unzip_dir`.
bool isSafe(const Package& package, const RES_CONFIG& entry) {
    const auto isContentId = [](const auto& build) { return isPackageKey(build.first); };
    // Absent optional names pass. In the three size tables the content ids are checked, which are
    // the keys and not the sizes.
    return isPackageKey(package.key) && (!entry.zip_file || isPackageKey(entry.zip_file->key)) &&
           (!entry.unzip_dir || isFolder(entry.unzip_dir->key)) &&
           (entry.latest_version.empty() || isPackageKey(entry.latest_version)) &&
           std::ranges::all_of(entry.old_versions, isContentId) &&
           std::ranges::all_of(entry.pkg_versions, isContentId) &&
           std::ranges::all_of(entry.etc2_versions, isContentId);
}

void report(const char* msg, const Package& package) {
    libDebug::reportClientWarn(
        REPORT_CLIENT_WARN::DOWNLOAD_CONFIG,
        Value::map({{"msg", msg}, {"down_type", getDownType(package.type)}, {"down_key", package.key}}));
}

}

bool Catalogue::load(std::string_view language) {
    // False means that the language was there already and nothing was read. True does not promise
    // entries: the file may be missing or its rows left out.
    if (isLoaded(language)) return false;
    Entries& entries = _languages[std::string(language)];
    const std::string path = fmt::format("config/packages/{}", language);
    Value table = readTable(path + ".json");
    // The develop table changes single fields of a package and leaves its others alone. It has to
    // be merged before the rows are turned into entries below.
    if (state().appDebugMode)
        for (const auto& [type, packages] : readTable(path + ".develop.json").fields())
            for (const auto& [key, changes] : packages.fields())
                for (const auto& [field, value] : changes.fields()) table.edit(type).edit(key).set(field, value);
    for (const auto& [type, packages] : table.fields())
        for (const auto& [key, row] : packages.fields()) {
            // A type that maps to 0 is unknown, and its row is left out below.
            const Package package(getDownTypeEnum(type), key);
            RES_CONFIG entry = readEntry(row);
            if (package.type && isSafe(package, entry))
                entries.emplace(package, std::move(entry));
            else
                log::error("{}.json: {}/{} is left out: its type or a name in it is not allowed", path, type, key);
        }
    return true;
}

RES_CONFIG* Catalogue::find(const Package& package) {
    // English is searched first, so an entry there wins over one for the same package in the table
    // of the key's own language.
    for (const std::string_view language : {LANGUAGE::ENGLISH, getKeyLanguage(package.key)}) {
        const auto entries = _languages.find(language);
        if (entries == _languages.end()) continue;
        const auto entry = entries->second.find(package);
        if (entry != entries->second.end()) return &entry->second;
    }
    return nullptr;
}

RES_CONFIG* Catalogue::expect(const Package& package) {
    // A bad type or an empty key is reported in every mode, while a package that is merely missing
    // is reported only in debug mode.
    if (getDownType(package.type).empty() || package.key.empty()) {
        report("param_error", package);
        return nullptr;
    }
    RES_CONFIG* entry = find(package);
    const std::string_view language = getKeyLanguage(package.key);
    // While the key's language is not loaded, a missing entry is no surprise and goes unreported.
    if (!entry && state().appDebugMode && isLoaded(language) &&
        package != Package(DOWNLOAD_TYPE::SYSTEM, "commonfonts_german"))
        report("no_config", package);
    return entry;
}

void Catalogue::each(int type, const std::function<void(const Package&, RES_CONFIG&)>& seen) {
    // The empty key sorts before all others, so lower_bound lands on the first package of the type
    // and the walk ends where the type changes. This relies on packages being ordered by type
    // first.
    for (auto& [language, entries] : _languages)
        for (auto entry = entries.lower_bound({type, ""}); entry != entries.end() && entry->first.type == type; ++entry)
            seen(entry->first, entry->second);
}

void Catalogue::each(const std::function<void(const Package&, RES_CONFIG&)>& seen) {
    for (auto& [language, entries] : _languages)
        for (auto& [package, entry] : entries) seen(package, entry);
}

std::string getLanguageSuffix(std::string_view language) {
    std::string suffix = "_" + std::string(language);
    // Taken as unsigned char because tolower is undefined for negative values.
    std::ranges::transform(suffix, suffix.begin(), [](unsigned char c) { return std::tolower(c); });
    return suffix;
}

std::string_view getKeyLanguage(std::string_view key) {
    // In "commonfonts_german" the last mark is at 11, and "german" is compared with the language
    // names. A key without a mark, or with its last one at the very start, has no language.
    const size_t mark = key.rfind('_');
    if (mark == key.npos || mark == 0) return {};
    // Only the language's name is lowered, so a key with capitals in its ending does not match.
    const auto isSameLetter = [](unsigned char ofName, unsigned char ofKey) { return std::tolower(ofName) == ofKey; };
    // English is skipped because its keys carry no ending. The view returned belongs to the
    // language list, not to the key, and may outlive the key.
    for (const std::string_view language : LANGUAGE::ALL)
        if (language != LANGUAGE::ENGLISH && std::ranges::equal(language, key.substr(mark + 1), isSameLetter))
            return language;
    return {};
}

std::string getEnglishKey(std::string key, std::string_view language) {
    const std::string suffix = getLanguageSuffix(language);
    // Cuts out the first place where the suffix occurs, at the end or not: "commonfonts_german"
    // becomes "commonfonts". A key without it comes back unchanged.
    if (const size_t at = key.find(suffix); at != key.npos) key.erase(at, suffix.size());
    return key;
}

}
