// Packages are made in English. Beside one there may be another for each further language, with what differs there.

#include "engine/storage/Files.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/PackageUsers.h"
#include "src/UI/Language/LanguageController.h"

#include <fmt/format.h>

#include <algorithm>

namespace ravo {

namespace {

using namespace DOWNLOAD_TYPE;

// Fetched for a chosen language in this order, whether or not the lobby is there yet.
constexpr int kFetched[] = {SYSTEM,      ABYD,         AATW,
                            ASTAMP,      DEDAVE,       MANSION,
                            LOBBY,       GAME,         HEADERFOOTERSTYLE,
                            MISSIONS,    THEMEPUBLIC,  LOADINGVIEWACTIVITY,
                            WELCOMEBACK, CRELATIVE,    DYNAMIC,
                            SINGLE,      THEMELOADING2};
// Left out while the game starts; they are added when the language is asked for with is_init
// false.
constexpr int kFetchedFromLobby[] = {THEME_BASIC, THEME_ICON_SPINE, THEMELOADING};
// Not the mirror of the two lists above. BACTIVITY is cleared as well, while DYNAMIC, SINGLE,
// THEMELOADING2 and the types fetched from the lobby keep their records.
constexpr int kCleared[] = {SYSTEM,      ABYD,        AATW,     ASTAMP,   BACTIVITY,         DEDAVE,
                            MANSION,     LOBBY,       GAME,     MISSIONS, HEADERFOOTERSTYLE, LOADINGVIEWACTIVITY,
                            THEMEPUBLIC, WELCOMEBACK, CRELATIVE};

/// A package that only activities use waits until one of them is on.
bool isLanguageNeedDownloaded(const Package& package, const RES_CONFIG& config) {
    // Packages that bear one of these two tags instead of a number are fetched in debug builds
    // only.
    const bool isPublished = config.version != DOWNLOAD_TAG && config.version != DOWNLOAD_TAG_DEVELOP;
    if (!isPublished && !state().appDebugMode) return false;
    return packageUsers().isAnyOn(getEnglishKey(package.key, config.language));
}

}

/// Each translates an English package, but for the fonts and texts of the language.
void DownloadController::checkLanguageIsFormat(std::string_view language) {
    // For German the suffix is "_german", so "lobby_german" is looked up as "lobby" of the same
    // type. A key without the suffix stays whole, as find gives npos.
    const std::string suffix = getLanguageSuffix(language);
    _catalogue.each([&](const Package& package, const RES_CONFIG& config) {
        const std::string english = package.key.substr(0, package.key.find(suffix));
        if (config.language != language || english == "commonfonts" || english == "language") return;
        if (_catalogue.find({package.type, english})) return;
        const std::string msg = fmt::format("error {} {} not have english key", getDownType(package.type), package.key);
        libDebug::reportClientError(REPORT_CLIENT_ERROR::NOT_FORMAT, Value::map({{"msg", msg}, {"from", "langauge"}}));
    });
}

void DownloadController::setDownloadLanguageConfig(std::string_view language) {
    // The rest runs once per language, right after its catalogue came in: merging and hiding both
    // go by catalogue entries, which did not exist before.
    if (!_catalogue.load(language)) return;
    MergeResVersion(language);
    leaveOutMissing();
    if (state().appDebugMode) checkLanguageIsFormat(language);
}

void DownloadController::downloadAllLanguageRes(std::string_view language, bool is_init) {
    // The language asked for last is not gone through again, so the login and a later call may
    // both ask. clearAllLanguageRes lifts this.
    if (language == LANGUAGE::ENGLISH || language == _check_language_key) return;
    setDownloadLanguageConfig(language);
    _check_language_key = language;

    const std::string suffix = getLanguageSuffix(language);
    const auto fetch = [this](const Package& package) {
        // Without callbacks nobody is put on the waiting list for it.
        if (needDownload(package)) downloadRes({.package = package});
    };
    const auto fetchType = [&](int type) {
        _catalogue.each(type, [&](const Package& package, const RES_CONFIG& config) {
            if (config.language == language && isLanguageNeedDownloaded(package, config)) fetch(package);
        });
    };
    std::ranges::for_each(kFetched, fetchType);
    if (!is_init) std::ranges::for_each(kFetchedFromLobby, fetchType);

    // Today's packages are named in English: "lobby" becomes "lobby_german". isResExist comes
    // first because many may have no translation, and needDownload would report each of those in
    // debug builds.
    for (const Package& english : packageUsers().packagesOfToday()) {
        const Package package(english.type, english.key + suffix);
        if (isResExist(package)) fetch(package);
    }
}

void DownloadController::changeLanguage(std::string_view language) {
    // A copy, because clearAllLanguageRes empties _check_language_key while it still compares with
    // the language it was given.
    const std::string left = _check_language_key;
    cleanWaitingResPriority(DOWNLOAD_PRIORITY::LANGUAGE, left);
    clearAllLanguageRes(left);
    // The key was emptied above, so even a change to the same language asks for its packages
    // again. During the start the types for the lobby are left out.
    downloadAllLanguageRes(language, state().isLaunching);
}

void DownloadController::clearAllLanguageRes(std::string_view language) {
    // Empty as long as no language but English was asked for; there is nothing to clear then.
    if (language.empty() || language == LANGUAGE::ENGLISH) return;
    // Without this, coming back to the language would end at the first check of
    // downloadAllLanguageRes, and the cleared packages would not be requested.
    _check_language_key.clear();
    cleanWaitingResPriority(DOWNLOAD_PRIORITY::LANGUAGE);
    for (const int type : kCleared)
        _catalogue.each(type, [&](const Package& package, const RES_CONFIG& config) {
            // Only the records go, the files stay on the disk.
            if (config.language == language) clearMD5(package);
        });
}

void DownloadController::clearPreventAllLanguageResFile() {
    if (!state().appDebugMode) return;
    _languagesBlocked = true;
    cleanWaitingResPriority(DOWNLOAD_PRIORITY::LANGUAGE);
    // Requests may be waiting for more than the current language, so the queue is cleaned for each
    // one but English.
    for (const std::string_view language : LANGUAGE::ALL)
        if (language != LANGUAGE::ENGLISH) cleanWaitingResPriority(DOWNLOAD_PRIORITY::LANGUAGE, language);
    _catalogue.each([this](const Package& package, const RES_CONFIG& config) {
        constexpr int kTypes[] = {SYSTEM, ABYD, AATW, ASTAMP, DEDAVE, THEMEPUBLIC, WELCOMEBACK, LOBBY, GAME, CRELATIVE};
        // Festival packages count along with the listed types; English ones have no language and
        // are left alone.
        const bool isMeant =
            checkIsAcFestival(package.type) || std::ranges::find(kTypes, package.type) != std::end(kTypes);
        if (config.language.empty() || !isMeant) return;
        clearMD5(package);
        // Unlike a change of language, this deletes the files too, after the record is gone.
        app().files().removeFolder(_installed.getResLocalAbsPath(package, config));
    });
}

}
