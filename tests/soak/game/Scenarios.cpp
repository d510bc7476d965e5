/*
 * Turns the journey files under RAVO_JOURNEYS into server orders: readScenarios lists the folder,
 * and firstOrders reads each file up to its first step that is not for the server.
 */
#include "tests/soak/game/Scenarios.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <set>

namespace ravo {

namespace {

/// The soak player keeps every feature on, and spoils the line himself.
constexpr std::string_view kLeftOut[] = {"on ",   "off ", "activity off ", "ban ",   "packages ", "delay ",
                                         "late ", "cut ", "nonsense",      "repeat", "relogin ",  "clock "};

std::vector<std::string> firstOrders(const std::filesystem::path& journey) {
    constexpr std::string_view kStep = "server ";
    std::vector<std::string> orders;
    std::ifstream lines(journey);
    for (std::string line; std::getline(lines, line);) {
        if (line.empty() || line.starts_with('#')) continue;
        if (!line.starts_with(kStep)) break;
        // Without " #" find gives npos, and the count still reaches the line's end. "server give 5
        // # rich" yields 13 - 7 = 6 letters: "give 5".
        const std::string order = line.substr(kStep.size(), line.find(" #") - kStep.size());
        if (std::ranges::none_of(kLeftOut, [&](std::string_view words) { return order.starts_with(words); }))
            orders.push_back(order);
    }
    return orders;
}

}

std::vector<Scenario> readScenarios() {
    // The set sorts the paths, as a directory is listed in no fixed order.
    const std::set<std::filesystem::path> journeys(std::filesystem::directory_iterator(RAVO_JOURNEYS), {});
    std::vector<Scenario> scenarios;
    for (const std::filesystem::path& journey : journeys)
        if (std::vector<std::string> orders = firstOrders(journey); !orders.empty())
            scenarios.push_back({journey.stem(), std::move(orders)});
    return scenarios;
}

}
