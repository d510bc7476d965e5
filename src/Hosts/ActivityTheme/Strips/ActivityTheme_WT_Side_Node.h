#pragma once
// Holds the weekend tournament's ranking at the right of a slot, and slides it away with the sidebar.

#include "src/Hosts/ActivityTheme/SidebarNodes.h"

namespace ravo {

class ShortGameThemeNode;

class ActivityTheme_WT_Side_Node : public SidebarPart {
public:
    explicit ActivityTheme_WT_Side_Node(bool isPortrait);

    void show() override;
    void hide() override;

private:
    void listenEvent();
    void displayShortGameThemeNode();
    Vec2 rankingPos() const;
    void slide(bool away, bool quiet);

    const bool _isPortrait;
    NodeHandle _rankingNode;
    Handle<ShortGameThemeNode> shortGameThemeNode;
    bool _isShow = false, _isHiding = false;
    bool rankingShow = false;
};

}
