#pragma once
// What the timed rewards and the daily slot need of each other.

#include "server/Request.h"

namespace ravo::server {

Value dailyBonusInfo(Request& request);  ///< the block `daily_bonus`
Value drawFreeSpin(Request& request);    ///< answers "collect_daily_bonus" of type 8
void giveFreeSpin(Request& request);     ///< as a prize: one more than the day's

}
