#pragma once
#include "engine/base/Value.h"

#include <string>

namespace ravo {

/// A store's product id is this, followed by the suffix of the item's row in STORE_ITEMS.
inline constexpr std::string_view PURCHASE_ITEM_PREFIX = "games.ravo.client.";

/// The row of a store item, [kind, product suffix, price]; none when there is no such item. Offers have ids that say
/// their price, and no row in the table.
Value STORE_ITEMS(int64_t storeId);
std::string getProductId(int64_t storeId);  ///< empty when there is no such item
/// res/config/store.json, which the server reads too: {STORE_ITEMS, VIP_POINTS_THRESHOLD, buyType}.
const Value& storeTables();

double getPurchasePrice(const Value& storeItem);  ///< in dollars, of a row of STORE_ITEMS; 0: none
std::string convertPrice(double dollars);         ///< "$4.99"

/// A bonus of 150 percent: "2.5X" with `showMul`, else "150%". Empty when there is no bonus.
std::string getMulByPercent(double percent, bool showMul = true);

}
