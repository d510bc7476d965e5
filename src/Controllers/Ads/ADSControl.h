#pragma once
// Videos for coins, and interstitials.

#include "engine/App.h"
#include "engine/base/Value.h"

#include <string_view>

namespace ravo {

enum class ADType { REWARDVIDEO = 1, INTERSTITIAL = 2 };
enum class ADSource { BToken = 16 };

class ADSControl : public Single<ADSControl> {
public:
    virtual ~ADSControl() = default;
    virtual void reset() {}

    virtual void updateAdData(const Value& /*data*/, std::string_view /*from*/ = {}) {}
    virtual void updateUserType() {}
    virtual void setADGameMasterInfo(const Value& /*reply*/) {}
    virtual int getUserCode() const { return 0; }  ///< the ad status code, for the server
    virtual bool isPrivacyOptionsRequired() const { return false; }
    virtual void tryShowAdRewards() {}
    virtual bool canShowAtwBagsVideo() const { return false; }
    virtual void showAtwBagsVideo() {}  ///< ends in atwLinks().onAdsCompleted(reply), or tryCallback()

    virtual bool canShowAds(ADType) { return false; }
    virtual bool allowShowAd(ADSource) { return false; }
    virtual void showAds(ADType, ADSource) {}
    virtual void showInternalInLobby(const Value& /*adConfig*/) {}  ///< {adSettingName, adSourceName}
    virtual void recordADBtnShow(const Value& /*record*/) {}
    virtual void recordADBtnClick(const Value& /*record*/) {}

    // What the video of each offer pays.
    virtual double getRewardCoin() const { return 0; }
    virtual double getBigwinCoins() const { return 0; }
    virtual double getOOCcoins() const { return 0; }
    virtual double getRestoreCoins() const { return 0; }
};

}
