// Fetching: from a request to its end, and the moment at which nothing holds up the game any more.

#include "engine/base/Log.h"
#include "engine/storage/Files.h"
#include "src/Common/DebugTips.h"
#include "src/Common/GameScene.h"
#include "src/Common/HttpRequest.h"
#include "src/Common/Native.h"
#include "src/Common/NetworkMonitor.h"
#include "src/Common/PackageFetch.h"
#include "src/Common/RavoState.h"
#include "src/Common/Reports.h"
#include "src/Common/TimerCallFunc.h"
#include "src/Controllers/Download/DownloadController.h"
#include "src/Controllers/Download/ZipNames.h"
#include "src/Controllers/ScreenRefresh.h"
#include "src/Event/EventCenter.h"

#include <algorithm>

namespace ravo {

// Running transfers, delayed starts and timers for another try aren't cancelled. A delayed start
// finds that its turn is no longer current, and a timer finds no pause for its package, so both
// end without doing anything.
void DownloadController::reset() {
    _queue.clear();
    _pauses.clear();
    _stalls.clear();
    _enterGame = EnterGame::NotYet;
    _check_language_key.clear();  // its waiting packages are gone
}

// ---- Requests ----

namespace {

/// Until the lobby opens, only what it waits for is to be fetched. Languages never hold it up.
void warnNotForced(const Package& package) {
    // A key with a language is passed over, so only other packages lead to a warning.
    if (!getKeyLanguage(package.key).empty()) return;
    log::warning("download not force res : {} {}", package.type, package.key);
    addTips(fmt::format("download not force res before enter lobby :\ndown_type={}\ndown_key={}", package.type,
                        package.key));
}

/// Seconds until what was given up is tried again: twice as long each time, with a higher limit where each try costs
/// the player data.
struct Pauses {
    double first, longest;
};
// The first value is the shortest pause and the second the longest. Unreachable gives 15, 30, 60,
// 120 and then 240 seconds for good, CutOff starts at 15 but goes on up to 1800, and any other
// fault starts at 240.
Pauses pausesAfter(int fault) {
    constexpr double kShort = 15, kLong = 240, kLongest = 1800;
    if (fault == Unreachable) return {kShort, kLong};
    return {fault == CutOff ? kShort : kLong, kLongest};
}

}

void DownloadController::downloadRes(DOWNLOAD_RES_PARAM asked) {
    if (_languagesBlocked && !getKeyLanguage(asked.package.key).empty())
        return log::info("Prevent Download: {}", asked.package.key);
    // Copied first, because asked is moved from in the call below and the order in which arguments
    // are evaluated isn't fixed.
    const auto place = asked.priority_data;
    request(std::move(asked), place);
}

// The priority that the asker put into the parameter is ignored here.
void DownloadController::preloadRes(DOWNLOAD_RES_PARAM asked) {
    request(std::move(asked), PRIORITY_DATA{DOWNLOAD_PRIORITY::PRELOAD, 1});
}

// All requests come through here. Without a place, the queue uses the one that follows from type
// and key. A package that the catalogue doesn't know ends the call before its callbacks are kept.
void DownloadController::request(DOWNLOAD_RES_PARAM asked, std::optional<PRIORITY_DATA> place, bool triesOnce) {
    const Package package = getRealDownTypeEnum(asked.package);
    const RES_CONFIG* config = _catalogue.find(package);
    if (!config) return;
    // Done before queueing, because a HIGH package starts without delay inside tryDownloadNextRes
    // and its callbacks must be in place by then. It also happens when the queue refuses the
    // package, so that a later asker can join a fetch that already waits or runs.
    _callbacks.updateDownloadCB(package, std::move(asked));
    const bool isQueued = _queue.request(package, place.value_or(initDownloadPriority(package, *config)), triesOnce);
    tryDownloadNextRes();
    if (isQueued && state().appDebugMode && state().isLaunching && !config->force) warnNotForced(package);
}

// Goes past the queue, so no limit or priority applies. An empty url returns without calling
// complete; otherwise complete is called whatever the result was. The shared pointer keeps the
// lambda copyable.
void DownloadController::downloadSingleFile(const std::string& url, Function<void()> complete) {
    if (url.empty()) return;
    HttpRequest::getInstance().downloadFile(
        url, [complete = std::make_shared<Function<void()>>(std::move(complete))](const std::string&, bool) {
            if (*complete) (*complete)();
        });
}

void DownloadController::cleanWaitingResAll() { _queue.dropAll(); }

void DownloadController::cleanWaitingResPriority(DOWNLOAD_PRIORITY priority, std::string_view leftLanguage) {
    _queue.drop(priority);
    // Some askers give them another priority.
    if (priority == DOWNLOAD_PRIORITY::LANGUAGE && !leftLanguage.empty()) _queue.dropLanguage(leftLanguage);
}

// Holds back only in the lobby and only while _isLobbyMoved says yes. If that function isn't set,
// nothing is held back, and the order of the tests keeps it from being called.
bool DownloadController::canTryDownloadNextRes() const { return !isInLobby() || !_isLobbyMoved || !_isLobbyMoved(); }

// ---- Transfers ----

void DownloadController::tryDownloadNextRes() {
    // takeNext only turns waiting tasks into loading ones, and both count as active, so this value
    // still describes the queue after that call.
    const auto served = _queue.served();
    // The timer's name holds the turn number, so delayed starts don't replace each other. The
    // lambda copies the turn because the list is gone after the loop.
    for (const DownloadQueue::Turn& turn : _queue.takeNext())
        if (turn.delay > 0)
            timers().addCallFunc(
                fmt::format("start {}", turn.number), turn.delay, [this, turn] { startDownload(turn); },
                "DownloadController");
        else
            startDownload(turn);
    // While something of a smaller value than LANGUAGE is active, the game can't be ready, so the
    // check is skipped.
    if (!served || *served >= DOWNLOAD_PRIORITY::LANGUAGE) checkNotifyEnterGameDownloadFinish();
}

void DownloadController::startDownload(const DownloadQueue::Turn& turn) {
    const Package& package = turn.package;
    const RES_CONFIG* config = _catalogue.find(package);
    // Asked again here because a reset or a new request may have come during the delay.
    if (!config || !_queue.isCurrent(turn)) return;
    // Kept by value for the two end handlers: the entry in the catalogue may have another version
    // by the time the transfer ends.
    const int64_t version = config->version;
    const ZipKind kind = _installed.zipToFetch(package, *config);
    const std::string zip = getDownloadZip(package, *config, kind);
    // On these devices a whole package never mixes with an older one.
    if (kind.from.empty() && (isHuawei() || isAmazon())) {
        // The stored build and format are cleared along with the files, as they would otherwise
        // describe a folder that no longer exists.
        _installed.clearResCacheVersion(package, config);
        app().files().removeFolder(_installed.getResLocalAbsPath(package, *config));
    }
    checkAndClearThemeACRes(package);
    _lastZip[package] = zip;
    _stalls.setDownloadCallbackStateStart(package);
    std::string folder = getDownloadPath(config->unpacksAs(package));
    // Drops the closing slash, which getDownloadPath supplies because file names are appended to
    // it directly elsewhere.
    folder.pop_back();
    downloadZip({.dir = std::move(folder),
                 .zipFileName = zip,
                 .md5FileName = getDownloadMD5(package, *config),
                 .server = getResDownloadServer(version),
                 .triesOnce = turn.triesOnce,
                 .handleSuccess = [this, turn, version] { succeed(turn, version); },
                 .handleProgress =
                     [this, package](int percent, int64_t received, int64_t total) {
                         _stalls.setDownloadCallbackStateProgress(package);
                         _callbacks.doProgressCB(package, percent, received, total);
                     },
                 .handleError = [this, turn, version, zip](int code) { fail(turn, version, zip, code); }});
}

void DownloadController::succeed(const DownloadQueue::Turn& turn, int64_t version) {
    const Package& package = turn.package;
    _stalls.setDownloadCallbackStateEnd(package);
    RES_CONFIG* config = _catalogue.find(package);
    // Must come before the version is replaced below, since store writes config.version into the
    // settings. It also precedes the callbacks, so that those who are told find the package
    // recorded.
    _installed.store(package, *config);
    if (version == DOWNLOAD_TAG || version == DOWNLOAD_TAG_DEVELOP) config->version = DOWNLOAD_TAG_FINISH;
    // Has no effect for a turn from before a reset. The steps around it still run then, because
    // the files did arrive.
    _queue.succeeded(turn);
    _downloadedItems.insert(package);
    _callbacks.doSuccessCB(package);
    announce(package);
    reportNetStatus(true);
    tryDownloadNextRes();
}

/// To those who show something of it, and haven't asked or were told that it won't come.
void DownloadController::announce(const Package& package) {
    if (!getKeyLanguage(package.key).empty())
        EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::LANGUAGE_RES_DOWNLOAD_FINISH,
                                             Value::map({{"down_type_enum", package.type}, {"down_key", package.key}}));
    // An entry means that the package had been given up earlier, so screens may be showing
    // something without it. Erasing it also stops the timer for another try from fetching again.
    if (_pauses.erase(package)) screenRefresh().markAll();
}

