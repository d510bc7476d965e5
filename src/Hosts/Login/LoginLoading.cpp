/*
 * Takes the client from an accepted login into the lobby: it fetches the entrance packages, keeps
 * the percent of the loading screen, and opens the lobby when that percent is high enough and the
 * entrance round is complete. Packages may begin earlier in the _ahead round, while the login
 * reply is awaited, but only the _entrance round counts towards the percent and holds the door.
 * onLogin has to reset the percent and that round before a new login's lobby reply and packages
 * build on them. Time stamps taken on the way become one report in onLoadEnd.
 */
#include "src/Hosts/Login/LoginLoading.h"

#include "engine/scene/Action.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "src/Common/AudioControl.h"
#include "src/Common/Config.h"
#include "src/Common/GameScene.h"
#include "src/Common/HttpRequest.h"
#include "src/Common/Native.h"
#include "src/Controllers/Lobby/LobbyControl.h"
#include "src/Controllers/Lobby/LobbyThemeControl.h"
#include "src/Hosts/ActivityCenter/ActivityDownloads.h"
#include "src/Hosts/Login/LoginControl.h"
#include "src/Hosts/Login/Records.h"
#include "src/Hosts/Login/View/LoginView.h"
#include "src/Include/VersionConfig.h"
#include "src/Model/User.h"
#include "src/Network/ConnectLost.h"
#include "src/UI/PopupController.h"
#include "src/UI/ScreenControl.h"

#include <cmath>

