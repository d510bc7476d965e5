#pragma once
// Resource packages. Before a feature opens a screen it asks whether the screen's package is there:
//
//   const Package wheel{DOWNLOAD_TYPE::SYSTEM, "wheel"};
//   if (!downloads().needDownload(wheel)) return open();
//   downloads().downloadRes({.package = wheel, .onSuccess = [this] { open(); }, .cbKey = "DailyWheel"});
//
// Ask first: who requests a package that is already there never hears of it.

#include "engine/App.h"
#include "engine/base/Once.h"
#include "src/Common/PackageHook.h"
#include "src/Controllers/Download/DownloadCallbacks.h"
#include "src/Controllers/Download/DownloadQueue.h"
#include "src/Controllers/Download/InstalledPackages.h"
#include "src/Controllers/Download/StallWatch.h"

#include <memory>
#include <set>
#include <vector>

namespace ravo {

class DownloadController : public Single<DownloadController>, public PackageHook {
public:
    DownloadController();
    ~DownloadController() override;
    /// Another account: nothing waits or loads any more. Who waits for a package that is on its way still hears of it.
    void reset();

    // Asking.
    bool needDownload(const Package& package) override;
    /// Calls once it is known whether the disk has spoilt the package: from then on needDownload tells. Other packages
    /// are looked at when they are first asked for, and may be found missing a moment later.
    void whenChecked(const Package& package, Function<void()> call);
    /// It could not be had, and is tried again ever less often. Who asks unbidden, again and again, leaves it at that.
    bool isGivenUp(const Package& package) const { return _pauses.contains(getRealDownTypeEnum(package)); }
    bool isResExist(const Package& package) override;
    std::string getResRootPath(const Package& package) override;
    int64_t getResVersion(const Package& package);  ///< 0 when it is not offered
    int64_t getResZipSize(const Package& package);  ///< bytes that fetching it would take; 0: not known
    bool needDownloadVideo(std::string_view url);
    /// Newer slots split their lobby packages by purpose: their THEMELOADING is THEME_BASIC. All operations see to it.
    static Package getRealDownTypeEnum(Package package);

    // Fetching.
    void downloadRes(DOWNLOAD_RES_PARAM request);
    void preloadRes(DOWNLOAD_RES_PARAM request);  ///< ahead of need
    void downloadSingleFile(const std::string& url, Function<void()> complete);
    void cleanWaitingResAll();  ///< drops what has not started
    void cleanWaitingResPriority(DOWNLOAD_PRIORITY priority, std::string_view leftLanguage = {});
    void tryDownloadNextRes();           ///< starts what is next
    bool canTryDownloadNextRes() const;  ///< the player isn't moving the lobby's cards
    void setLobbyMoved(std::function<bool()> isMoved) { _isLobbyMoved = std::move(isMoved); }

    // Entering the game. What is forced before the login takes the list is there when the lobby opens.
    void forceEntranceDownload(const Package& package, std::string_view force_type = {});
    struct Forced {
        Package package;
        const RES_CONFIG* config;
    };
    std::vector<Forced> getEntranceDownloadList();
    void startCheckNotifyEnterGameDownloadFinish();  ///< SYSTEM.ENTER_GAME_DOWNLOAD_FINISH follows, once a login
    bool hasEnteredGame() const { return _enterGame == EnterGame::Announced; }  ///< it has come

    // What came with the install.
    void initPackageVersions() { _installed.initPackageVersions(); }
    /// What came with the install counts as there. A language's copies of packages come in by its name.
    void MergeResVersion(std::string_view language = {});
    bool isPackageVersionMerged() const { return _isInstallMerged; }
    void mergeVersion(const Package& package, int64_t version);
    /// The build's folders hold every package, also those that a player's install has to fetch. From here on they are
    /// found only once they were fetched; without a resource server all count as installed.
    void leaveOutMissing();

    // Languages.
    void setDownloadLanguageConfig(std::string_view language) override;
    void downloadAllLanguageRes(std::string_view language, bool is_init);  ///< is_init: the lobby is not there yet
    void clearAllLanguageRes(std::string_view language);                   ///< the player has left it
    void changeLanguage(std::string_view language);                        ///< all three, from the last one on

    // Clearing. A cleared package is fetched again; its files stay.
    void clearErrorRes(const Value& packages);  ///< [[type, key], ...], as the server sends it
    bool clearMD5(const Package& package);      ///< true when a version was recorded
    void clearAllRes();
    void clearPreventAllLanguageResFile();  ///< debug builds: languages go, and are not fetched any more
    /// A slot's activity is on today, or tomorrow: `preload`.
    void changeThemeACDownloadConfig(const Package& package, bool preload);

    Value getResInfoByResPath(std::string_view path) override;

private:
    bool isMissingHere(const Package& package, const RES_CONFIG& config);
    void checkFiles(const Package& package, const RES_CONFIG& config, Function<void()> done = {});
    /// Before a slot's activity is fetched: the folders of those that are over go.
    void checkAndClearThemeACRes(const Package& package);

    void checkLanguageIsFormat(std::string_view language);  ///< reports translations of nothing

    // DownloadRequests.cpp
    void request(DOWNLOAD_RES_PARAM request, std::optional<PRIORITY_DATA> place, bool triesOnce = false);
    void startDownload(const DownloadQueue::Turn& turn);
    void succeed(const DownloadQueue::Turn& turn, int64_t version);
    void fail(const DownloadQueue::Turn& turn, int64_t version, const std::string& zip, int code);
    void announce(const Package& package);
    void tryAgainLater(const Package& package);
    void reportNetStatus(bool isSuccess);
    void checkNotifyEnterGameDownloadFinish();

    Catalogue _catalogue;
    InstalledPackages _installed;
    std::set<Package> _downloadedItems;  // asked for and found in this run
    bool _languagesBlocked = false;
    bool _isInstallMerged = false;
    std::string _check_language_key;          // whose packages were asked for last
    std::map<Package, std::string> _lastZip;  // what was fetched last for it in this run

    std::function<bool()> _isLobbyMoved;
    DownloadQueue _queue;
    DownloadCallbacks _callbacks;
    std::map<Package, double> _pauses;  // of what was given up: seconds until it is tried again
    StallWatch _stalls{[this] { reportNetStatus(false); }};
    enum class EnterGame { NotYet, Awaited, Announced } _enterGame = EnterGame::NotYet;
    std::optional<bool> _report_resource_reachable;
};

inline DownloadController& downloads() { return DownloadController::getInstance(); }

}
