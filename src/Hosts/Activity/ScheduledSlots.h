#pragma once
// For which slot an activity runs today. The activity centre has the schedule, and puts its own answer in the place of
// this one.

#include "engine/App.h"

#include <optional>
#include <string_view>

namespace ravo {

class ScheduledSlots : public Single<ScheduledSlots> {
public:
    virtual ~ScheduledSlots() = default;
    virtual std::optional<int> getActivityThemeID(std::string_view /*name*/) const { return {}; }
};

inline const ScheduledSlots& scheduledSlots() { return ScheduledSlots::getInstance(); }

}
