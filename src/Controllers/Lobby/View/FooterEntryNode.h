#pragma once
// One entry of the lobby's footer: icon, title, lock, download progress, count and timer.

#include "src/Controllers/Lobby/LobbyFooterControl.h"

namespace ravo {

class FooterEntryNode : public Node {
public:
    explicit FooterEntryNode(FooterEntry entry);
    virtual void refresh();

private:
    void refreshBadge(bool mayShow);
    void refreshTimer(bool mayShow);

    FooterEntry _entry;
};

}
