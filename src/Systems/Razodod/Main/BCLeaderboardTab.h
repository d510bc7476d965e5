#pragma once
// The leaderboard tab: the podium with its two buttons, and the list with the player's own row pinned over it.

#include "engine/scene/Lists.h"
#include "src/Systems/Razodod/Main/BCScrollRules.h"

namespace ravo {

class BC_Leaderboard_Item_Node;

class BCLeaderboardTab {
public:
    BCLeaderboardTab(Node& page, bool isPortrait);

    void adapt(float extra);
    void updateLeaderBoardShow(bool show);
    void updateLeaderBoardNode();

private:
    void updateTopThree();
    void showLeaderBoardTableView();
    void updatePinnedRow();

    Node& _page;
    BCLeaderboardRules _rules;
    BC_Leaderboard_Item_Node& _ownRow;
    Handle<TableView> _table;
    bool _wasShown = false;
};

}
