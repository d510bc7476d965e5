#pragma once
// The catalogue of offers, and what a purchase of one sets off.

#include "engine/base/Value.h"
#include "src/Systems/ActivityCenter/ActivityComponent.h"

namespace ravo {

class ActivityComponent_Independence : public ActivityComponent, public Single<ActivityComponent_Independence> {
public:
    virtual void setChooseOneDealData(const Value& /*record*/) {}
    virtual void setSpecialLvCoefRatio(const Value& /*spinResult*/) {}
    virtual void showLuckyDealCollectDialog(const Value& /*purchase*/) {}
};

}