// Three outcomes: the queue grants another try, the package is already queued anew, or it is given
// up. Only the last one sets a pause and tells the askers.
void DownloadController::fail(const DownloadQueue::Turn& turn, int64_t version, const std::string& zip, int code) {
    const Package& package = turn.package;
    _stalls.setDownloadCallbackStateEnd(package);
    reportNetStatus(false);
    if (_queue.needRetryErrorRes(turn)) {
        // The difference may be to blame: next time the whole package.
        if (!_installed.commit(package).empty()) _installed.setCommit(package, "");
    } else if (_queue.isActive(package)) {
        // This turn is from before a reset, and the package was asked for again since.
    } else {
        const auto [first, longest] = pausesAfter(code);
        double& pause = _pauses[package];
        // Only a failed try from the timer doubles the pause. A first failure finds 0 and is
        // raised to the shortest one. If the pause stands at 960 and the next fault is
        // Unreachable, 1920 is cut to 240.
        pause = std::clamp(turn.triesOnce ? 2 * pause : pause, first, longest);
        tryAgainLater(package);
        if (!_callbacks.doErrorCB(package) && version != DOWNLOAD_TAG_DEVELOP)
            libDebug::reportClientError(REPORT_CLIENT_ERROR::DOWNLOAD_ERROR,
                                        Value::map({{"down_type", getDownType(package.type)},
                                                    {"down_key", package.key},
                                                    {"zip_file", zip},
                                                    {"errorCode", code},
                                                    {"msg", package.key + " download failed"}}));
    }
    // Needed in all three cases, as the ended transfer has left a place free.
    tryDownloadNextRes();
}

