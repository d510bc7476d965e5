#pragma once
#include <string>

namespace ravo {

namespace server {
class GameServer;
}

/// Compares all that the header counts, in the player model and as it shows, with the server's account: coins, chips,
/// experience, level and VIP status. Returns the first difference, or an empty text.
std::string balanceDifference(server::GameServer& server);

}
