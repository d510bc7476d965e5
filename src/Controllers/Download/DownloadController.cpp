/*
 * Decides whether a package has to be fetched by holding what is published against what is
 * installed. Most questions end in needDownload, which remembers a package found here in
 * _downloadedItems; clearMD5 is the way back, and the next question then looks at the package
 * anew. Checks of the files run later and report through the same clearMD5. The entrance list and
 * the reports build on these answers, so versions that came with the install must be merged before
 * the list is taken.
 */
#include "src/Controllers/Download/DownloadController.h"

#include "engine/storage/Files.h"
#include "src/Absent/ThemePubControl.h"
#include "src/Common/Config.h"
#include "src/Common/HttpRequest.h"
#include "src/Common/Native.h"
#include "src/Common/PackageFetch.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Download/PackageUsers.h"
#include "src/Controllers/Download/ResourcePaths.h"
#include "src/Controllers/Download/SeasonKeys.h"
#include "src/Controllers/Download/ShippedPackages.h"
#include "src/Controllers/Download/ZipNames.h"

#include "src/UI/Language/LanguageController.h"

#include <fmt/format.h>

namespace ravo {

namespace {

using namespace DOWNLOAD_TYPE;

/// For these the lobby waits, and for those of the festivals. What else is forced does not hold it up.
constexpr int kEntranceTypes[] = {SYSTEM,
                                  HEADERFOOTERSTYLE,
                                  LOADINGVIEWACTIVITY,
                                  WELCOMEBACK,
                                  SINGLE,
                                  CRELATIVE,
                                  DYNAMIC,
                                  THEME_BASIC,
                                  THEME_ICON_SPINE,
                                  THEME_ICON_BIG_IMAGE,
                                  THEME_ICON_BIG_SPINE,
                                  THEMELOADING,
                                  THEMELOADINGBIG,
                                  THEMELOADING2,
                                  THEME,
                                  THEMERESOURCEFEATURE,
                                  MEGA77,
                                  NEWTHEME,
                                  THEMEPRESALE,
                                  MISSIONSTORE,
                                  LOADINGVIEW,
                                  GAMEMASTER,
                                  GAMEMASTERDEAL,
                                  MEGA77_EXTEND};

}

DownloadController::DownloadController() {
    signIn();
    _catalogue.load(LANGUAGE::ENGLISH);
}

DownloadController::~DownloadController() = default;

// ---- Asking ----

bool DownloadController::needDownload(const Package& asked) {
    // Mapped before anything is looked up, so that a newer slot's THEMELOADING and its THEME_BASIC
    // share one record.
    const Package package = getRealDownTypeEnum(asked);
    // A package found once is not examined again in this run. Debug builds on a Mac fetch nothing.
    if (_downloadedItems.contains(package) || (isMac() && state().appDebugMode)) return false;
    if (state().resourceServer.empty()) return false;  // what the install has must do
    RES_CONFIG* config = _catalogue.expect(package);
    if (!config) {
        if (state().appDebugMode && package.key.starts_with("c_"))
            libDebug::reportClientError(REPORT_CLIENT_ERROR::DOWNLOAD_TYPE_ERROR,
                                        Value::map({{"down_type", package.type},
                                                    {"down_key", package.key},
                                                    {"msg", "this_download_key_is_not_exist"}}));
        // Its language's catalogue may still come.
        const std::string_view language = getKeyLanguage(package.key);
        // A key without a language, or of a loaded one, will not turn up later, so the question is
        // closed. "lobby_german" asked before German is loaded gets false too, but is looked up
        // again next time.
        if (language.empty() || _catalogue.isLoaded(language)) _downloadedItems.insert(package);
        return false;
    }
    const bool isMissing = isMissingHere(package, *config);
    if (!isMissing) {
        constexpr double kStartEnds = 10;  // until then the game needs the disk for itself
        // Counts as here at once, although its files are looked at only ten seconds later. If they
        // turn out spoilt, clearMD5 takes it off again and the next question answers true.
        _downloadedItems.insert(package);
        // Only the package is captured; its entry is looked up again when the time comes.
        app().scheduler().once(kStartEnds, [this, package] {
            if (const RES_CONFIG* known = _catalogue.find(package)) checkFiles(package, *known);
        });
    }
    // Compressed textures under test are published without a version.
    if (config->etc2 == 0 && libTC::getResTCFormat(*config) == libTC::FORMAT::ETC2) config->version = DOWNLOAD_TAG;
    // Settled before the tag was set above, so this answer still rests on the version as it was
    // published.
    return isMissing;
}

// Calls at once when there is nothing to check: not offered, missing anyway, or no resource
// server. Otherwise the call waits for the check of the files.
void DownloadController::whenChecked(const Package& asked, Function<void()> call) {
    const Package package = getRealDownTypeEnum(asked);
    const RES_CONFIG* config = _catalogue.find(package);
    if (!config || needDownload(package) || state().resourceServer.empty()) return call();
    checkFiles(package, *config, std::move(call));
}

/// Of a package that is here. A spoilt one is missing from then on.
void DownloadController::checkFiles(const Package& package, const RES_CONFIG& config, Function<void()> done) {
    // What came with the install is not checked, but `done` is still called, since whenChecked
    // relies on it.
    if (config.in_apk) return done ? done() : void();
    std::string folder = getDownloadPath(config.unpacksAs(package));
    // Needs a path that is not empty.
    folder.pop_back();
    // The record is cleared before `done` runs, so a needDownload inside it already sees the
    // spoilt package as missing. `config` is not captured, as the answer may come later.
    checkPackage(folder, [this, package, done = std::move(done)](bool isWhole) {
        if (!isWhole) clearMD5(package);
        if (done) done();
    });
}

// The order decides. Textures of the wrong format make a package missing whatever its version, and
// its record goes as well. Next come the tags: DOWNLOAD_TAG_FINISH is never missing, the other two
// always are. Only a plain number is held against the install and the recorded versions, and
// in_apk settles it without a look at the record.
bool DownloadController::isMissingHere(const Package& package, const RES_CONFIG& config) {
    if (!config.tc_mixed && _installed.getResLocalTCFormat(package) != libTC::getResTCFormat(config)) {
        _installed.removeVersion(package, config);
        return true;
    }
    if (config.version == DOWNLOAD_TAG_FINISH) return false;
    if (config.version == DOWNLOAD_TAG || config.version == DOWNLOAD_TAG_DEVELOP) return true;
    return !config.in_apk && !_installed.holds(package, config);
}

bool DownloadController::isResExist(const Package& package) { return _catalogue.find(getRealDownTypeEnum(package)); }

// Empty when the package is not offered. The folder may belong to another package, the one named
// by unzip_dir.
std::string DownloadController::getResRootPath(const Package& asked) {
    const Package package = getRealDownTypeEnum(asked);
    const RES_CONFIG* config = _catalogue.find(package);
    return config ? getDownloadPath(config->unpacksAs(package)) : std::string();
}

int64_t DownloadController::getResVersion(const Package& package) {
    const RES_CONFIG* config = _catalogue.find(getRealDownTypeEnum(package));
    return config ? config->version : 0;
}

int64_t DownloadController::getResZipSize(const Package& asked) {
    const Package package = getRealDownTypeEnum(asked);
    const RES_CONFIG* config = _catalogue.find(package);
    return config ? _installed.zipSize(package, *config) : 0;
}

bool DownloadController::needDownloadVideo(std::string_view url) {
    HttpRequest::getInstance();  // from here on its files are found
    // The file is named by the hash of its url, so a changed url counts as a new video.
    return !app().files().exists(hash(url) + ".mp4");
}

Package DownloadController::getRealDownTypeEnum(Package package) {
    if (package.type == DOWNLOAD_TYPE::THEMELOADING &&
        ThemePubControl::getInstance().checkThemeNewDownType(package.key))
        package.type = DOWNLOAD_TYPE::THEME_BASIC;
    return package;
}

// ---- Entering the game ----

void DownloadController::forceEntranceDownload(const Package& package, std::string_view force_type) {
    RES_CONFIG* config = _catalogue.expect(getRealDownTypeEnum(package));
    if (!config) return;
    config->force = true;
    // An empty type leaves an earlier one in place: forced first as an activity and then again
    // without a type, the package keeps the activity's type.
    if (!force_type.empty()) config->force_type = force_type;
}

// The pointers lead into the catalogue. Loading another language does not move them, since map
// entries stay where they are.
std::vector<DownloadController::Forced> DownloadController::getEntranceDownloadList() {
    std::vector<Forced> list;
    const auto addForced = [&](const Package& package, const RES_CONFIG& config) {
        if (!config.force) return;
        // Some are forced by their name, and fetched for the season.
        const std::string key = seasonKeys().inSeason(package.key);
        // `config` is that of the entry that was forced, even where the season's key makes
        // `package` another one.
        if (const Package wanted(package.type, key); needDownload(wanted)) list.push_back({wanted, &config});
    };
    for (const int type : kEntranceTypes) _catalogue.each(type, addForced);
    // Both ends belong to the range.
    for (int type = C_21100; type <= C_32002; ++type) _catalogue.each(type, addForced);
    return list;
}

// An empty language stands for the English rows. A further language needs its own call after its
// catalogue is loaded, because mergeVersion passes over packages it cannot find.
void DownloadController::MergeResVersion(std::string_view language) {
    for (const Value& row : ShippedPackages::getInstance().rows.items())
        if (row["language"].asText() == language)
            mergeVersion({getDownTypeEnum(row["download_type"].asText()), row["download_key"].asText()},
                         row["version"].asInt());
    if (needAdaptChrome()) forceEntranceDownload({DOWNLOAD_TYPE::SYSTEM, "theme_pc_bg"});
    _isInstallMerged = true;
}

// Only the very version that is published counts: 5 in the install and 5 published sets in_apk,
// while 5 against 6 leaves the package to be fetched. A published DOWNLOAD_TAG never matches.
void DownloadController::mergeVersion(const Package& package, int64_t version) {
    RES_CONFIG* config = _catalogue.find(package);
    if (!config || config->version == DOWNLOAD_TAG || config->version != version) return;
    config->in_apk = true;
    _installed.dropHidingFolder(package, *config);
}

// ---- Slots' activities ----

void DownloadController::changeThemeACDownloadConfig(const Package& package, bool preload) {
    RES_CONFIG* config = _catalogue.expect(package);
    if (!config) return;
    // Tomorrow's activity is not forced, so the lobby does not wait for it.
    if (!preload) {
        config->force = true;
        config->force_type = DOWN_FORCE_TYPE::AC_THEME;
    }
    if (isInClearPath(package.type)) _queue.resetResDownloadState(package);
}

// Goes through the folders beside the package's own and removes those of the same type, unless an
// activity still uses them or their package is active in the queue.
void DownloadController::checkAndClearThemeACRes(const Package& package) {
    const RES_CONFIG* config = _catalogue.find(package);
    if (!config || !isInClearPath(package.type) || state().appDebugMode) return;
    const std::string own = _installed.getResLocalAbsPath(package, *config);
    // Searching from size - 2 skips the closing slash: for "a/b/c/" it finds the one before "c",
    // and the + 1 keeps it, which gives "a/b/".
    const std::string root = own.substr(0, own.rfind('/', own.size() - 2) + 1);
    // The resource root itself is never cleared out, since packages of other types lie there too.
    if (root == resourceRoot() || !app().files().isFolder(root)) return;
    const std::string prefix = getFolderPrefix(package.type);
    // The part after the last slash. Without a slash rfind gives npos, npos + 1 is 0, and the
    // whole prefix is taken.
    const std::string word = prefix.substr(prefix.rfind('/') + 1);
    for (const std::string& name : app().files().list(root)) {
        const bool isOfType = name.find(getDownType(package.type)) != name.npos;
        if (!isOfType || root + name + "/" == own) continue;
        if (packageUsers().checkHasThemeACRecent(name)) continue;
        // What follows the word is the key: with the word "w_" the folder "w_12" belongs to key
        // "12". Its record goes before the folder does, or a deleted package would still count as
        // installed.
        if (name.starts_with(word)) {
            const Package old(package.type, name.substr(word.size()));
            if (_queue.isActive(old)) continue;  // somebody wants it, and it may be unpacked right now
            clearMD5(old);
        }
        app().files().removeFolder(root + name);
    }
}

void DownloadController::leaveOutMissing() {
    // With no list of installed packages, or no server to fetch from, hiding folders would leave
    // the game without them for good.
    if (!_installed.hasPackages() || state().resourceServer.empty()) return;
    _catalogue.each([this](const Package& package, const RES_CONFIG& config) {
        if (config.version == DOWNLOAD_TAG_FINISH) return;  // it has no files of its own
        if (!_installed.isPackageRes(package)) app().files().leaveOut(getDownloadPath(config.unpacksAs(package)));
    });
}

// ---- Clearing ----

bool DownloadController::clearMD5(const Package& asked) {
    // Every trace that could answer for the package goes together: found in this run, given up,
    // state in the queue, recorded version. One left behind could keep it from being fetched
    // again. The catalogue may not know the package, and a null pointer is then passed on.
    const Package package = getRealDownTypeEnum(asked);
    _downloadedItems.erase(package);
    _pauses.erase(package);
    _queue.resetResDownloadState(package);
    return _installed.clearResCacheVersion(package, _catalogue.find(package));
}

void DownloadController::clearAllRes() {
    _catalogue.each([this](const Package& package, const RES_CONFIG&) { clearMD5(package); });
}

// ---- Reports ----

Value DownloadController::getResInfoByResPath(std::string_view path) {
    // The report grows step by step and ends where knowledge ends: an unknown path gives only
    // "path", a package that is not offered adds its type and key, and the rest needs a catalogue
    // entry.
    if (path.empty()) return Value::map();
    Value info = Value::map({{"path", path}});
    const Package package = getResTypeKey(path);
    if (!package.type || package.key.empty()) return info;
    info.set("down_type_enum", package.type).set("down_key", package.key).set("down_type", getDownType(package.type));
    const RES_CONFIG* config = _catalogue.expect(package);
    if (!config) return info;
    // Asked before "f" is put together, because needDownload itself may enter the package in
    // _downloadedItems.
    const bool need = needDownload(package);
    info.set("need", need ? "true" : "false");
    if (const auto zip = _lastZip.find(package); zip != _lastZip.end()) info.set("md5", zip->second);
    // A history is given only for a package that is here.
    if (!need) info.set("versions", _installed.getResLocalVersionHistory(package, *config));
    if (package.type == DOWNLOAD_TYPE::THEME) {
        info.set("f",
                 fmt::format("{}_{}", _downloadedItems.contains(package), _installed.findings(package, *config, path)));
        info.set("md5_2", getDownloadMD5(package, *config));
    }
    return info;
}

}
