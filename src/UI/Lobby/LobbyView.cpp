/*
 * Finds the lobby's view by the name "lobby", which its constructor gives it.
 */
#include "src/UI/Lobby/LobbyView.h"

#include "src/Common/GameScene.h"

namespace ravo {

void LobbyView::build() {}
void LobbyView::refreshCards() {}
bool LobbyView::moving() const { return false; }
void LobbyView::scrollTo(int) {}
void LobbyView::refreshFooter() {}
void LobbyView::refreshBadges() {}
Node* LobbyView::footerEntry(std::string_view) const { return nullptr; }

// Also nullptr when the child of that name is of another type.
LobbyView* lobbyView() {
    return isInLobby() ? dynamic_cast<LobbyView*>(scene()->layer().childByName("lobby")) : nullptr;
}

}
