#pragma once
// Videos for coins, and interstitials: what the server permits, and whether an ad may be shown now.
//
//   if (adControl().allowShowAd(ADSource::AtwBags)) adControl().showAds(ADType::REWARDVIDEO, ADSource::AtwBags);
//
// Beside it stand RewardedVideos (show and claim), ThemeOffers, Interstitials, AdAttribution and AdService.

#include "engine/App.h"
#include "src/Hosts/Ads/AdSources.h"

#include <string>

namespace ravo {

class ADSControl : public Single<ADSControl> {
public:
    virtual ~ADSControl() = default;
    virtual void reset();

    // ---- Whether an ad may be shown ----
    bool isADUser(ADType type = ADType::REWARDVIDEO) const;                ///< the server permits it
    bool isLegalUser(ADType type) const;                                   ///< and the player qualifies
    bool canShowAds(ADType type, ADSource source = ADSource::None) const;  ///< and one is loaded, below the daily cap
    bool canShowAdsBySource(ADSource source) const;                        ///< the source's own limit
    bool allowShowAd(ADSource source) const;                               ///< both, for a rewarded video
    bool canShowAdsByUserType() const;  ///< refuses half of the time for players who came by no ad campaign
    bool isTimeAvailable(ADType type) const;
    static constexpr int getAdvTimesLimit() { return 240; }
    bool isNotReachedAdvTimesLimit() const { return _player.adv_count < getAdvTimesLimit(); }
    /// Seconds after which to ask again; nothing for a player who gets no such ads.
    std::optional<double> getAvailableLeftTime(ADType type) const;

    // ---- Showing ----
    /// Checks nothing itself. The source's receiver hears the outcome.
    void showAds(ADType type, ADSource source = ADSource::None, std::optional<int> adSourceType = {});
    void tryShowAdRewards();  ///< retries the claims that wait
    void recordADBtnShow(Value record) const;
    void recordADBtnClick(Value record) const { recordADBtnShow(std::move(record)); }
    int isFirstShow();  ///< 0 the first time on this device, then 1

    // ---- The server's data ----
    virtual void updateAdData(const Value& data, std::string_view from = {});
    void setAdUserType(const Value& data);
    void onLogin(const Value& reply);
    void onKeepAlive(const Value& reply);
    void onUpdateUserType(const Value& reply);
    const std::string& adKey() const { return _player.adKey; }  ///< a secret
    const Value& getLotteryMachineData() const { return _limits["ad_lottery_machine_status"]; }
    const Value& getPushMapData() const { return _limits["ad_push_map_status"]; }
    Value getReelMultiple(std::string_view tag) const;
    int64_t getHonorMissionLeftNum() const { return _limits["ad_hm_count"].asInt(); }
    void setADGameMasterInfo(const Value& reply);
    bool checkHasADGameMasterLeft() const;

    // What the video of each offer pays.
    virtual double getRewardCoin() const { return _player.adCoins; }
    virtual double getBigwinCoins() const;
    virtual double getOOCcoins() const;
    virtual double getRestoreCoins() const;

    // ---- The player's class ----
    void updateUserType();                                 ///< starts the attribution
    int64_t usertype() const { return _player.usertype; }  ///< 0: not attributed yet
    int64_t orghlo() const { return _player.orghlo; }      ///< the server's first class
    ADUserType getUserType() const;
    bool isLLUserType() const { return getUserType() == ADUserType::LL; }
    bool isOriginalAdUser() const;
    bool isTestB() const { return _player.abTestTag == 0; }

    // ---- The device ----
    int getUserCode() const;  ///< why it should get no ads, for the server; 0: no reason
    bool isPrivacyOptionsRequired() const;

private:
    void setAdvCount(const Value& data);

    struct Player {
        int64_t usertype = 0, orghlo = 0, adv_count = 0, abTestTag = 1;
        ADUserType_v2 usertype_v2 = ADUserType_v2::NONE_AD;
        bool isLegalAdUser = false;
        std::string adKey;
        double adCoins = 0;
    } _player;
    Value _limits;  // `ad_limit_info`; outlives a reset
    std::optional<int64_t> _gameMasterLimit, _gameMasterCount;
};

inline ADSControl& adControl() { return ADSControl::getInstance(); }

}
