#pragma once
// Leads from the open connection to the lobby, and back into the game when the connection was lost. What the client
// keeps of the login lives here too: consent, bans, the update that the server wishes for, data that outlives a run.
//
// One class, a file a theme: Conversation, LoginReply, Loading, LoginOrder, Platforms, LocalData,
// Background, UpdateCheck, Consent, Bans. What is sent stands in Payloads.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Common/LoginHook.h"
#include "src/Hosts/Login/PackageRound.h"
#include "src/Hosts/Login/PlatformAccount.h"
#include "src/Hosts/Theme/SlotRecords.h"
#include "src/Model/JsonStore.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class LoginView;

/// How the first login of a run is made.
enum class LOGIN_ORDER {
    LOGIN_DIRECT,  ///< with what the device holds
    LOGIN_LAST,    ///< as the account that was used here last
};

/// One controller that drops what it holds of an account.
struct ResetRow {
    std::string_view name;
    void (*call)();
};

class LoginControl final : public Single<LoginControl>, public Tracked, public LoginHook {
public:
    LoginControl();
    ~LoginControl() override;

    // --- The conversation ------------------------------------------------------------------------------------------
    void login(const Value& extra = {});  ///< `extra` goes over the device's own fields
    void reLogin() override;              ///< from the start, on a new loading screen
    void removeReConnectView();           ///< popups may come again
    /// A login was accepted in this run.
    bool isLogined() const { return _isLogined; }
    void setIsLogined(bool logined) { _isLogined = logined; }
    bool isLogining() const override { return _isLogining; }
    void setIsLogining(bool logining) override { _isLogining = logining; }
    bool isReconnecting() const override { return _isReconnecting; }
    /// Every controller that holds data of an account drops it, in a fixed order. Runs on each accepted login.
    void resetControl();
    void setResetList(std::span<const ResetRow> rows) { _resetList = rows; }
    std::vector<std::string_view> resetOrder() const;
    void cleanAllDataInstance();

    // --- Loading: packages, progress, the way into the lobby ---------------------------------------------------------
    static constexpr double INIT_PERCENT = 5;
    void onEnterLobby(const Value& reply) override;
    void setPercent(double percent);
    void addPercent(double more) { setPercent(_percent + more); }
    double percent() const { return _percent; }
    void setDownloadingPercent(double share);  ///< of the packages, 0 to 1
    void setLoadingUI(NodeHandle view) override;
    void checkEnterGame();  ///< opens the lobby once all is loaded; call it as often as you like
    void onLoadEnd(int64_t shownBytes);
    void showLoginScene() override;
    void showLoginProgressView();
    void tryPlayLabelAction();
    void setLoadingImage(const Value& url);
    void recordTotalDownload(const Package& package, int64_t bytes);  ///< counts each package once a run
    void stopDownloadSchedule();
    std::map<std::string, PackageRound::Sum> getForceDownData() const { return _entrance.sums(); }

    // --- The order of logins, and accounts elsewhere -----------------------------------------------------------------
    void checkLoginOrderAfterRequire() override;
    void resetLoginOrder();
    bool checkIsNewDevice() const;  ///< nobody has come into the game on it
    void setNotNewDevice();
    bool inLoadingViewTestGroup() const override;
    PlatformAccount& platform(ACCOUNT_PLATFORM platform) { return *_platforms[static_cast<size_t>(platform)]; }
    void loginPlatform(ACCOUNT_PLATFORM platform) { this->platform(platform).login(); }
    void leavePlatform(ACCOUNT_PLATFORM platform);    ///< signs out; the player goes on as this device's guest
    void connectPlatform(ACCOUNT_PLATFORM platform);  ///< binds the game account to that one, or goes over to its own
    /// Signs out, unseen, of the other accounts that are not those of the login reply.
    void checkPlatformId(ACCOUNT_PLATFORM platform, const Value& reply);
    bool isPlatformLoggedIn() const;
    bool isGuest() const { return _isGuest; }  ///< no account elsewhere belongs to this one

