#pragma once
// What the offers of the catalogue share: packs of coins that bring something more, and prizes by their worth.

#include "server/ActivityFeature.h"
#include "server/activities/Rules.h"

namespace ravo::server::packs {

Value item(ActivityPlay& play, int offer, double price, int slot = 0);  ///< {item_id, price, coins}

using Bought = std::function<void(ActivityPlay& play, Sale& sale, Value& reply)>;
/// The offer's items give their coins; `bought` runs when such a purchase is collected.
void sell(ActivityFeature& feature, int offer, Bought bought, std::string type = "activity");

/// Of an activity that has an id, and no name in the registry.
std::optional<ActivityRun> unnamedRun(Request& request, int id, std::optional<double> time = {});

Value coins(ActivityPlay& play, double dollars);  ///< what so much money buys, as a prize
Value chips(int64_t count);
Value sum(const Value& prizes);

int64_t draw(ActivityPlay& play, size_t count);  ///< a place in a list, from 0
void count(Value& state, std::string_view field, int64_t more = 1);

}
