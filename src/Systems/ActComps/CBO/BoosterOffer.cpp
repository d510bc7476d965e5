/*
 * Reads a {index, sale_list} record and picks which of two alternating popups is next; no stored
 * state changes here.
 */
#include "src/Systems/ActComps/CBO/BoosterOffer.h"

#include <algorithm>

namespace ravo {

CBODialog BoosterOffer::nextDialog(std::string_view name) const {
    if (dialogTag == 1) return {std::string(name), 0};
    return {std::string(name) + "2", 1};
}

bool BoosterOffer::canShow(const Value& record) {
    constexpr int kPackages = 5;
    // Without an index the fallback is 5, which is not below 5, so nothing shows.
    return record["index"].asInt(kPackages) < kPackages;
}

std::optional<double> BoosterOffer::maxRatio(const Value& record) {
    const Value& packages = record["sale_list"];
    if (!packages[0].has("max_ratio")) return std::nullopt;
    double most = packages[0]["max_ratio"].asNumber();
    for (const Value& package : packages.items()) most = std::max(most, package["max_ratio"].asNumber(most));
    return most;
}

}
