#pragma once
#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Controllers/Reward/CommonReward.h"

#include <functional>
#include <string>

namespace ravo {

/// Which campaign a link belongs to; the server's numbers.
enum class RewardGiftType { WelcomBackWeek = 1, CALLBACK, VipDeeplink, Deeplink, INS, LUCKY, NORMAL };

/// What the player's tap on a gift sends into the header, from that node. Returns the seconds.
struct GiftFlight {
    std::function<float(const Node* from)> begin;
};

/// Links that open the game and bring a gift. Desktop builds have none.
class DeepLinkControl : public Single<DeepLinkControl> {
public:
    virtual ~DeepLinkControl() = default;
    void reset() { _isClaiming = false; }  ///< the link and the push message outlast a login

    // --- The link that opened the game
    bool hasDeeplinkParam();
    virtual std::string getDeeplinkParam();
    void clearDeeplinkParam();  ///< but not one that has come since
    bool checkLoginShow() { return holds("clubId_"); }
    bool isFromInvite() { return holds("sharecode_"); }
    virtual void getDefferedDeeplinkParam();  ///< reports the link that led to the install

    // --- Its gift: claimed, then collected and shown
    virtual void checkoutReward();
    void sendOnlineGetDeeplinkReward(const std::string& params, RewardGiftType type);
    void onOnlineGetDeeplinkReward(const Value& data);
    void sendGetRewardCmd(bool withParams, RewardGiftType type);
    void onGiftBooked(const Value& reply);

    // --- The push message that opened it: {id, key}, or none
    virtual Value getSDKNotificationData();  ///< takes it from the device
    /// The one that is kept. With `force`, the device is asked when there is none.
    Value getNotificationData(bool force = false);
    const Value& getNotificationErrorData() const { return _notificationError; }
    void clearNotificationData();
    void dropNotification(const Value& pair);  ///< that one: another may have come since

    /// Shows what the server gave for a link: {gift_type, invalid_type, gift_coins, prize, old_user_welcome_back}. The
    /// gifts of some campaigns are only kept unless `showPop` is set.
    void onCollectRewardCoin(const Value& data, bool showPop = false);
    void setLuckyRewardData(const Value& data) { _lucky = data; }
    const Value& getLuckyRewardData() const { return _lucky; }

private:
    void showGift(const Value& gift);
    bool holds(std::string_view part) { return getDeeplinkParam().find(part) != std::string::npos; }
    std::string _params;
    RewardGiftType _giftType = RewardGiftType::Deeplink;  // of the last claim
    bool _isClaiming = false;                             // that claim is not answered yet
    struct ShownGift {
        bool isOpen = false;
        int awaited = 0;  // replies that tell what has been booked
        BookedPrize prize;
    };
    ShownGift _shown;
    Value _lucky;
    Value _notification, _notificationError;
};

}
