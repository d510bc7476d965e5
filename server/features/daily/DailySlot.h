#pragma once
// What the parts of the daily bonus need of each other.

#include "server/Request.h"

namespace ravo::server {

Value dailyBonusInfo(Request& request);  ///< the block `daily_bonus`
Value drawFreeSpin(Request& request);    ///< answers "collect_daily_bonus" of type 8
Value giveFreeSpin(Request& request);    ///< as a prize, on top of the day's; returns its `soc_data`

}
