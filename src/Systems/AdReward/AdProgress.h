#pragma once
// The videos watched today, against three stages with a prize each.

#include "engine/base/Value.h"

#include <array>
#include <optional>

namespace ravo {

struct AdProgress {
    enum class State { Open, Reached, Collected };
    struct Stage {
        int64_t target;
        State state = State::Open;
        Value prize = {};
    };

    explicit AdProgress(const Value& ad_push_map_status = {});
    int64_t goal() const { return stages.back().target; }  ///< above 0
    float percentAt(double videos) const { return static_cast<float>(videos * 100 / static_cast<double>(goal())); }
    int countOf(State state) const;
    std::optional<size_t> firstReached() const;

    int64_t count = 0;
    std::array<Stage, 3> stages{{{5}, {15}, {25}}};
};

/// Whole seconds until a record's "today_end_ts"; -1 when none are left.
double adDayLeftTime(const Value& record);

}
