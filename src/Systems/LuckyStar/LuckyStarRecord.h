#pragma once
// The lucky-star week as the server sent it, and what follows from it. Days, boxes and tasks count from 1.

#include "engine/base/Value.h"

#include <optional>

namespace ravo {

struct LuckyStarTaskEntry {
    int type = 0;  ///< the server's mission type, from 0
    double progress = 0;
    double target = 1;
    Value instantReward;
    bool isClaimed = false;
    Value boostReward;  ///< goes into the next day's box

    bool isReached() const { return progress >= target; }
    float percent() const { return static_cast<float>(progress / target * 100); }
};

class LuckyStarRecord {
public:
    static constexpr int kDays = 7;
    static constexpr int kTasks = 3;

    LuckyStarRecord() = default;
    explicit LuckyStarRecord(Value record) : _record(std::move(record)) {}
    const Value& value() const { return _record; }

    int today() const;
    bool isLastDay() const { return today() == kDays; }
    int64_t endTime() const { return _record["active_end_ts"].asInt(); }  ///< server seconds

    // The boxes.
    std::optional<bool> isCollected(int day) const;  ///< nothing when the record does not say
    bool isSignDue() const;
    const Value& signPrize(int day) const { return ofDay("sign_prize", day); }
    const Value& freeSignPrize(int day) const { return ofDay("free_sign_prize", day); }
    int boostCount(int box) const { return claimedCount(box - 1); }

    // The tasks. A missing one is unclaimed, at 0 of 1.
    LuckyStarTaskEntry task(int day, int number) const;
    int currentTaskNumber() const { return claimedCount(today()) + 1; }  ///< 4 when all of today's are claimed
    LuckyStarTaskEntry currentTask() const { return task(today(), currentTaskNumber()); }
    bool isDayDone() const { return currentTaskNumber() > kTasks; }

    struct Claim {
        int index = 0;  ///< from 0
        Value prize = Value::map();
    };
    /// Today's first unclaimed task. On the last day its boost reward is paid with it.
    Claim nextClaim() const;

private:
    const Value& ofDay(std::string_view list, int day) const;
    int claimedCount(int day) const;

    Value _record;
};

}