namespace ravo {

namespace {

// Together they must make 100. The test group starts at 0 and adds 5 for the lobby's reply and 95
// for the packages, in whichever order these come. The others start at 5 and grow with the share,
// so half of the packages give 5 + 95 * 0.5 = 52.5.
constexpr double kLobbyShare = 5, kPackageShare = 95;  // of the percent
constexpr double kEnough = 98;
constexpr int64_t kLaterPackages = 2 << 20;  // bytes: a guess at what activities fetch behind the login

}

// ---- Progress ----

LoginView* LoginLoading::view() const { return _view.get(); }

bool LoginLoading::inLoadingViewTestGroup() const {
    return app().settings().integer("login_launch_test_v2") == 1 && view();
}

// Keeps the percent even without a screen, since checkEnterGame reads it and setLoadingUI hands it
// to the next screen. Sums of doubles may end just below the whole, so 99.995 is taken as 100.
void LoginLoading::setPercent(double percent) {
    _percent = percent > 99.99 ? 100 : percent;
    if (view()) view()->updateLoadingPercent(_percent);
}

void LoginLoading::setDownloadingPercent(double share) {
    if (view()) view()->updateDownloadingPercent(share);
}

void LoginLoading::setLoadingUI(NodeHandle loading) {
    _view = dynamic_cast<LoginView*>(loading.get());
    if (!view()) return;
    view()->registerCall([this] { checkEnterGame(); });
    view()->updateLoadingPercent(_percent);
}

void LoginLoading::showLoginProgressView() {
    if (view()) view()->showProgressView();
}

void LoginLoading::showLoginBtnView() {
    if (view()) view()->showBtnView();
}

void LoginLoading::tryPlayLabelAction() {
    if (view()) view()->playLabelAction();
}

void LoginLoading::setLoadingImage(const Value& url) {
    const std::string address = url.asText();
    if (!address.empty()) HttpRequest::getInstance().downloadFile(address);
    app().settings().setText("login_loading_image", address);
}

// ---- Packages ----

void LoginLoading::preparePackages() {
    downloader().initPackageVersions();
    downloader().MergeResVersion();
}

void LoginLoading::recordTotalDownload(const Package& package, int64_t bytes) {
    // insert() tells whether the package is new to the set: one that is in both rounds, or comes
    // again at a later login, adds its bytes only once.
    if (_counted.insert(package).second) _runBytes += bytes;
}

void LoginLoading::showProgress(PackageRound& round, const Package& package, int64_t received, int64_t total) {
    round.progress(package, received, total, app().clock().now());
    // The ahead round is recorded but not shown while the entrance round is unfinished, or the
    // byte count on the screen would jump between the two.
    const bool isLast = &round == &_entrance || _entrance.isComplete();  // some packages are in both
    if (view() && isLast) view()->showBytes(round.receivedBytes(), round.totalBytes());
}

/// While the server thinks about the login, the packages that will be needed begin to come.
void LoginLoading::downloadSystemRes() {
    _ahead = {};
    for (const EntrancePackage& package : downloader().getEntranceDownloadList()) {
        _ahead.add(package);
        recordTotalDownload(package.id, package.zipBytes);
        downloader().download(
            package.id,
            [this, id = package.id](bool ok) {
                // A failure leaves the package open in this round; the entrance round is the one
                // that reports failures and counts them as done.
                if (ok) _ahead.end(id, ok, app().clock().now());
            },
            [this, id = package.id](int64_t received, int64_t total) { showProgress(_ahead, id, received, total); },
            true);
    }
    _announcedBytes += _ahead.totalBytes();
    // The extra 2 MiB go into the field as well as into the announcement: 3,000,000 bytes of
    // packages are announced as 5,097,152. The non-zero field then tells downloadEntrance that a
    // total was already given.
    if (_announcedBytes > 0 && view()) view()->addTotalByte(_announcedBytes += kLaterPackages);
}

void LoginLoading::downloadEntrance() {
    if (_ahead.totalBytes() || _ahead.receivedBytes())
        sendAction("preload_entrance",
                   Value::map({{"totalB", _ahead.totalBytes()}, {"currB", _ahead.receivedBytes()}}));
    popups().clear();
    const auto packages = downloader().getEntranceDownloadList();
    _entrance = {};
    // The whole list is in the round before the first download starts, so a package that ends at
    // once is measured against the full count and can't complete the round early.
    for (const EntrancePackage& package : packages) {
        _entrance.add(package);
        recordTotalDownload(package.id, package.zipBytes);
    }
    if (view() && !_announcedBytes) view()->addTotalByte(_entrance.totalBytes());
    _announcedBytes = 0;
    setPercent(inLoadingViewTestGroup() ? 0 : kLobbyShare);
    // With nothing to fetch no callback will come, so the packages' part is added here: 5 + 95
    // makes 100 at once, while the test group stands at 95 until the lobby's reply adds its 5.
    if (packages.empty()) return addPercent(kPackageShare);

    watchDownload();
    for (const EntrancePackage& package : packages)
        downloader().download(
            package.id, [this, id = package.id](bool ok) { onPackageDone(id, ok); },
            [this, id = package.id](int64_t received, int64_t total) { showProgress(_entrance, id, received, total); });
}

/// One that can't be had is done too: the lobby opens without it.
void LoginLoading::onPackageDone(const Package& package, bool ok) {
    // When end() returns false nothing more happens; the test group would otherwise add its 95
    // again once the round is complete.
    if (!_entrance.end(package, ok, app().clock().now())) return;
    if (!ok)
        libDebug::reportClientError(REPORT_CLIENT_ERROR::LOGIN_ERROR,
                                    Value::map({{"msg", "entrance_res_error"}, {"resname", getUniqueName(package)}}));
    const bool allCame = _entrance.succeeded() == _entrance.count();
    if (inLoadingViewTestGroup()) {
        setDownloadingPercent(_entrance.share());
        if (!_entrance.isComplete()) return;
        if (ok) sendAction("download_entrance_finish");
        addPercent(kPackageShare);
    } else {
        setPercent(kLobbyShare + kPackageShare * _entrance.share());
        if (allCame && scene())
            scene()->run(
                action::sequence(action::wait(5), action::call([] { sendAction("download_entrance_finish"); })));
    }
}

void LoginLoading::watchDownload() {
    stopDownloadSchedule();
    _reporting = app().scheduler().every(this, 5, [this, index = 0]() mutable {
        sendAction("download_entrance", Value::map({{"total", _entrance.count()},
                                                    {"finish", _entrance.succeeded()},
                                                    {"fileKey", _entrance.lastKey()},
                                                    {"totalB", _entrance.receivedBytes()},
                                                    {"report_index", ++index}}));
    });
}

void LoginLoading::stopDownloadSchedule() { app().scheduler().cancel(std::exchange(_reporting, 0)); }

// ---- Into the lobby ----

void LoginLoading::onLogin() {
    // A finished round or a full percent left from an earlier login would let checkEnterGame open
    // the lobby before this login's packages are there.
    _entrance = {};
    setPercent(INIT_PERCENT);
    stampTime("recv_login");
}

void LoginLoading::onEnterLobby(const Value& reply) {
    if (reply.has("from") && reply["from"].asInt() != static_cast<int64_t>(LobbyFrom::Login)) return;
    if (isInLobby()) return;  // told twice
    stampTime("recv_enter_lobby");
    if (state().isLaunching) {
        set_loginDebugInfo("enter_lobby_success");
        sendAction("enter_lobby_success", inLaunch());
    }
    // The test group had its packages started by the accepted login, so the reply only adds its 5;
    // for the others the downloads begin here.
    if (inLoadingViewTestGroup())
        addPercent(kLobbyShare);
    else
        downloadEntrance();
}

void LoginLoading::checkEnterGame() {
    // A share of 0.99 already gives 99.05, so the percent alone is not enough and the round must
    // be complete too.
    if (_percent <= kEnough || !_entrance.isComplete() || _login.updateCheck().getUpdateGameDialog()) return;
    if (!_login.isLogining()) return;  // the line broke: the login that follows would empty an open lobby
    // The percent stays as it is, so a later call gets past this line once the policy no longer
    // has to be shown.
    if (_login.consent().canShowPolicyDialog()) return _login.consent().showPrivacyPolicy();
    _wasInGame = true;
    // Below kEnough again before the scene changes, so a repeated call stops at the first check
    // and doesn't open a second lobby.
    setPercent(INIT_PERCENT);
    LobbyControl::getInstance().initScene("FacebookLoginScene", true);
    if (view()) view()->exit();
    _view = nullptr;
    // Has to come before resetLoginOrder, which reads this mark: the other way round the run would
    // go on treating the device as new.
    _login.order().setNotNewDevice();
    _login.order().resetLoginOrder();
    // The lobby's first frame comes before what is fetched behind it.
    app().scheduler().once(this, 0, [] {
        LobbyThemeControl::getInstance().downloadFirstPageThemeIconRes();
        activityDownloads().downloadResAfterLogin();
        downloader().startCheckNotifyEnterGameDownloadFinish();
    });
}

void LoginLoading::showLoginScene() {
    if (view()) view()->exit();
    popups().clear();  // what waits there would lead past the login, into the old account's game
    popups().setPopupState(false);
    setPercent(INIT_PERCENT);                  // the new screen must not open the old account's lobby
    ScreenControl::getInstance().reconnect();  // the player may come from an upright slot
    ScreenControl::getInstance().resetScreenOrientation();
    keepScreenAwake(false);
    setLoadingUI(enterLoginScene());
    downloader().reset();
    AudioControl::getInstance().stopAudio(AudioGroup::music);
    AudioControl::getInstance().stopAllEffects();  // loops of a dialog that went with its scene
    User::getInstance().setHeader(nullptr);
    ConnectLost::getInstance().clearDialog();
}

// ---- How long it took ----

void LoginLoading::checkLastDownload() {
    Settings& settings = app().settings();
    // Both are cleared right after reading, so a loading is reported at most once. A total of 40
    // with a finish of 30 is sent with isFinish "false"; if either is 0 nothing is sent.
    const int64_t total = settings.integer("login_loading_total"), finish = settings.integer("login_loading_finish");
    settings.setInteger("login_loading_total", 0);
    settings.setInteger("login_loading_finish", 0);
    if (total && finish)
        sendAction(
            "login_loading_last",
            Value::map({{"total", total}, {"finish", finish}, {"isFinish", finish == total ? "true" : "false"}}));
}

void LoginLoading::onLoadEnd(int64_t shownBytes) {
    stampTime("download_end");
    stopDownloadSchedule();
    set_loginDebugInfo("load_end");
    RavoState& run = state();
    run.appStartProgress = AppStartProgress::Load_End;

    // Both stamps are cut to whole tenths before they are subtracted: from 10.27 to 12.81 becomes
    // 102 and 128, which gives 2.6.
    const auto tenths = [](double number) { return std::floor(number * 10); };
    const auto time = [&](const char* to, const char* from) {
        const auto at = [&](const char* step) {
            const auto found = run.RECORD_TIME.find(step);
            return found == run.RECORD_TIME.end() ? 0 : found->second;
        };
        return (tenths(at(to)) - tenths(at(from))) / 10;
    };
    const auto sums = getForceDownData();
    const auto sum = [&](std::string_view kind) {
        const auto found = sums.find(std::string(kind));
        return found == sums.end() ? PackageRound::Sum() : found->second;
    };
    const PackageRound::Sum activities = sum(DOWN_FORCE_TYPE::C_ACTIVITY), others = sum(DOWN_FORCE_TYPE::DEFAULT);
    Value record = Value::map({{"total", shownBytes},
                               {"total2", _runBytes},
                               {"appV", Config::getInstance().versionCode()},
                               {"hotV", CODE_VERSION},
                               {"is_launch", 1},
                               {"require_time", time("require_end", "require_start")},
                               {"connect_time", time("socket_open", "require_end")},
                               {"login_time", time("recv_login", "send_login")},
                               {"lobby_time", time("recv_enter_lobby", "recv_login")},
                               {"download_time", time("download_end", "recv_enter_lobby")},
                               {"total_time", time("download_end", "require_start")},
                               {"download_c_time", tenths(activities.time) / 10},
                               {"download_c_byte", activities.byte},
                               {"download_default_time", tenths(others.time) / 10},
                               {"download_default_byte", others.byte}});
    // "single" holds the whole seconds since the last launch step; moving stepLaunchTime on makes
    // the next step count from here.
    if (run.isLaunching && run.gameLaunchTime && run.stepLaunchTime) {
        const double now = app().clock().now();
        record.set("single", Value(std::floor(now - run.stepLaunchTime)).asText());
        run.stepLaunchTime = now;
    }
    sendAction("load_end", std::move(record));
    // The next loading must not be measured against the stamps of this one.
    run.RECORD_TIME.clear();
}

}