    // The loading screen's buttons.
    enum class Choice { None, LetsPlay, Platform };
    bool isLoadingOverShowLetsPlay();  ///< the player is asked before he comes in
    bool needShowLoginChoice() { return isLoadingOverShowLetsPlay(); }
    bool isTPPLogedin() { return !isLoadingOverShowLetsPlay() && isPlatformLoggedIn(); }
    Choice getBtnViewType() const { return _choice; }     ///< what he is asked
    void resetLastLogin(std::optional<int64_t> ts = {});  ///< when he was asked last; left out: now
    void showLoginBtnView();
    void onShowUserLoginButton();
    void onFacebookClick();
    void onHuaiweiClick();
    void onAppleClick();
    void onGoogleClick();
    void onGuestClick();
    void onNewUserClick();
    void rejectFacebookLogin();

    // --- Data that outlives a run ------------------------------------------------------------------------------------
    Value getDBWithKey(std::string_view key) const { return _database.get(key); }
    void saveDBWithKey(std::string_view key, const Value& value);
    void saveSpinIndex(const Value& value) { saveDBWithKey("spin_index", value); }
    void SavePlayedThemes(const Value& list);
    Value loadPlayedThemes() const;
    void clearPlayedThemes() { SavePlayedThemes(Value::list()); }
    // Of a game in a slot that the player has not finished; none ends it.
    void saveBonus(int themeId, const Value& game) { slotRecords().saveBonus(themeId, game); }
    Value getBonus(int themeId) const { return slotRecords().getBonus(themeId); }
    void savePick(int themeId, const Value& game) {
        saveDBWithKey(SlotRecords::gameKey("pick_game_data", themeId), game);
    }
    Value getPick(int themeId) const { return getDBWithKey(SlotRecords::gameKey("pick_game_data", themeId)); }

    void saveFbIconCache(const std::string& key) {
        if (!key.empty()) _fbIconCache.try_emplace(key, true);
    }
    bool isFbIconForceDownload(const std::string& key);  ///< once after the picture was marked as changed
    /// The file goes on the first login after that.
    void recordDownloadFile(const std::string& fileName, int days = 7) override;
    void removeExpiredFiles();
    void removeUnusedFile(const std::string& fileName);
    void checkLastDownload();  ///< reports how far the last loading came, once
    /// Files that support wants from this player: pairs [name, path in the download cache]. Each goes once an install.
    void uploadAbnormalFilesToServer(int64_t userId, const Value& files);
    void exitGame();

    // --- Background and foreground -----------------------------------------------------------------------------------
    void onEnterBackground() override;
    void onEnterForeground() override;
    void addNotications();  ///< reminders of the daily bonus
    /// Its next collect times, in server milliseconds.
    void setBonusTimes(std::function<std::vector<double>()> times) { _bonusTimes = std::move(times); }
    void openSetting() const;
    double enterBackgroundTime = 0;

    // --- The update that the server wishes for -----------------------------------------------------------------------
    bool needUpdate(bool isTheme = false) const override;
    bool isForceUpdate() const;
    const Value& updateTable() const { return _update; }  ///< maybe with a title and content
    void takeUpdateTable(const Value& reply);
    /// While it is open the lobby stays closed.
    void setUpdateGameDialog(NodeHandle dialog) { _updateDialog = dialog; }
    Node* getUpdateGameDialog() const { return _updateDialog.get(); }

    // --- Consent to the terms ----------------------------------------------------------------------------------------
    enum Policy { NotAsked = -1, Disagreed = 0, Agreed = 1 };
    void setPolicyStatus(const Value& reply, bool isLogin = false);
    bool hasAgreePrivacyPolicy() const { return !_policyStatus || *_policyStatus == Agreed; }
    bool isPolicyOldUser() const;  ///< one of the players who are asked
    bool canShowPolicyDialog() const { return isPolicyOldUser() && !hasAgreePrivacyPolicy(); }
    void showPrivacyPolicy();
    void agreePolicy();         ///< a new player does, by his first tap
    void agreePolicyOldUser();  ///< the others in the dialog
    void sendUpdatePolicyInfo(int status = Agreed);
    void onUpdatePolicyInfo(const Value& reply);
    void onPrivacyPolicy(bool agreed, int64_t userId);
    void onTermOfService(bool agreed, int64_t userId);
    void openTermsOfServiceUrl();
    void openPrivacyPolicyUrl();
    void openResponsibleGamingUrl();
    void openExclusionsUrl();

