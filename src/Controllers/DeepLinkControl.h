#pragma once
#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

/// Which campaign a link belongs to; the server's numbers.
enum class RewardGiftType { WelcomBackWeek = 1, CALLBACK, VipDeeplink, Deeplink, INS, LUCKY, NORMAL };

/// Links that open the game and bring a gift. Desktop builds have none.
class DeepLinkControl : public Single<DeepLinkControl> {
public:
    /// Shows what the server gave for a link: {gift_type, invalid_type, gift_coins, prize, old_user_welcome_back}. The
    /// gifts of some campaigns are only kept unless `showPop` is set.
    void onCollectRewardCoin(const Value& data, bool showPop = false);
    void setLuckyRewardData(const Value& data) { _lucky = data; }
    const Value& getLuckyRewardData() const { return _lucky; }

private:
    Value _lucky;
};

/// What a link or a pushed message brought at the login shows in the lobby.
void loadGiftsFromOutside();

}
