#pragma once
// The returning player's quest: its replies, its guide and its prizes. WelcomeHomeScreens.h has what he sees of it.

#include "src/Hosts/ActivityCenter/ActivityComponent.h"
#include "src/Systems/ActComps/WelcomeBack/WelcomeHomeRecord.h"

#include <deque>

namespace ravo {

class WelcomeHome {
public:
    enum GuideStep { kGreeting = 1, kEnterSlot, kFirstMission, kFirstPrize, kGuideOver };

    void load();
    const WelcomeHomeRecord& record() const { return _record; }
    std::string activityName() const { return _record.isWHV1() ? "welcome_home" : "welcome_home_v2"; }

    // Hooks.
    void setWHData(const Value& data, bool is_login = false, bool is_keepalive = false);
    void setWHBuyData(const Value& offer) { keepBlock(offer, _offer); }
    const Value& getWHBuyData() const { return _offer; }
    void parkBoughtItem(const Value& purchase) { keepBlock(purchase["commodity_disconnection"], _boughtItem); }
    void showBoughtItem();  ///< most of what he has paid for, so also in a slot
    void onEnterTheme() const;
    void onFinishSpin();

    // The guide.
    void setWHGuideIndex(int step, bool quiet = false);
    bool isAtGuideStep(GuideStep step) const { return _record.isWHAvailable() && _record.getWHGuideIndex() == step; }
    bool isFirstRegressionLogin() const { return isAtGuideStep(kGreeting) || isAtGuideStep(kEnterSlot); }
    bool canShowWHFirstCollect() const {
        return isAtGuideStep(kFirstMission) && _record.getWHMissionCollectCount() > 0;
    }
    int getWHTid() const;  ///< the slot that it leads to

    int getWHRedCount() const;
    void resetWHNewTripFirstShow();

    // The server counts days, missions and boxes from 0.
    static void sendCollectWelcomeHomeDailyPrize();
    static void sendCollectWelcomeHomeDailyCoin();
    static void sendCollectWelcomeHomeMission(int64_t index, int dayIndex);
    static void sendCollectWelcomeHomePrizeList(int index);
    static void sendCollectWelcomeHomeThemeCoinsPrize();
    static void sendCollectWelcomeHomeCommodity();
    void playCollectCommonReward(Once<> callback = {});  ///< shows the oldest prize that is held
    Value takeConvertedPoints() { return _record.take("trans_wh_points"); }

private:
    bool isWHNewTripFirstShow() const;
    void queueLobbyPopups(bool is_login);
    void showOrHold(const Value& reply, std::string_view event);
    void hold(const Value& reply, std::string_view event);
    void onCollectWelcomeHomeDailyPrize(const Value& data);
    void onCollectWelcomeHomeMission(const Value& data);
    void onCollectWelcomeHomePrizeList(const Value& data);
    void onCollectWelcomeHomeThemeCoinsPrize(const Value& data);
    void onCollectWelcomeHomeDailyCoin(const Value& data);
    void onCollectWelcomeHomeCommodity(const Value& data);

    WelcomeHomeRecord _record;
    Value _offer;
    Value _boughtItem;  // until the purchase's own prize has been shown
    std::deque<Value> _heldPrizes;
    bool _isNewTripUnseen = true;
    int _shownDue = 0;  // missions that were due when the last spin ended
};

}
