#pragma once
// Leads from the open connection to the lobby, and back into the game when the connection was lost. It conducts the
// conversation with the server; what the client keeps of the login is in its parts:
//
//   if (LoginControl::getInstance().accounts().isGuest()) ...

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Common/LoginHook.h"
#include "src/Hosts/Login/BackgroundControl.h"
#include "src/Hosts/Login/Bans.h"
#include "src/Hosts/Login/Consent.h"
#include "src/Hosts/Login/LocalData.h"
#include "src/Hosts/Login/LoginChoice.h"
#include "src/Hosts/Login/LoginLoading.h"
#include "src/Hosts/Login/LoginOrder.h"
#include "src/Hosts/Login/PlatformAccounts.h"
#include "src/Hosts/Login/UpdateCheck.h"

#include <functional>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace ravo {

/// One controller that drops what it holds of an account.
struct ResetRow {
    std::string_view name;
    void (*call)();
};

class LoginControl final : public Single<LoginControl>, public Tracked, public LoginHook {
public:
    LoginControl();
    ~LoginControl() override;

    // --- Its parts ---------------------------------------------------------------------------------------------------
    LoginOrder& order() { return _order; }
    PlatformAccounts& accounts() { return _accounts; }
    LoginLoading& loading() { return _loading; }
    LoginChoice& choice() { return _choice; }
    Consent& consent() { return _consent; }
    Bans& bans() { return _bans; }
    UpdateCheck& updateCheck() { return _updateCheck; }
    LocalData& localData() { return _localData; }
    BackgroundControl& background() { return _background; }

    // --- The conversation --------------------------------------------------------------------------------------------
    void login(const Value& extra = {});  ///< `extra` goes over the device's own fields
    void reLogin() override;              ///< from the start, on a new loading screen
    void removeReConnectView();           ///< popups may come again
    /// A login was accepted in this run.
    bool isLogined() const { return _isLogined; }
    void setIsLogined(bool logined) { _isLogined = logined; }
    bool isLogining() const override { return _isLogining; }
    void setIsLogining(bool logining) override { _isLogining = logining; }
    bool isReconnecting() const override { return _isReconnecting; }
    /// That long after a login; another one in the meantime takes its place.
    void setAfterLogin(double seconds, std::function<void()> call);
    /// Every controller that holds data of an account drops it, in a fixed order. Runs on each accepted login.
    void resetControl();
    void setResetList(std::span<const ResetRow> rows) { _resetList = rows; }
    std::vector<std::string_view> resetOrder() const;
    void cleanAllDataInstance();
    void exitGame();

    // --- What the floors below ask -----------------------------------------------------------------------------------
    void showLoginScene() override { _loading.showLoginScene(); }
    void onEnterLobby(const Value& reply) override { _loading.onEnterLobby(reply); }
    void setLoadingUI(NodeHandle view) override { _loading.setLoadingUI(view); }
    bool inLoadingViewTestGroup() const override { return _loading.inLoadingViewTestGroup(); }
    void checkLoginOrderAfterRequire() override { _order.checkLoginOrderAfterRequire(); }
    void onEnterBackground() override { _background.onEnterBackground(); }
    void onEnterForeground() override { _background.onEnterForeground(); }
    bool needUpdate(bool isTheme = false) const override { return _updateCheck.needUpdate(isTheme); }
    void recordDownloadFile(const std::string& fileName, int days) override {
        _localData.recordDownloadFile(fileName, days);
    }

private:
    void onOpen();
    void chooseLogin();
    bool mayTry(double pause);
    bool isPutOff(const Value& reply, std::string_view current);
    void onLogin(const Value& reply);
    void onReconnect(const Value& reply);
    void resume(Value records);
    void resumeTheme();

    bool _isLogined = false, _isLogining = false, _isReconnecting = false;
    std::optional<double> _lastTry;  ///< of the device's monotonic clock
    double _putOff = 0;              ///< seconds that the server wants to be left in peace
    Scheduler::Id _nextTry = 0, _afterLogin = 0;
    std::span<const ResetRow> _resetList;

    LoginOrder _order{*this};
    PlatformAccounts _accounts{*this};
    LoginLoading _loading{*this};
    LoginChoice _choice{*this};
    Consent _consent;
    Bans _bans;
    UpdateCheck _updateCheck;
    LocalData _localData;
    BackgroundControl _background;
};

}
