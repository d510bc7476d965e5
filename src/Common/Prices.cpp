#include "src/Common/Prices.h"

#include "engine/App.h"
#include "engine/storage/Files.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

namespace {

struct StoreTables : Single<StoreTables> {
    const Value all = json::parse(app().files().read("config/store.json").value_or(""));
};

}

const Value& storeTables() { return StoreTables::getInstance().all; }

Value STORE_ITEMS(int64_t storeId) {
    // The last two digits of an offer's item are its whole dollars. The server's rule is in server/Shop.cpp.
    constexpr int64_t kFirstOfferItem = 1'000'000;
    if (storeId < kFirstOfferItem) return storeTables()["STORE_ITEMS"][storeId];
    const int64_t cents = storeId % 100 * 100 + 99;
    return Value::list({"offer", fmt::format("{:03}", cents), static_cast<double>(cents) / 100});
}

std::string getProductId(int64_t storeId) {
    const Value row = STORE_ITEMS(storeId);
    return row ? std::string(PURCHASE_ITEM_PREFIX) + row[1].asText() : std::string();
}

double getPurchasePrice(const Value& storeItem) { return storeItem[2].asNumber(); }

std::string convertPrice(double dollars) { return fmt::format("${:.2f}", dollars); }

std::string getMulByPercent(double percent, bool showMul) {
    if (!(percent > 0)) return {};
    if (!showMul) return fmt::format("{}%", std::floor(percent));
    // Cut to one place, never rounded up: a bonus must not read as more than it is.
    return fmt::format("{}X", std::floor(percent / 10 + 10 + 1e-6) / 10);
}

}