/// Most packages are asked for once a login. What could not be had then is fetched behind all else.
void DownloadController::tryAgainLater(const Package& package) {
    const std::string id = "again " + getUniqueName(package);
    const auto fetch = [this, package] {
        if (!_pauses.contains(package)) return;
        // The last argument makes a failure final at once, so each timer costs one transfer
        // instead of two.
        request({.package = package}, PRIORITY_DATA{DOWNLOAD_PRIORITY::PRELOAD, 1}, true);
        tryAgainLater(package);  // it may be dropped while it waits
    };
    // At most one timer for each package: a newer failure replaces the running one and its pause.
    timers().unscheduleFunc(id, "DownloadController");
    timers().addCallFunc(id, _pauses[package], fetch, "DownloadController");
}

/// Once for each time that the transfers contradict what the network monitor says.
void DownloadController::reportNetStatus(bool isSuccess) {
    const NetworkMonitor& monitor = NetworkMonitor::getInstance();
    const std::optional<bool> known = monitor.isResourceReachable();
    // Quiet when the monitor has no answer, when it agrees with the transfer, or when this same
    // answer was already reported. After a report for "reachable", the next one can only be for
    // "not reachable", and the other way round.
    if (!known || known == isSuccess || _report_resource_reachable == *known) return;
    Value status = monitor.getNetStatus();
    // Asked a second time because the answer may have changed since; if it now agrees with the
    // transfer, there is nothing to report.
    const std::optional<bool> now = monitor.isResourceReachable();
    if (!status || now == isSuccess) return;
    _report_resource_reachable = now.value_or(false);
    libDebug::reportClientAction(REPORT_CLIENT_ACTION::NET_STATUS,
                                 std::move(status.set("msg", "report_download_status")));
}

// ---- Packages that the server wants fetched again ----

void DownloadController::clearErrorRes(const Value& packages) {
    if (!packages.isList()) return;
    std::string cleared;
    for (const Value& pair : packages.items()) {
        // The first empty row ends the list, while a row that merely lacks its type or key is
        // skipped.
        if (pair.isNone()) break;
        if (!pair[0] || !pair[1]) continue;
        const Package package(static_cast<int>(pair[0].asInt()), pair[1].asText());
        // Collects only what clearMD5 confirms: types 3 and 7 with the keys a and b become
        // "3_a,7_b". The report below is sent even if the text stays empty.
        if (clearMD5(package)) cleared += fmt::format("{}{}_{}", cleared.empty() ? "" : ",", package.type, package.key);
    }
    libDebug::reportClientAction(REPORT_CLIENT_ACTION::CLEAR_ERROR_RES, Value::map({{"res_v2", cleared}}));
}

// ---- Entering the game ----

void DownloadController::startCheckNotifyEnterGameDownloadFinish() {
    // The state only moves forward, so a second call can't announce again until reset sets it
    // back. The check follows at once because the queue may already be empty, and then no transfer
    // would trigger it.
    if (_enterGame == EnterGame::NotYet) _enterGame = EnterGame::Awaited;
    checkNotifyEnterGameDownloadFinish();
}

void DownloadController::checkNotifyEnterGameDownloadFinish() {
    if (_enterGame != EnterGame::Awaited || !_queue.checkAllDownloadFinish()) return;
    // Set before the event, so that a listener who requests a package and so gets back here
    // doesn't cause a second one.
    _enterGame = EnterGame::Announced;
    EventCenter::getInstance().pushEvent(EVENTNAMES::SYSTEM::ENTER_GAME_DOWNLOAD_FINISH);
}
}
