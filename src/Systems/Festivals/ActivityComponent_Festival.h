#pragma once
// The festivals that have no component of their own.

#include "engine/base/Value.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Festival : public ActivityComponent, public Single<ActivityComponent_Festival> {
public:
    virtual void setBlackFridayPromotionInfoData(const Value& /*record*/) {}
    virtual void showStampGiftPackDialog(const Value& /*hunt*/) {}
    virtual void sendCollectStorePrizeHunt(const Value& /*data*/) {}
};

}
