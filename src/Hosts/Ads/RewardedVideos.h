#pragma once
// A rewarded video from its show to its pay. A video that was watched becomes a claim, which waits for its account and
// for an ad key. Claims leave one at a time, since each reply brings the key for the next. They stay on disk until they
// are answered: after a restart, or a login that has dropped the request, a claim leaves again with its first
// signature, so that the server pays it once.

#include "engine/App.h"
#include "engine/platform/Services.h"
#include "src/Controllers/Reward/TapCollect.h"
#include "src/Event/EventGroup.h"
#include "src/Hosts/Ads/AdSources.h"

#include <list>

namespace ravo {

namespace EVENTNAMES {
EVENTS(ADVERTISE, VIDEO_PAID)
}

class RewardedVideos : public Single<RewardedVideos> {
public:
    RewardedVideos();
    void reset();  ///< the claims stay

    void show(ADType type, ADSource source, std::optional<int> adSourceType);
    void setThemeID(int themeId) { _themeId = themeId; }     ///< before a show inside a slot
    double last_ads_time() const { return _last_ads_time; }  ///< or claimed; device seconds
    /// The subtype of the video whose outcome a receiver is hearing.
    std::optional<int> routedType() const { return _routedType; }

    void claimSoon();
    void onThanksCollected(double coins);  ///< the "ad_collect" popup has added these
    void onClaimReply(const Value& reply);
    std::string calculateRewardKey() const;  ///< empty without an ad key

private:
    struct Video {
        int64_t userId = 0;
        ADSource source = ADSource::None;
        std::optional<int> type, themeId;
        double coins = 0;  ///< that the slot's offer has named; 0: it pays what every video pays
    };
    struct Claim {
        enum class Thanks { Due, Showing, Done };
        Video video;
        Value payload;
        Thanks thanks = Thanks::Done;
        TappedCoins tapped;  // in the popup
        bool isSent = false;
        bool isRepeated = false;  // a refusal may mean that it has been paid

        static Claim read(const Value& stored);
        Value stored() const;
    };

    void onClosed(const Video& video, bool rewarded, const Ads::Shown& shown);
    void fail(const Video& video);
    void claimNext();
    void thank(Claim& claim);
    void send(Claim& claim);
    std::optional<Claim> takeSent();  ///< it has been answered
    void save() const;

    std::list<Claim> _claims;
    Video _lastSent;
    ADSource _source = ADSource::Login;
    std::optional<int> _type, _themeId, _routedType;  // a show without a subtype keeps the last one
    double _last_ads_time = 0;
};

inline RewardedVideos& rewardedVideos() { return RewardedVideos::getInstance(); }

}
