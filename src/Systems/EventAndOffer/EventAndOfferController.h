#pragma once
// The hall of events and offers.

#include "engine/App.h"
#include "engine/base/Value.h"
#include "src/Network/Requests.h"

namespace ravo {

class Node;

/// What flies into the header when the weekly reward is collected, and from where.
struct WeekRewardFlight {
    double coins = 0;
    double chips = 0;
    const Node* button = nullptr;
};

class EventAndOfferController : public Single<EventAndOfferController> {
public:
    void loadHall();  ///< its popup and its entry in the lobby's footer
    void showHall();
    bool isShowUI() const;

    virtual ~EventAndOfferController() = default;
    virtual void reset() { _weekReward = Value::map(); }

    virtual void setForcePopDialogEnabled(bool /*on*/) {}

    // The weekly reward for who allows notifications; WeekReward reads its record.
    void loadWeekReward();
    virtual Value getRedRewardData() const;  ///< the week's reward; collected from the tap on
    /// The command follows the flight, whose seconds are returned. The reply credits what has not flown.
    float sendCollectRedDotWeekReward(const WeekRewardFlight& flight, AnswerCall then = {});

private:
    void takeWeekReward(const Value& reply);
    void onCollectWeekReward(const Value& reply);

    Value _weekReward = Value::map();
};

}
