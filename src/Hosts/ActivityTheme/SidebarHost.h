#pragma once
// The sidebar's place in a slot's scene. It stands beside the slot's header and footer, which are rebuilt when the
// window turns, and it goes on running while a popup pauses the slot.

#include "engine/scene/Node.h"

namespace ravo {

class SidebarFooter;
class SidebarSlot;

class SidebarHost : public Node {
public:
    SidebarHost();
    void open(SidebarSlot& ctl);  ///< builds and shows the sidebar
    void close();                 ///< only the first call counts

protected:
    void exitStarted() override { close(); }

private:
    void place();
    void buildSidebar();
    void windowChanged();

    NodeHandle _header;
    Handle<SidebarFooter> _footer;
    bool _open = false;
};

/// The width around a landscape window's middle that the list and the side strip leave to the reels.
float widthBetweenSidebars();

}
