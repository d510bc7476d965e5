#pragma once
// One entry of the lobby's footer: icon, title, lock, download progress, count and timer.

#include "src/Controllers/Lobby/LobbyFooterControl.h"

namespace ravo {

class FooterEntryNode : public Node {
public:
    explicit FooterEntryNode(FooterEntry entry);
    void refresh();

private:
    void refreshTimer(bool mayShow);

    FooterEntry _entry;
};

}
