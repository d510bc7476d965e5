#pragma once
#include "engine/base/Value.h"

#include <string>

namespace ravo {

/// A store's product id is this, followed by the suffix of the item's row in STORE_ITEMS.
inline constexpr std::string_view PURCHASE_ITEM_PREFIX = "games.ravo.client.";

double getPurchasePrice(const Value& storeItem);  ///< in dollars, of a row of STORE_ITEMS; 0: none
std::string convertPrice(double dollars);         ///< "$4.99"
inline std::string convertPriceNew(double dollars) { return convertPrice(dollars); }

/// A bonus of 150 percent: "2.5X" with `showMul`, else "150%". Empty when there is no bonus.
std::string getMulByPercent(double percent, bool showMul = true);

}
