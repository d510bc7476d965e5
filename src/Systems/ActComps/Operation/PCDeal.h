#pragma once
// The deal for players who play on a computer, and the prize that comes with it. The store holds the offer.

#include "engine/base/Value.h"

namespace ravo::pcDeal {

void load();
void onLogin(const Value& data);  ///< tells of a prize that was booked while the player was away
void onCollectStore(const Value& data);
void handlePCDealPurchase();

}
