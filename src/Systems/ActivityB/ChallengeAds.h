#pragma once
// Ways to more tokens: the rewarded video and the token deal. Also the interstitial after a challenge screen.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <string_view>

namespace ravo {

class ChallengeAds {
public:
    ~ChallengeAds() { _afterVideo.drop(); }

    bool allowShowAd() const;  ///< for the video button; counts as a view of it
    /// The callback hears false at once when there is no video, else true when it and its prize are over.
    void tryShowTokenAds(Once<bool> callback);
    // For the ads controller.
    void onAdsCompleted(const Value& reply);
    void tryAdCallback();

    void showInternalAfterClose(std::string_view adSourceName, std::string_view adSettingName = "BACTIVITY") const;

    bool canShowTokenDealPopup() const;
    /// Notes for the next purchase which page has led to it: {from}, {no_token} or {b_main}.
    static void setBoosterSplunk(const Value& data = {});
    static void clearBoosterSplunk();

private:
    Once<bool> _afterVideo;
};

}
