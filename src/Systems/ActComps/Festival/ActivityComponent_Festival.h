#pragma once
// The festivals' sales, hunts, challenges and token store.

#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Festival : public ActivityComponent, public Single<ActivityComponent_Festival> {
public:
    void saveActivity21002Index();  ///< keeps the festival coupon's index before a login replaces it
    void purchaseEndData(Once<> callback, const Value& data);
    Value getThreeBuyThreeFreeData() const;
    virtual void setBlackFridayPromotionInfoData(const Value& record);
    virtual void showStampGiftPackDialog(const Value& hunt);
    virtual void sendCollectStorePrizeHunt(const Value& data);
    int64_t getHalloweenStoreBcToken() const { return 0; }  ///< what challenge missions still give
    bool showHalloweenStore() const {
        return activities::canPlay("halloween_store") && activities::isInstalled("halloween_store");
    }
};

}
