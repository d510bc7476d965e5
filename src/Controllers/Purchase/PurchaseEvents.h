#pragma once
// What the analytics services hear of purchases. The tokens are in res/config/purchase_tokens.json.

#include "engine/base/Value.h"

namespace ravo::PurchaseEvents {

void buyTapped(int64_t storeId);

// These two are silent in debug builds.
void firstPurchase();
void revenue(const Value& reply);  ///< of a verified purchase that the player model has taken

}
