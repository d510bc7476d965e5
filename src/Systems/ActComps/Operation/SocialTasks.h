#pragma once
// The bonus for sharing the game, the daily gifts on its social pages, and the links of its live shows.

#include "engine/base/Value.h"

#include <string>

namespace ravo {

struct PlainPage;

class SocialTasks {
public:
    void load();
    void setData(const Value& data);
    void onCollectRewardCoins(const Value& data);  ///< the daily gifts are claimed by links

    const Value& getFbShareData() const { return _share; }  ///< {next_share_reward_ts, coins}
    int64_t getFbShareLeftTime() const;                     ///< until a share is rewarded again
    void sendCollectFbShareReward();

    const Value& getDailyInsData() const { return _dailyIns; }  ///< {url, coins, collected}
    const Value& getDailyFbData() const { return _dailyFb; }

    std::string getActivity50009Url() const { return _url50009.asText(); }
    const Value& getLiveShowU1() const { return _liveShowU1; }
    const Value& getLiveShowU2() const { return _liveShowU2; }

private:
    void onCollectFbShareReward(const Value& data);
    void fillShare(PlainPage& page);
    void fillLiveShows(PlainPage& page) const;

    Value _share, _dailyIns, _dailyFb;
    Value _url50009, _liveShowU1, _liveShowU2;
};

}
