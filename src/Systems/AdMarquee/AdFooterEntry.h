#pragma once
// The ad features' entries in the lobby's footer. Each opens the ad wheel.

#include "src/Controllers/Lobby/LobbyFooterControl.h"

namespace ravo {

enum class AdEntry {
    Combined,  ///< shows to whoever may watch videos
    Progress,  ///< this one and the next only where the server's list names them
    Wheel,
};

FooterEntry adFooterEntry(AdEntry kind);

}
