#pragma once
// The activities' places in the lobby's row: ad columns whose cards take turns, and a card for each running activity.

#include "engine/scene/Node.h"
#include "src/Systems/ActivityCenter/ActivityLobby.h"

namespace ravo {

struct ActivityPlace {
    AdColumn cards;  ///< at least one
    bool isAd = false;
};

/// In their order: the ad columns, then the display list.
std::vector<ActivityPlace> lobbyActivityPlaces();
/// Drawn around its origin, as large as a LobbyCard.
Own<Node> makeActivityPlace(const ActivityPlace& place);

}
