/*
 * Keeps track of which build of each package is on the device and picks the smallest suitable zip
 * for an update. The knowledge comes from two places that can disagree: entries in the settings
 * (record, commit, texture format) and marker files in the package's folder. getDownloadZipType
 * compares them with the catalogue's entry and falls back to the whole package where they don't
 * fit. zipToFetch acts on that choice and reports contradictions, while zipSize only reads it.
 * After a fetch, store writes down what the next choice relies on, so initPackageVersions has to
 * run before choices that involve shipped builds.
 */
#include "src/Controllers/Download/InstalledPackages.h"

#include "engine/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Common/Config.h"
#include "src/Common/Native.h"
#include "src/Common/PackageFetch.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Download/ShippedPackages.h"
#include "src/Controllers/Download/ZipNames.h"

#include <fmt/format.h>

namespace ravo {

namespace libTC {

// PNG needs no entry in the configuration; any other format has to be listed under textureFormats.
bool isTCFormatEnable(std::string_view format) {
    return format == FORMAT::PNG || Config::getInstance().all()["textureFormats"].has(format);
}

std::string getTextureExt(std::string_view format) { return format == FORMAT::ETC2 ? ".pkm" : ".png"; }

// A size above 0 offers the compressed variant to everyone, 0 only in debug mode, and a negative
// or absent one to nobody. Even then the device's configuration must allow ETC2, or the result is
// PNG.
std::string_view getResTCFormat(const RES_CONFIG& config) {
    const bool isOffered = config.etc2 && (*config.etc2 > 0 || (*config.etc2 == 0 && state().appDebugMode));
    return isOffered && isTCFormatEnable(FORMAT::ETC2) ? FORMAT::ETC2 : FORMAT::PNG;
}
}

namespace {

/// An empty marker in the folder tells which version lies there. Where there are differences, the markers of the
/// builds have a folder of their own.
std::string markerFile(const RES_CONFIG& config, std::string_view version) {
    // Version 57 gives "57.version", or "z_version/57.version" if the package has a
    // latest_version.
    return fmt::format("{}{}.version", config.latest_version.empty() ? "" : "z_version/", version);
}

std::string recordKey(const Package& package, const RES_CONFIG& config) {
    // The server is part of the key, so a package fetched from the test server doesn't count as
    // fetched from the usual one.
    return installedKey(getResDownloadServer(config.version) + getDownloadMD5(package, config) + ".md5");
}

std::string commitKey(const Package& package) { return getUniqueName(package) + "_commit"; }
std::string formatKey(const Package& package) { return getUniqueName(package) + "_tc_format"; }

}

std::string getResDownloadServer(int64_t version) {
    const std::string& server = state().resourceServer;
    // Tags that aren't version numbers stay on the usual server even in debug mode.
    if (!state().appDebugMode || !isVersionNumber(version)) return server;
    return Config::getInstance().text("testResourceServer", server);
}

// Needs both the marker in the folder and a record that isn't empty. A call can change the
// settings: a missing marker also clears the record.
bool InstalledPackages::holds(const Package& package, const RES_CONFIG& config) {
    const std::string marker = markerFile(config, std::to_string(config.version));
    if (app().files().exists(getDownloadPath(config.unpacksAs(package)) + marker))
        return !app().settings().text(recordKey(package, config)).empty();
    // With its record left standing, the package would count as fetched by the digest file alone.
    removeVersion(package, config);
    return false;
}

void InstalledPackages::removeVersion(const Package& package, const RES_CONFIG& config) {
    const std::string key = recordKey(package, config);
    // Emptied rather than removed, since an empty text reads as not fetched. Without the test,
    // each look at a package that was never fetched would leave an entry behind.
    if (app().settings().has(key)) app().settings().setText(key, "");
}

// The result tells whether the record was cleared as well. Without a config or with version 0 it
// is false, although the commit and the format are already emptied by then, which makes the next
// update a whole package.
bool InstalledPackages::clearResCacheVersion(const Package& package, const RES_CONFIG* config) {
    if (getDownType(package.type).empty()) return false;
    app().settings().setText(commitKey(package), "");
    app().settings().setText(formatKey(package), "");
    if (!config || !config->version) return false;
    removeVersion(package, *config);
    return true;
}

void InstalledPackages::store(const Package& package, const RES_CONFIG& config) {
    if (isPackageRes(package)) app().settings().setInteger(getUniqueName(package), config.version);
    // Without a latest_version there are no differences to build on, so a commit stored earlier is
    // left as it is.
    if (!config.latest_version.empty()) setCommit(package, config.latest_version);
    // Compared at the next update, where a change of format rules out a difference unless the
    // package allows mixing.
    app().settings().setText(formatKey(package), libTC::getResTCFormat(config));
}

std::string InstalledPackages::getResLocalAbsPath(const Package& package, const RES_CONFIG& config) const {
    return resourceRoot() + getDownloadPath(config.unpacksAs(package));
}

std::string InstalledPackages::getResLocalTCFormat(const Package& package) const {
    const std::string format = app().settings().text(formatKey(package));
    // A package without an entry counts as PNG.
    return format.empty() ? std::string(libTC::FORMAT::PNG) : format;
}

/// That platform deletes the packages between two runs, and keeps the settings.
std::string InstalledPackages::commit(const Package& package) const {
    return isFacebook() ? std::string() : app().settings().text(commitKey(package));
}

void InstalledPackages::setCommit(const Package& package, std::string_view contentId) {
    app().settings().setText(commitKey(package), contentId);
}

// A commit that is already in the settings wins over the shipped one, because an update may have
// replaced that build since the install.
void InstalledPackages::initPackageVersions() {
    _packageVersions.clear();
    for (const Value& row : ShippedPackages::getInstance().rows.items()) {
        const Package package(getDownTypeEnum(row["download_type"].text()), row["download_key"].asText());
        const std::string contentId = row["latest_version"].asText();
        _packageVersions[getUniqueName(package)] = contentId;
        // So that the first update too brings only what has changed.
        if (!app().settings().has(commitKey(package))) setCommit(package, contentId);
    }
}

std::string InstalledPackages::getSystemPkgVersion(const Package& package) const {
    const auto row = _packageVersions.find(getUniqueName(package));
    return row == _packageVersions.end() ? std::string() : row->second;
}

// The second part of the result is a finding, set when the settings and the folder tell different
// stories or a folder lies over the shipped files. This method only reads; acting on a finding is
// left to zipToFetch.
ZipChoice InstalledPackages::getDownloadZipType(const Package& package, const RES_CONFIG& config) const {
    using enum DOWN_ZIP_TYPE;
    if (!isVersionNumber(config.version)) return {{ALL_NO_VER, {}}};
    if (config.latest_version.empty()) return {{ALL_VER, {}}};
    const ZipKind whole{DIFF_ALL_VER, {}};
    const bool isCompressed = libTC::getResTCFormat(config) == libTC::FORMAT::ETC2;
    const std::string stored = commit(package);
    // With no known build there is nothing to apply a difference to. If the stored build is
    // already the latest, a new fetch is meant to replace it entirely.
    if (stored.empty() || stored == config.latest_version) return {whole};
    if (!config.tc_mixed && getResLocalTCFormat(package) != libTC::getResTCFormat(config)) return {whole};

    // A difference fits only what it was made from.
    const std::string root = getResLocalAbsPath(package, config);
    const bool hasFolder = app().files().isFolder(root);
    const bool holdsStored = hasFolder && app().files().isFile(root + markerFile(config, stored));
    const std::string installed = getSystemPkgVersion(package);
    // The difference from the shipped build is used if that build is the stored one or if none
    // exists from the stored one. Say A is shipped, B stored, and the catalogue has a difference
    // only from A: without a folder, the one from A is fetched.
    if (!isCompressed && config.pkg_versions.contains(installed) &&
        (stored == installed || !config.old_versions.contains(stored))) {
        // A folder takes precedence over the shipped files, so a difference from them would land
        // on the wrong base. Only a folder that holds the shipped build itself, marker included,
        // still allows it. The finding is set for any folder.
        const bool isHidden = hasFolder && !(stored == installed && holdsStored);
        return {isHidden ? whole : ZipKind{DIFF_PKG_VER, installed}, hasFolder ? "pkg_res" : ""};
    }
    if (!(isCompressed ? config.etc2_versions : config.old_versions).contains(stored)) return {whole};
    if (!hasFolder) return {whole, "no_res"};
    if (!holdsStored) return {whole, "old_res"};
    // On iOS only the difference from the shipped build, chosen further up, is ever used.
    return {isIOS() ? whole : ZipKind{DIFF_OLD_VER, stored}};
}

ZipKind InstalledPackages::zipToFetch(const Package& package, const RES_CONFIG& config) {
    const auto [kind, finding] = getDownloadZipType(package, config);
    // "no_res" is reported each time, because clearing the commit below already keeps it from
    // recurring. The other findings would come back with every try, so _reported lets each package
    // through once.
    if (finding.empty() || (finding != "no_res" && !_reported.insert(getUniqueName(package)).second)) return kind;
    const std::string stored = commit(package);
    const std::string expected = finding == "pkg_res" ? getSystemPkgVersion(package) : stored;
    // From now on the stored build is empty and the choice is the whole package. The report still
    // names the old one, as it was copied before.
    if (finding == "no_res") setCommit(package, "");
    libDebug::reportClientAction(REPORT_CLIENT_ACTION::CHECK_RES,
                                 Value::map({{"msg", finding},
                                             {"path", expected == stored ? "stored_version" : "package_version"},
                                             {"res_md5", expected},
                                             {"down_type", getDownType(package.type)},
                                             {"down_key", package.key},
                                             {"version_history", getResLocalVersionHistory(package, config)},
                                             {"res_version", app().settings().integer(getUniqueName(package))}}));
    return kind;
}

// Asks getDownloadZipType directly, so that showing a size neither reports a finding nor clears a
// commit.
int64_t InstalledPackages::zipSize(const Package& package, const RES_CONFIG& config) const {
    const ZipKind kind = getDownloadZipType(package, config).kind;
    const bool isCompressed = libTC::getResTCFormat(config) == libTC::FORMAT::ETC2;
    // etc2 has a value here, since ETC2 is only chosen when it is set.
    if (kind.from.empty()) return isCompressed ? *config.etc2 : config.zip_size;
    const BuildSizes& sizes = isCompressed                               ? config.etc2_versions
                              : kind.type == DOWN_ZIP_TYPE::DIFF_PKG_VER ? config.pkg_versions
                                                                         : config.old_versions;
    // The build is in this table, because the choice was made by looking it up in the same one;
    // compressed packages never get DIFF_PKG_VER.
    return sizes.at(kind.from);
}

std::string InstalledPackages::getResLocalVersionHistory(const Package& package, const RES_CONFIG& config) const {
    const std::string markers = getResLocalAbsPath(package, config) + "z_version";
    if (!app().files().isFolder(markers)) return {};
    std::string history;
    // Markers 3.version and 5.version give "/3.version-/5.version", in the order in which the
    // folder lists them.
    for (const std::string& name : app().files().list(markers)) history += (history.empty() ? "/" : "-/") + name;
    return history;
}

std::string InstalledPackages::findings(const Package& package, const RES_CONFIG& config, std::string_view path) const {
    const Files& files = app().files();
    const std::string key = recordKey(package, config), record = app().settings().text(key);
    const std::string marker = markerFile(config, std::to_string(config.version));
    // The record comes last and may be empty, so the text can end in an underscore.
    return fmt::format(
        "{}_{}_{}_{}_{}_noAddDownloadKey_{}", config.in_apk ? "isResInApk" : "isNotResInApk",
        files.isFile(getResLocalAbsPath(package, config) + marker) ? "versionIsFileExist" : "versionIsNotFileExist",
        files.exists(path) ? "resIsFileExist" : "resIsNotFileExist",
        record.empty() ? "notHasLocalVersion3" : "hasLocalVersion1", key, record);
}

// Clears the way to the shipped files when the folder over them lacks the marker of the
// catalogue's version. A missing folder or a current one is left alone.
void InstalledPackages::dropHidingFolder(const Package& package, const RES_CONFIG& config) {
    const std::string root = getResLocalAbsPath(package, config);
    if (!app().files().isFolder(root) ||
        app().files().isFile(root + markerFile(config, std::to_string(config.version))))
        return;
    clearResCacheVersion(package, &config);
    // Has to follow clearResCacheVersion, which empties the commit. With the shipped build stored
    // and the folder gone, the next update can be a difference from that build; a package that
    // wasn't shipped keeps an empty commit and is fetched whole.
    setCommit(package, getSystemPkgVersion(package));
    app().files().removeFolder(root);
}

}
