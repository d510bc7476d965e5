#pragma once
// What the centre and the slots ask of the features behind particular activities. ActivityConfigs puts its answers in
// the place of these, which hold for an activity without a rule of its own.

#include "engine/base/Value.h"
#include "src/Common/Hook.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace ravo {

class Node;

class ActivityFacts : public Hook<ActivityFacts> {
public:
    // Whether it runs, and shows.
    /// Of the few activities with a rule of their own; nothing for any other.
    virtual std::optional<bool> isAvailableByOwnRule(std::string_view /*name*/) const { return {}; }
    virtual std::optional<int64_t> missionStoreProgressEnd() const { return {}; }
    virtual bool canPlayConfig(std::string_view /*name*/) const { return true; }  ///< what else its popup shows is here
    virtual bool hotPopupCanShowByActName(std::string_view /*name*/) const { return true; }
    virtual bool canShowBoostedCoins() const { return false; }  ///< before the day's popups
    virtual bool isShowThemePreSaleMbType() const { return false; }
    virtual bool hasMoneyBankBag() const { return false; }  ///< the next money bank also brings a shopping bag

    // A returning player.
    virtual int getComebackUserType() const { return 0; }  ///< 0: he is not returning
    virtual std::vector<std::string> getComebackAcList() const { return {}; }

    // In a slot.
    virtual bool isMasterTheme(int /*themeId*/) const { return false; }
    virtual void configGMDayThemeLoading(Node& /*loading*/, int /*themeId*/) const {}  ///< its banner on the way in
    virtual bool getMissionStoreABTest() const { return false; }                       ///< its popup greets nobody
    virtual bool isPreUnlockTheme(int /*normalThemeId*/) const { return false; }       ///< bought before it opened
    virtual void setSpecialLvCoefRatio(const Value& /*spinResult*/) const {}

    // The lobby: ads, and what waits behind the footer's ad wheel.
    /// Adds and removes ads that the client places, by id.
    virtual std::vector<int> addAdvertiseNotConfigButShow(std::vector<int> ids) const { return ids; }
    virtual bool isBlindBoxPromotionAvailable() const { return false; }
    virtual std::optional<int> getAdvertiseZorlexTid() const { return {}; }
    virtual bool isAdRewardAvailable() const { return false; }
    virtual int64_t adWheelSpins() const { return 0; }
    virtual int64_t adRewardVideos() const { return 0; }
    virtual double getLeftLabel() const { return 0; }
    virtual int getDailyMissionFinish() const { return 0; }
};

inline const ActivityFacts& activityFacts() { return ActivityFacts::current(); }

}
