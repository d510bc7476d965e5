#pragma once
// The activities' places in the lobby's row: ad columns whose cards take turns, and a card for each running activity.

#include "engine/scene/Node.h"
#include "src/Hosts/ActivityCenter/ActivityLobby.h"

namespace ravo {

struct ActivityPlace {
    AdColumn cards;  ///< at least one
    bool isAd = false;
    bool operator==(const ActivityPlace&) const = default;
};

/// In their order: the ad columns, then the display list.
std::vector<ActivityPlace> lobbyActivityPlaces();
/// Has the row built anew when an event has changed its places. A card that is scrolled away, or waits for its turn in
/// a column, does not exist and can't see to that itself.
Own<Node> makeActivityWatch(const std::vector<ActivityPlace>& places);
/// Drawn around its origin, as large as a LobbyCard.
Own<Node> makeActivityPlace(const ActivityPlace& place);

}
