#include "src/Model/Levels.h"

#include "engine/base/Log.h"
#include "engine/base/Value.h"
#include "engine/storage/Files.h"

#include <algorithm>
#include <cmath>

namespace ravo {

namespace {

constexpr const char* kFile = "config/levels.json";
// From here on the formulas rise and are positive, so the tables must reach this far.
constexpr size_t kLeastExpRows = 1716, kLeastCoinRows = 1348, kNewPlayerRows = 26;

double thresholdBeyond(double l) {
    return std::floor(47938 * l * (l + 1) * (2 * l + 1) / 6 + 100000000 * l * (l + 1) / 2 - 100000000000 * l -
                      56770831229600);
}

double coinsBeyond(int level) { return 2000000.0 * (level / 10 * 10 - 10000) + 17320000000.0; }

std::vector<double> rows(const Value& table) {
    std::vector<double> numbers;
    for (const Value& row : table.items()) numbers.push_back(row.asNumber(NAN));
    return numbers;
}

bool rises(const std::vector<double>& numbers) {
    return std::adjacent_find(numbers.begin(), numbers.end(), [](double a, double b) { return !(a < b); }) ==
           numbers.end();
}

}

Levels::Levels() {
    const Value tables = json::parse(app().files().read(kFile).value_or(""));
    LEVEL_EXP = rows(tables["LEVEL_EXP"]);
    LEVEL_EXP_NEW = rows(tables["LEVEL_EXP_NEW"]);
    LEVEL_UP_COINS = rows(tables["LEVEL_UP_COINS"]);
    if (LEVEL_EXP.size() >= kLeastExpRows && LEVEL_EXP_NEW.size() >= kNewPlayerRows &&
        LEVEL_UP_COINS.size() >= kLeastCoinRows && rises(LEVEL_EXP) && rises(LEVEL_EXP_NEW) &&
        LEVEL_EXP.back() < thresholdBeyond(static_cast<double>(LEVEL_EXP.size()) + 2))
        return;

    log::error("{} holds no whole level tables; simple ones serve", kFile);
    LEVEL_EXP.resize(kLeastExpRows);
    for (size_t i = 0; i < kLeastExpRows; ++i) LEVEL_EXP[i] = 500.0 * static_cast<double>((i + 1) * (i + 1));
    LEVEL_EXP_NEW = LEVEL_EXP;
    LEVEL_UP_COINS.assign(kLeastCoinRows, 1000);
}

double Levels::threshold(int level, bool newPlayerGroup) const {
    if (level <= 1) return 0;
    const auto row = static_cast<size_t>(level) - 2;
    if (newPlayerGroup && level < 28) return LEVEL_EXP_NEW[row];
    return row < LEVEL_EXP.size() ? LEVEL_EXP[row] : thresholdBeyond(level);
}

double Levels::coins(int level) const {
    if (level <= 1) return 0;
    const auto row = static_cast<size_t>(level) - 2;
    return row < LEVEL_UP_COINS.size() ? LEVEL_UP_COINS[row] : coinsBeyond(level);
}

}
