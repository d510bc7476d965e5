#pragma once
// Between the accepted login and the lobby: the packages that must be there, the percent on the loading screen, the
// door, and how long it all took.

#include "engine/App.h"
#include "src/Hosts/Login/PackageRound.h"

#include <set>

namespace ravo {

class LoginControl;
class LoginView;

class LoginLoading : public Tracked {
public:
    explicit LoginLoading(LoginControl& login) : _login(login) {}

    // --- The loading screen ------------------------------------------------------------------------------------------
    static constexpr double INIT_PERCENT = 5;
    void showLoginScene();
    void setLoadingUI(NodeHandle view);
    bool inLoadingViewTestGroup() const;
    void setPercent(double percent);
    void addPercent(double more) { setPercent(_percent + more); }
    double percent() const { return _percent; }
    void setDownloadingPercent(double share);  ///< of the packages, 0 to 1
    void setLoadingImage(const Value& url);
    void showLoginProgressView();
    void showLoginBtnView();
    void tryPlayLabelAction();

    // --- Packages ----------------------------------------------------------------------------------------------------
    void preparePackages();
    void downloadSystemRes();  ///< the server still thinks about the login
    void downloadEntrance();
    void recordTotalDownload(const Package& package, int64_t bytes);  ///< counts each package once a run
    std::map<std::string, PackageRound::Sum> getForceDownData() const { return _entrance.sums(); }
    void stopDownloadSchedule();

    // --- Into the lobby ----------------------------------------------------------------------------------------------
    void onLogin();  ///< it was accepted
    void onEnterLobby(const Value& reply);
    void checkEnterGame();  ///< opens the lobby once all is loaded; call it as often as you like
    bool wasInGame() const { return _wasInGame; }
    void onLoadEnd(int64_t shownBytes);
    void checkLastDownload();  ///< reports how far the last loading came, once

private:
    LoginView* view() const;
    void showProgress(PackageRound& round, const Package& package, int64_t received, int64_t total);
    void onPackageDone(const Package& package, bool ok);
    void watchDownload();

    LoginControl& _login;
    double _percent = INIT_PERCENT;
    Handle<LoginView> _view;
    PackageRound _ahead, _entrance;
    Scheduler::Id _reporting = 0;
    int64_t _announcedBytes = 0, _runBytes = 0;
    std::set<Package> _counted;
    bool _wasInGame = false;
};

}
