#pragma once
// Product ids, price texts, and what is kept of purchases under way.

#include "src/Model/JsonStore.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace ravo {

JsonStore& purchaseRecords();  ///< by product id; they outlive a run

// The store item of a product that was bought on another install.
std::optional<int64_t> getPlayPointsIdByItemIdStr(std::string_view productId);
int64_t getStoreIdByItemIdStr(std::string_view productId);  ///< the cheapest coin pack when no row fits

std::string productTag(double price);            ///< "499"; empty when no product has that price
std::string getLocalizationPrice(double price);  ///< "$4.99"

struct PriceParts {
    std::string prefix;  ///< all before the first digit
    std::string amount;
};
std::optional<PriceParts> getSubPrice(std::string_view formatPrice);  ///< nothing without a digit

/// Older product ids name their coins and their price: "<prefix>250000.499". Missing parts are empty.
struct NewPayId {
    std::string coins;
    std::string priceCode;
};
NewPayId parseNewPayId(std::string_view id);

struct AdjustedPayId {
    std::string id;
    std::optional<int64_t> priceCode;
    std::optional<int64_t> coins;
};
/// Turns such an id into the plain one of its price. With `isAdjustDB` the coins are stored under that id.
AdjustedPayId adjustIdWithNewPay(std::string_view id, bool isAdjustDB = false);

}
