/*
 * Answers questions about the week from the raw record, without changing it. ofDay() turns days
 * counted from 1 into the record's places from 0, and claimedCount() is the base of both the
 * boosts and the current task.
 */
#include "src/Systems/LuckyStar/LuckyStarRecord.h"

#include "src/Controllers/Reward/CommonReward.h"

#include <algorithm>

namespace ravo {

const Value& LuckyStarRecord::ofDay(std::string_view list, int day) const {
    static const Value kNone;
    // Day 0 is asked for by boostCount(1), as the first box has no day before it.
    return day < 1 ? kNone : _record[list][static_cast<size_t>(day - 1)];
}

int LuckyStarRecord::today() const {
    // An index of 2 is day 3; one of 9 is held at day 7.
    return static_cast<int>(std::clamp<int64_t>(_record["prize_index"].asInt(), 0, kDays - 1)) + 1;
}

std::optional<bool> LuckyStarRecord::isCollected(int day) const {
    const Value& flag = ofDay("all_collected", day);
    if (!flag.isNumber()) return std::nullopt;
    return flag.asInt() != 0;
}

// A missing flag is not equal to false, so then nothing is due.
bool LuckyStarRecord::isSignDue() const { return isCollected(today()) == false && _record.has("sign_prize"); }

LuckyStarTaskEntry LuckyStarRecord::task(int day, int number) const {
    constexpr int64_t kHighestType = 1000;
    const Value& entry = ofDay("task_info", day)[static_cast<size_t>(number - 1)];
    LuckyStarTaskEntry task{.type = static_cast<int>(std::clamp<int64_t>(entry[0].asInt(), 0, kHighestType)),
                            .instantReward = entry[3],
                            .isClaimed = entry[4].asInt() == 1,
                            .boostReward = entry[5]};
    // A target of 0 would make percent() divide by zero; the defaults, 0 of 1, stay instead.
    if (entry[1].isNumber() && entry[2].asNumber() > 0) {
        task.progress = entry[1].asNumber();
        task.target = entry[2].asNumber();
    }
    return task;
}

int LuckyStarRecord::claimedCount(int day) const {
    // The highest claimed number, not a tally: task 2 alone gives 2.
    for (int number = kTasks; number > 0; --number)
        if (task(day, number).isClaimed) return number;
    return 0;
}

LuckyStarRecord::Claim LuckyStarRecord::nextClaim() const {
    for (int number = 1; number <= kTasks; ++number) {
        const LuckyStarTaskEntry open = task(today(), number);
        if (open.isClaimed) continue;
        Value prize = open.instantReward.isMap() ? open.instantReward : Value::map();
        if (isLastDay()) mergeCommonReward(open.boostReward, prize);
        return {number - 1, prize};
    }
    return {};
}

}
