#pragma once
// What a feature needs to pay for a watched video. The claim's signature and the daily cap are checked before.

#include "server/Request.h"

namespace ravo::server {

/// Pays the claims of an ad source. To turn one down, set "error" in the reply before changing anything.
void addAdReward(Commands& commands, int source, Commands::Part pay);
/// A part of `ad_limit_info`.
void addAdLimits(Commands& commands, Commands::Part part);
/// Adds the player's ad data; the client ends its ads on a reply that should have them and does not.
void addAdData(Request& request, Value& reply);
void addChangedAdData(Request& request, Value& reply);  ///< a new day, or another level: his videos pay more

/// Runs with the player's ad record when its day is over, before the next one begins.
void onAdDayEnd(Commands& commands, Commands::Part part);

bool payAdReward(Request& request, int64_t source, Value& reply);  ///< false when nobody pays that source
Value& adRecord(Request& request);                                 ///< the player's: key, count of the day, offers
void renewAdKey(Request& request);
int64_t adCoins(Request& request);  ///< what a plain video pays

}
