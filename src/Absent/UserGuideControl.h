#pragma once
// The phases of a new or returning player, and the guides that show him around.

#include "engine/base/Once.h"
#include "engine/base/Value.h"
#include "src/Absent/Absent.h"

#include <string_view>

namespace ravo {

class UserGuideControl : public Absent<UserGuideControl> {
public:
    // --- A new player
    virtual bool isNewUser() const { return false; }
    virtual bool isNewUserTask() const { return false; }
    virtual bool isNewUserActivityABTest() const { return false; }
    /// The guide period has an end.
    virtual bool isUserGuideEndTimeNewUserType() const { return false; }
    virtual double getUserGuideEndTime() const { return 0; }  ///< server seconds
    virtual double getUserGuideLeftTime() const { return 0; }
    virtual double getFreeCoins() const { return 0; }  ///< not taken yet
    virtual bool isUserGuideStartGame() const { return false; }
    /// The slot that the guide is about to enter, or 0.
    virtual int getReconnectPreSendThemeID() const { return 0; }

    // --- The guide's quest
    virtual bool isUGQAvailable() const { return false; }
    virtual bool isUGQABTest() const { return false; }
    virtual double getUGQEndTime() const { return 0; }
    virtual bool isQuestTheme() const { return false; }

    // --- Guides
    virtual bool isFirstNserUserBGuide() const { return false; }
    virtual void showFirstNserUserBGuide() {}
    virtual void showUserGuide(std::string_view /*name*/) {}
    virtual bool isNeedShowGmGuide() const { return false; }
    virtual void checkGmUserGuideShow() {}
    virtual int getNewUserFqGmFlag() const { return 0; }  ///< 2: the game master's guide is still to run
    virtual int getNewUserGmGuideIndex() const { return 0; }
    virtual void checkShowStampUnlock() {}
    virtual void showUserGuideVipDialog(Once<> done) { done(); }
    virtual void setUserGuideSpinClick() {}
    virtual void showMoreGamesNode(bool /*show*/) {}
    virtual void hideOutside() {}
    virtual void setLobbyFooterAutoShowFlag(bool /*on*/) {}
    virtual void onLayerHide() {}

    // --- A returning player's task
    virtual bool isFirstRegressionLogin() const { return false; }
    virtual bool isWBTaskFir() const { return false; }
    virtual Value getWBPrize() const { return {}; }
    virtual Value getWBTaskTarget() const { return {}; }

    // --- After a purchase
    virtual void setInboxSalePurchaseFlag() {}
    virtual void setMoneyBankPurchaseFlag() {}
};

}
