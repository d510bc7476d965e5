#pragma once
// Where the items of a prize stand in a reward popup: in centred rows around the origin.

#include "engine/base/Geometry.h"

namespace ravo {

Vec2 getPrizePos(int number, int count, bool isPortrait);  ///< `number` counts from 1
float getPrizeScale(int count, bool isPortrait);

}
