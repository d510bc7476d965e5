#pragma once
// The offers of the catalogue that are no more than a record and a small rule.

#include "engine/base/Once.h"
#include "engine/base/Value.h"

#include <functional>

namespace ravo {

struct PlainPage;

class StorePromotions {
public:
    void load();
    void reset() { _state = {}; }

    // These take a whole reply, and keep what they have when it lacks their key.
    void setZorlexCashRatio(const Value& data);
    void setSpecialLvCoefRatio(const Value& data);
    void setSlotBlastData(const Value& data);
    void setIndependenceDayPromotionInfoData(const Value& data);

    void setStampShowData(const Value& record) { _state.stampShow = record; }
    void setLuckyCharmsBlastData(const Value& record) { _state.luckyCharmsBlast = record; }
    void setHighLimitData(const Value& end_ts) { _state.highLimitEnd = end_ts; }

    double getZorlexCashRatio() const { return _state.cashRatio.asNumber(); }
    const Value& getSpecialLvCoefRatio() const { return _state.boostedCoinsRatio; }
    bool canShowBoostedCoins() const { return _state.boostedCoinsRatio.asNumber() > 0; }
    const Value& getStampShowData() const { return _state.stampShow; }
    const Value& getLuckyCharmsBlastData() const { return _state.luckyCharmsBlast; }
    Value getSlotBlastData() const;
    Value getIndependenceDayPromotionInfoData() const;
    bool isHighLimitOpen() const;

    // The time-limited deal, in seconds: by the store's own deal, or by the schedule.
    int64_t getTimeLimtedDealLeftTime() const;
    int64_t getTimeLimtedDealLeftTimeWebConfig() const;
    bool timeLimtedDealWebTimeEndButShow() const;

    bool getSpinUpStampABTest() const;
    void showSpinupActivityGiftDialog(const Value& data, Once<> callback = {});

    /// The callback gets the reply; it takes the place of one that still waits.
    void sendCollectIndependencePromotionFreePrize(std::function<void(const Value& reply)> callback = {});

private:
    void onCollectIndependencePromotionFreePrize(const Value& data);
    void loadBonusPopups();
    void fillFreePrize(PlainPage& page);

    struct State {
        Value cashRatio, boostedCoinsRatio, stampShow, luckyCharmsBlast, slotBlast, promotion, highLimitEnd;
        std::function<void(const Value&)> freePrizeCallback;
    } _state;
};

}
