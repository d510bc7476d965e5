#pragma once
// The hall of events and offers.

#include "engine/App.h"
#include "engine/base/Value.h"

namespace ravo {

class EventAndOfferController : public Single<EventAndOfferController> {
public:
    void loadHall();  ///< its popup and its entry in the lobby's footer
    void showHall();
    bool isShowUI() const;

    virtual ~EventAndOfferController() = default;
    virtual void reset() {}

    virtual void setInPurchaseState(bool /*on*/) {}
    virtual void setForcePopDialogEnabled(bool /*on*/) {}
    virtual Value getRedRewardData() const { return Value::map(); }
    virtual void sendCollectRedDotWeekReward() {}
};

}
