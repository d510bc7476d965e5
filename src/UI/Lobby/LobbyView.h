#pragma once
// What the lobby shows: the hall, a row of slot cards, the entries at its foot. The header above it is LobbyHeader.

#include "engine/scene/Lists.h"
#include "engine/scene/Node.h"

#include <string_view>

namespace ravo {

class LobbyView : public Node {
public:
    LobbyView() { setName("lobby"); }
    void build();

    void refreshCards();
    bool moving() const;
    void scrollTo(int themeId);

    void refreshFooter();
    void refreshBadges();
    Node* footerEntry(std::string_view key) const;
};

/// The one that shows, or nullptr.
LobbyView* lobbyView();

}
