#pragma once
// What the resource server offers to this install: config/packages/<Language>.json, type name -> key -> entry, written
// by the packing tool. The English one is always loaded. Packages of another language end in its name, "lobby_german".

#include "src/Common/DownloadTypes.h"

#include <functional>
#include <map>

namespace ravo {

using BuildSizes = std::map<std::string, int64_t, std::less<>>;  ///< content id -> bytes of the zip that starts from it

/// One package as it is published. What is changed here counts for the rest of the run.
struct RES_CONFIG {
    int64_t version = 0;               ///< a number from 2 on, or a DOWNLOAD_TAG; 0: none
    std::optional<Package> unzip_dir;  ///< lies in the folder of this package
    std::optional<Package> zip_file;   ///< is published under the name of this package
    bool force = false;                ///< the lobby waits for it
    std::string force_type;            ///< a DOWN_FORCE_TYPE
    int64_t zip_size = 0;              ///< bytes
    std::optional<int64_t> etc2;       ///< bytes with compressed textures; none: there are no such; 0: under test
    std::string language;              ///< of a language's package: "German"
    bool in_apk = false;               ///< this very version came with the install
    bool tc_mixed = false;             ///< may hold textures of either kind
    std::string latest_version;        ///< content id of the newest build; empty: there are only whole zips
    BuildSizes old_versions, pkg_versions, etc2_versions;  ///< by DOWN_ZIP_TYPE: fetched before, installed, compressed

    const Package& unpacksAs(const Package& self) const { return unzip_dir ? *unzip_dir : self; }
    const Package& publishedAs(const Package& self) const { return zip_file ? *zip_file : self; }
};

class Catalogue {
public:
    /// True when it was not loaded before. A debug build lays config/packages/<Language>.develop.json over it.
    bool load(std::string_view language);
    bool isLoaded(std::string_view language) const { return _languages.contains(language); }

    /// nullptr: not offered, or in a language that is not loaded.
    RES_CONFIG* find(const Package& package);
    const RES_CONFIG* find(const Package& package) const { return const_cast<Catalogue*>(this)->find(package); }
    /// The same for who counts on it: a package that is missing is reported in debug builds.
    RES_CONFIG* expect(const Package& package);

    void each(int type, const std::function<void(const Package&, RES_CONFIG&)>& seen);
    void each(const std::function<void(const Package&, RES_CONFIG&)>& seen);

private:
    using Entries = std::map<Package, RES_CONFIG>;
    std::map<std::string, Entries, std::less<>> _languages;
};

/// "_german" for "German".
std::string getLanguageSuffix(std::string_view language);
/// The language in whose name the key ends; empty for an English one.
std::string_view getKeyLanguage(std::string_view key);
/// "lobby" for "lobby_german": the package that this one is the translation of.
std::string getEnglishKey(std::string key, std::string_view language);

}
