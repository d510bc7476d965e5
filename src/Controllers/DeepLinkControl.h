#pragma once
#include "engine/App.h"
#include "engine/base/Value.h"

#include <string>

namespace ravo {

/// Which campaign a link belongs to; the server's numbers.
enum class RewardGiftType { WelcomBackWeek = 1, CALLBACK, VipDeeplink, Deeplink, INS, LUCKY, NORMAL };

/// Links that open the game and bring a gift. Desktop builds have none.
class DeepLinkControl : public Single<DeepLinkControl> {
public:
    virtual ~DeepLinkControl() = default;
    void reset() {}  ///< a login changes nothing here

    // --- The link that opened the game
    virtual std::string getDeeplinkParam() { return {}; }
    virtual void checkoutReward() {}            ///< claims its gift
    virtual void getDefferedDeeplinkParam() {}  ///< reports the link that led to the install

    // --- The push message that opened it: {id, key}, or none
    virtual Value getSDKNotificationData() { return {}; }  ///< takes it from the device
    /// The one that is kept. With `force`, the device is asked when there is none.
    Value getNotificationData(bool force = false);
    const Value& getNotificationErrorData() const { return _notificationError; }
    void clearNotificationData() { _notification = {}; }

    /// Shows what the server gave for a link: {gift_type, invalid_type, gift_coins, prize, old_user_welcome_back}. The
    /// gifts of some campaigns are only kept unless `showPop` is set.
    void onCollectRewardCoin(const Value& data, bool showPop = false);
    void setLuckyRewardData(const Value& data) { _lucky = data; }
    const Value& getLuckyRewardData() const { return _lucky; }

private:
    Value _lucky;
    Value _notification, _notificationError;
};

/// What a link or a pushed message brought at the login shows in the lobby.
void loadGiftsFromOutside();

}
