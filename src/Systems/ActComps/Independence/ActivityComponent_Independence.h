#pragma once
// The catalogue of offers: bundles, pick lists and the games that a purchase unlocks.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Independence : public ActivityComponent, public Single<ActivityComponent_Independence> {
public:
    virtual void setChooseOneDealData(const Value& record);
    void setSpecialLvCoefRatio(const Value& spinResult);
    virtual void showLuckyDealCollectDialog(const Value& purchase);
    bool isRisingOfferUncollected() const;
    void showBuyOneGetTwoFreeCollect(bool overlap, Once<> callback = {});
    void checkZorlexMatrixAdd();
    bool canShowBoostedCoins() const;
    virtual bool isHighLimitOpen() const { return false; }
    std::string getPinballMadnessRewardType() const;  ///< "stamp", "atw" or "byd"
};

}
