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
void loadActivityCards();

}
