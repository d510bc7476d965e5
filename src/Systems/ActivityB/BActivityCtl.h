#pragma once
// The controller of one challenge game. The hub makes it once the game's packages are present, replays the replies that
// came before, starts it, and then passes the host's calls on to it. It keeps the hub's lobby data current through
// setToken, setRank, setBooster and refreshDashData, and the event UPDATE_ROUND.

#include "engine/base/SharedCallback.h"
#include "engine/base/Value.h"

#include <functional>
#include <optional>
#include <string_view>

namespace ravo {

class Node;

class BActivityCtl {
public:
    virtual ~BActivityCtl() = default;

    // What every game has.
    virtual void reset() = 0;
    virtual void recvMessage(std::string_view cmd, const Value& message) = 0;
    virtual void onActivityStart() = 0;
    virtual void onActivityEnd() = 0;
    virtual void showActivityDialog(const Value& data, SharedCallback callback) = 0;
    virtual void hideActivityDialog(const Value& data, SharedCallback callback) = 0;
    virtual void updateToken(const Value& token, SharedCallback callback) = 0;
    virtual void adjustScreen(int themeId) = 0;
    virtual void actionOnEnterTheme(int themeId) = 0;

    // What a game may have.
    virtual int getCurrentRound() const { return 1; }
    virtual Node* getUI() const { return nullptr; }            ///< its page, while that is open
    virtual void backUpCallBack(SharedCallback /*closed*/) {}  ///< to be called when the open page closes
    virtual void showRankDialog(const Value& /*data*/, SharedCallback) {}
    virtual std::optional<int> getSelfRankValue() const { return {}; }
    virtual std::optional<int> getSelfRankLevel() const { return {}; }
    virtual void onCollectStore(const Value& /*message*/) {}
    virtual void updateBet(double /*bet*/) {}
    virtual void setCouponUsedTime(int /*index*/) {}
    virtual void showChallengeProgressDialog(bool /*is_front*/, bool /*should_popup*/) {}
    virtual std::optional<bool> getOriginScreenState() const { return {}; }  ///< true: upright before the page opened
    virtual void registerEvent(std::string_view /*tag*/, std::string_view /*key*/, std::function<void(const Value&)>) {}
    virtual void unregisterEvent(std::string_view /*tag*/, std::string_view /*key*/) {}

    // What only particular games have.
    virtual std::optional<int> getMiniGameThemeId() const { return {}; }
    virtual bool isMiniGame(int /*themeId*/) const { return false; }
    virtual void checkDailyFirst(SharedCallback next) { next(); }  ///< archer, bingo: a popup over the zone
    virtual void showBlastTips(bool /*show*/) {}
    virtual void showBlastPickDialog(bool /*overlap*/, const Value& /*data*/, SharedCallback) {}
    virtual void showBlastMiniRulesDialog(bool /*in_blast*/, SharedCallback, int /*index*/) {}
    virtual void showBlastInfoDialog(SharedCallback) {}
    virtual bool canBuyHelmetInStore() const { return false; }
    virtual void setTreasureData(const Value& /*info*/, bool /*fromPowerBar*/) {}
    virtual void setWildBasketCount(int /*count*/) {}
    virtual void updateCookingRebates(const Value& /*message*/) {}
    virtual void updateEvent(std::string_view /*name*/) {}
};

}
