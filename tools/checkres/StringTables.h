#pragma once
// Checks the string tables of all languages: each entry, the languages against each other, and the keys in use.

#include "src/UI/Language/LanguageEntry.h"

#include <filesystem>
#include <set>

namespace ravo {

class StringTables {
public:
    /// Reads and checks the string tables among these data files.
    explicit StringTables(const std::set<std::string>& files);

    /// Every language key that is written out in the code and data below `folder` needs an English text.
    void checkKeysUsedIn(const std::filesystem::path& folder);
    void checkRewardKinds();  ///< each needs an English description

    const std::vector<std::string>& faults() const { return _faults; }  ///< "<file>: <key>: <what>"

private:
    struct Table {
        std::string path;
        std::map<std::string, LanguageEntry, std::less<>> entries;
    };
    using Group = std::map<std::string, Table, std::less<>>;  ///< by language

    Table read(const std::string& path);
    void checkPieces(const std::string& path, std::string_view key, const LanguageEntry& entry);
    void compareLanguages(const Group& group);
    bool hasEnglish(std::string_view group, std::string_view key, bool isStem) const;
    void fault(std::string_view file, std::string_view key, std::string_view what);

    std::map<std::string, Group> _groups;  ///< by the stem of their files: "CommonPop"
    std::vector<std::string> _faults;
};

}
