/*
 * Reads the server's record into three stages that are valid even when the record is empty, and
 * works out how much of the day is left.
 */
#include "src/Systems/AdReward/AdProgress.h"

#include "src/Common/ServerClock.h"

#include <algorithm>
#include <cmath>

namespace ravo {

AdProgress::AdProgress(const Value& record) : count(std::max<int64_t>(0, record["ad_counter"].asInt())) {
    const Value& info = record["collect_info"];
    // The last target decides for all three, because goal() divides by it: if it is 0 or missing,
    // 5, 15 and 25 stay.
    const bool hasTargets = info[2][0].asInt() > 0;
    for (size_t i = 0; i < stages.size(); ++i) {
        Stage& stage = stages[i];
        if (hasTargets) stage.target = info[i][0].asInt(stage.target);
        if (info[i][1].asInt() == 1) stage.state = State::Reached;
        if (info[i][1].asInt() == 2) stage.state = State::Collected;
        stage.prize = record["prize_list"][i];
    }
}

int AdProgress::countOf(State state) const {
    return static_cast<int>(std::ranges::count(stages, state, &Stage::state));
}

std::optional<size_t> AdProgress::firstReached() const {
    for (size_t i = 0; i < stages.size(); ++i)
        if (stages[i].state == State::Reached) return i;
    return std::nullopt;
}

double adDayLeftTime(const Value& record) {
    // Server time is in milliseconds: an end at 1000 and a clock at 940500 leave 1000 - 940 = 60
    // seconds.
    const double left = record["today_end_ts"].asNumber() - std::floor(getServerTime() / 1000);
    return left > 0 ? left : -1;
}

}
