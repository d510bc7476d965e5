#pragma once
// What this device holds: each package's folder, and the records in the settings that say what is in it. They outlive
// the run. The packages' names are never from outside unchecked: whoever calls has found the package in the catalogue.

#include "src/Controllers/Download/Catalogue.h"

#include <set>

namespace ravo {

/// Kinds of textures.
namespace libTC {
namespace FORMAT {
inline constexpr std::string_view PNG = "png", ETC2 = "etc2";
}
bool isTCFormatEnable(std::string_view format);  ///< this install can draw it
std::string getTextureExt(std::string_view format);
std::string_view getResTCFormat(const RES_CONFIG& config);  ///< which one this device fetches
}

/// The zip that brings a package up to date with the fewest bytes.
struct ZipChoice {
    ZipKind kind;
    /// What is odd about the package's folder: "no_res", it is gone; "old_res", it holds another build than was fetched
    /// last; "pkg_res", there is one although the build came with the install. Else empty.
    std::string_view finding = {};
};

class InstalledPackages {
public:
    /// The version of the catalogue is in place: its marker file, and the record of its digest.
    bool holds(const Package& package, const RES_CONFIG& config);
    void removeVersion(const Package& package, const RES_CONFIG& config);  ///< forgets that record: it is to be fetched
    /// Forgets all records of the package; its files stay. True when it had a version.
    bool clearResCacheVersion(const Package& package, const RES_CONFIG* config);
    /// The version that was fetched is in place.
    void store(const Package& package, const RES_CONFIG& config);

    /// The package's folder, a full path that ends in "/".
    std::string getResLocalAbsPath(const Package& package, const RES_CONFIG& config) const;
    /// The install has the catalogue's version. Older files that were fetched would be found before it: they go.
    void dropHidingFolder(const Package& package, const RES_CONFIG& config);

    std::string getResLocalTCFormat(const Package& package) const;  ///< of what lies there
    std::string commit(const Package& package) const;  ///< content id of what was fetched last; empty: none
    void setCommit(const Package& package, std::string_view contentId);

    // What came with the install: config/res_version.json, by build a list of rows.
    void initPackageVersions();
    bool hasPackages() const { return !_packageVersions.empty(); }
    bool isPackageRes(const Package& package) const { return _packageVersions.contains(getUniqueName(package)); }

    ZipChoice getDownloadZipType(const Package& package, const RES_CONFIG& config) const;
    int64_t zipSize(const Package& package, const RES_CONFIG& config) const;  ///< bytes of that zip; 0: not known
    /// The same for who fetches it now: the finding is reported, and a build whose folder is gone forgotten.
    ZipKind zipToFetch(const Package& package, const RES_CONFIG& config);
    /// The names of the markers that lie in the folder, joined by "-": every build that ever got there.
    std::string getResLocalVersionHistory(const Package& package, const RES_CONFIG& config) const;
    /// For a report that the file `path` of a package is missing: what the records and the folder say.
    std::string findings(const Package& package, const RES_CONFIG& config, std::string_view path) const;

private:
    std::string getSystemPkgVersion(const Package& package) const;

    // Unique name -> content id, empty when not known.
    std::map<std::string, std::string, std::less<>> _packageVersions;
    std::set<std::string> _reported;
};

/// The base URL of the package's files.
std::string getResDownloadServer(int64_t version);

}
