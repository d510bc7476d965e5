#pragma once
// The missions in the records of the birthday challenge and the cake: `daily_mission` and `week_mission`.

#include "engine/base/Value.h"

namespace ravo {

struct PlainPage;

bool isBirthdayMissionCompleted(const Value& record, const Value& type);  ///< true when there is no such mission
void addBirthdayMissionLines(const Value& record, PlainPage& page);

}
