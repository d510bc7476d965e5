#pragma once
// The new player's fund. One record serves two activities: "newuser_fund" has one track, "novice_fund" two.

#include "engine/scene/Node.h"
#include "src/Systems/ActComps/UserGuide/FundActivity.h"

namespace ravo {

class NoviceFund : public FundActivity {
public:
    NoviceFund();
    void load();
    void reset() override;

    void onLogin(const Value& data, bool isHeldBack);  ///< held back: a returning player's guide comes first
    void setNewUserFundShowStatus();                   ///< that guide is through
    void onPurchase(const Value& data);
    void onBatchSpin(const Value& data);
    void showNewUserFundAfterSun();  ///< once, when a spin has unlocked it and its package is there

    // The registry's tests; they don't ask whether the activity can play.
    bool isNewUserFundOffered() const;
    bool isNoviceFundOffered() const { return fund().hasTwoTracks() && fund().isOffered(); }

    bool canShowNewUserFund() const { return isNewUserFundOffered() && activities::canPlay("newuser_fund"); }
    bool canShowNoviceFund() const { return isNoviceFundOffered() && activities::canPlay("novice_fund"); }
    bool canShowNewUserFundThemeIcon() const;
    bool canShowNoviceFundThemeIcon() const { return canShowNoviceFund() && activities::isInstalled("novice_fund"); }
    Own<Node> makeThemeIcon();

private:
    void onLastDayOrHour() override;
    void onEnd() override;
    void showComplete() override;
    bool isFirstVisit() const override;
    void onMainPopupClosed() override;

    bool canShowNewUserFundFirstLogin() const;
    bool canShowNewUserFundFinalLogin() const;
    bool canShowNoviceFundFirstLogin() const { return fund().hasTwoTracks() && fund().isFirstLoginAfterEnd(); }
    bool canshowNoviceFundHotPop() const;
    bool needsPackage() const { return fund().hasTwoTracks() && !activities::isInstalled("novice_fund"); }

    // Popups; `from` tells what opens them.
    void showLoginPopup(Once<> next);
    void showNewUserFundDialog(std::string_view from, Once<> callback = {}, bool force = false) const;
    static void showNewUserFundOverPop(Once<> callback);
    static void showNewUserFundFinalPop(Once<> callback);
    static void showNewUserFundTimeUpPop();
    static void showNoviceFundDialog(std::string_view from, Once<> callback = {});
    static void showNoviceFundBuyPop(std::string_view from, Once<> callback = {});
    std::string activityName() const { return fund().hasTwoTracks() ? "novice_fund" : "newuser_fund"; }

    bool _isUnlockUntold = false;
    bool _isLoginPopupHeldBack = false;
    bool _isTimeUpUntold = false;  // the one-track fund has run out in this session
};

}
