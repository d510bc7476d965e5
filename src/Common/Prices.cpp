#include "src/Common/Prices.h"

#include <fmt/core.h>

#include <cmath>

namespace ravo {

double getPurchasePrice(const Value& storeItem) { return storeItem[2].asNumber(); }

std::string convertPrice(double dollars) { return fmt::format("${:.2f}", dollars); }

std::string getMulByPercent(double percent, bool showMul) {
    if (!(percent > 0)) return {};
    if (!showMul) return fmt::format("{}%", std::floor(percent));
    // Cut to one place, never rounded up: a bonus must not read as more than it is.
    return fmt::format("{}X", std::floor(percent / 10 + 10 + 1e-6) / 10);
}

}
