#pragma once
// States that chance alone seldom reaches, borrowed from the journeys.

#include <string>
#include <vector>

namespace ravo {

struct Scenario {
    std::string journey;
    std::vector<std::string> orders;  ///< for the server, before a login
};

/// Of each journey the orders that start activities and shape a player's records before his login, where it has any.
std::vector<Scenario> readScenarios();

}
