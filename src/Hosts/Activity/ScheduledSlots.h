#pragma once
// For which slot an activity runs today. The activity centre has the schedule, and puts its own answer in the place of
// this one.

#include "src/Common/Hook.h"

#include <optional>
#include <string_view>

namespace ravo {

class ScheduledSlots : public Hook<ScheduledSlots> {
public:
    virtual std::optional<int> getActivityThemeID(std::string_view /*name*/) const { return {}; }
};

inline const ScheduledSlots& scheduledSlots() { return ScheduledSlots::current(); }

}