    // --- Bans --------------------------------------------------------------------------------------------------------
    enum Ban { NotBanned = 0, LongBan = 1, ShortBan = 2, FrozenLogin = 3 };
    void setBannedData(const Value& type, const Value& endTs);
    int getBannedType() const { return _bannedType; }
    double getBannedTsLeftTime() const;  ///< seconds; -1 without an end
    bool isShortBannedUser() const { return _bannedType == ShortBan && getBannedTsLeftTime() > 0; }
    bool isLongBannedUser() const { return _bannedType == LongBan; }
    void showSuspend();          ///< tells him why he can't come in
    void checkIsRestrictUser();  ///< a restricted player's tap closes the game

private:
    // Conversation.cpp
    void onOpen();
    void chooseLogin();
    bool mayTry(double pause);
    bool isPutOff(const Value& reply, std::string_view current);
    void onReconnect(const Value& reply);
    void resume(Value records);
    void resumeTheme();

    // LoginReply.cpp
    struct Step;
    static std::span<const Step> acceptedSteps();
    void onLogin(const Value& reply);
    bool isRefused(const Value& reply);
    void recordLogin(const Value& reply);
    void queueLobbyEntry(const Value& reply);
    void queueNotification();
    void tellMarketing(const Value& reply);
    void afterLogin(bool reportToken);
    void reportNotificationStatus(bool isFirstLaunch);

    // Loading.cpp
    LoginView* view() const;
    void preparePackages();
    void downloadSystemRes();
    void showProgress(PackageRound& round, const Package& package, int64_t received, int64_t total);
    void downloadEntrance();
    void onPackageDone(const Package& package, bool ok);
    void watchDownload();

    // LoginOrder.cpp
    void checkLoginOrderAfterSocket();
    void onAccountHistory(const Value& history);
    void loginByHistory();
    Value loginDataOf(const Value& lastAccount);
    void clickLoginButton(std::string_view button);

    // Platforms.cpp
    void onPlatformLogin(ACCOUNT_PLATFORM platform);
    void onPlatformLoginFailed(ACCOUNT_PLATFORM platform);
    void onPlatformConnect(ACCOUNT_PLATFORM platform);
    void onPlatformConnectFailed(ACCOUNT_PLATFORM platform);

    void claimRewards();
    void dealNotificationDataForeground();
    void postConsent(std::string_view document, bool agreed, int64_t userId);
    void agree();
    void openLegalPage(std::string_view key, bool mayStayInside = true);

    JsonStore _database{"spinindex.db"};
    std::span<const ResetRow> _resetList;
    std::function<std::vector<double>()> _bonusTimes;

    // The conversation
    bool _isLogined = false, _isLogining = false, _isReconnecting = false;
    std::optional<double> _lastTry;  ///< of the device's monotonic clock
    double _putOff = 0;              ///< seconds that the server wants to be left in peace
    Scheduler::Id _nextTry = 0, _afterLogin = 0;

    // Loading
    double _percent;
    Handle<LoginView> _view;
    PackageRound _ahead, _entrance;
    Scheduler::Id _reporting = 0;
    int64_t _announcedBytes = 0, _runBytes = 0;
    std::set<Package> _counted;
    bool _wasInGame = false;

    // Accounts
    std::optional<LOGIN_ORDER> _order;
    Value _lastAccount;  ///< of those that were used on this device
    bool _isNewDevice = true, _isGuest = true;
    Choice _choice = Choice::None;
    std::unique_ptr<PlatformAccount> _platforms[4];
    std::optional<ACCOUNT_PLATFORM> _connected;  ///< the next login is with its game account
    Scheduler::Id _connecting = 0;

    std::map<std::string, bool> _fbIconCache;  ///< true: not fetched since
    Value _update;
    NodeHandle _updateDialog, _policyDialog, _suspendDialog;
    bool _fetchingPolicy = false;
    std::optional<int64_t> _policyStatus;
    int64_t _policyUser = 0;
    int _bannedType = NotBanned;
    std::optional<double> _bannedTs;
};

}
