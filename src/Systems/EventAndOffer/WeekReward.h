#pragma once
// The weekly reward for who allows notifications, read from the server's record.

#include "engine/base/Value.h"

namespace ravo {

struct WeekReward {
    WeekReward() = default;
    explicit WeekReward(const Value& record);

    bool isCollectable = false;
    double coins = 0;
    double chips = 0;
    std::string_view tipKind;  ///< what it holds beside coins: "chips_tip", "lounge_pass", or empty
    int64_t endTime = 0;       ///< server seconds
};

}
